import { type SharedValue, useAnimatedStyle } from 'react-native-reanimated';
import { sliderGestureStyle, useSliderGesture } from '@/ui';

interface DragHandleOptions {
  /** Position of the handle in px. */
  x: SharedValue<number>;
  getBounds: () => [min: number, max: number];
  isDisabled?: boolean;
  onGrab?: () => void;
  onRelease: () => void;
}

export const clamp = (value: number, min: number, max: number) => Math.max(min, Math.min(max, value));

/** Returns props and a style for a handle that can be dragged along the timeline. Dragging doesn't cause a render. */
export function useDragHandle({ x, getBounds, isDisabled, onGrab, onRelease }: DragHandleOptions) {
  const moveTo = (newX: number) => x.set(clamp(newX, ...getBounds()));
  function handleGrab() {
    onGrab?.();
    return x.get();
  }
  const props = useSliderGesture({ isDisabled, onGrab: handleGrab, onMove: moveTo, onRelease });
  const positionStyle = useAnimatedStyle(() => ({ transform: [{ translateX: x.get() }] }));
  return { props, style: [sliderGestureStyle, positionStyle] };
}
