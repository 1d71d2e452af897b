import { type SharedValue, useAnimatedStyle } from 'react-native-reanimated';
import { type SliderDirection, sliderGestureStyle, useSliderGesture } from '@/ui';

interface Handle {
  /** Its place in px. */
  x: SharedValue<number>;
  getBounds: () => [min: number, max: number];
  isDisabled?: boolean;
  onGrab?: () => void;
  onRelease: () => void;
  /** An arrow key, where it does something else than a short drag. */
  onStep?: (direction: SliderDirection) => void;
}

export const clamp = (value: number, min: number, max: number) => Math.max(min, Math.min(max, value));

/** px for one press of an arrow key. */
const keyStep = 32;

/** Something that slides along the bar, within its bounds. Nothing is rendered while it moves. */
export function useDragHandle({ x, getBounds, isDisabled, onGrab, onRelease, onStep }: Handle) {
  const moveTo = (place: number) => x.set(clamp(place, ...getBounds()));
  function grab() {
    onGrab?.();
    return x.get();
  }
  function dragShortly(direction: SliderDirection) {
    moveTo(x.get() + direction * keyStep);
    onRelease();
  }

  const props = useSliderGesture({
    isDisabled,
    onGrab: grab,
    onMove: moveTo,
    onRelease,
    onStep: onStep ?? dragShortly,
  });
  const position = useAnimatedStyle(() => ({ transform: [{ translateX: x.get() }] }));
  return { props, style: [sliderGestureStyle, position] };
}
