import { type SharedValue, useAnimatedStyle } from 'react-native-reanimated';
import { type SliderDirection, sliderGestureStyle, useSliderGesture } from '@/ui';

interface Handle {
  /** Position of the handle in px. */
  x: SharedValue<number>;
  getBounds: () => [min: number, max: number];
  isDisabled?: boolean;
  onGrab?: () => void;
  onRelease: () => void;
  /** Called for an arrow key. By default, the key moves the handle like a short drag. */
  onStep?: (direction: SliderDirection) => void;
}

export const clamp = (value: number, min: number, max: number) => Math.max(min, Math.min(max, value));

/** Distance in px that an arrow key moves a handle without `onStep`. */
const keyStep = 32;

/** Returns props and a style for a handle that can be dragged along the bar. Dragging doesn't cause a render. */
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
