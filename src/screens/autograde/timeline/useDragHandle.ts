import { type SharedValue, useAnimatedStyle } from 'react-native-reanimated';
import { type SliderDirection, sliderGestureStyle, useSliderGesture } from '@/ui';

interface DragHandleOptions {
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

/** Returns props and a style for a handle that can be dragged along the timeline. Dragging doesn't cause a render. */
export function useDragHandle({ x, getBounds, isDisabled, onGrab, onRelease, onStep }: DragHandleOptions) {
  const moveTo = (newX: number) => x.set(clamp(newX, ...getBounds()));
  function handleGrab() {
    onGrab?.();
    return x.get();
  }
  function moveByStep(direction: SliderDirection) {
    moveTo(x.get() + direction * keyStep);
    onRelease();
  }

  const props = useSliderGesture({
    isDisabled,
    onGrab: handleGrab,
    onMove: moveTo,
    onRelease,
    onStep: onStep ?? moveByStep,
  });
  const positionStyle = useAnimatedStyle(() => ({ transform: [{ translateX: x.get() }] }));
  return { props, style: [sliderGestureStyle, positionStyle] };
}
