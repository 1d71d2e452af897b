import { useRef } from 'react';
import type { GestureResponderEvent, ViewStyle } from 'react-native';

interface SliderGesture {
  isDisabled?: boolean;
  /** Called when the view is touched at `x`. Returns the position in px from which the drag starts. */
  onGrab: (x: number) => number;
  onMove: (position: number) => void;
  /** Called when the view is released, even if it wasn't dragged. */
  onRelease: (position: number, wasDragged: boolean) => void;
  /** Called instead of `onRelease` if the finger scrolls the page, or if the phone interrupts the drag. */
  onCancel?: () => void;
}

/** Style for a view with the props of `useSliderGesture`. Keeps drags from scrolling the page or selecting text. */
export const sliderGestureStyle = { touchAction: 'none', userSelect: 'none', cursor: 'pointer' } as ViewStyle;

/**
 * Returns props for a view that is dragged horizontally by touch or mouse, even outside its edges. The view should
 * contain a `SliderInput` for keys and screen readers.
 */
export function useSliderGesture({ isDisabled, onGrab, onMove, onRelease, onCancel }: SliderGesture) {
  const drag = useRef<{ offset: number; position: number; wasDragged: boolean }>(undefined);

  function handleRelease() {
    if (drag.current) onRelease(drag.current.position, drag.current.wasDragged);
    drag.current = undefined;
  }
  function handleTerminate() {
    if (!onCancel) return handleRelease();
    drag.current = undefined;
    onCancel();
  }

  return {
    onStartShouldSetResponder: () => !isDisabled,
    onResponderTerminationRequest: () => false,
    onResponderGrant({ nativeEvent: { pageX, locationX } }: GestureResponderEvent) {
      const position = onGrab(locationX);
      drag.current = { offset: pageX - position, position, wasDragged: false };
    },
    onResponderMove({ nativeEvent: { pageX } }: GestureResponderEvent) {
      if (!drag.current) return;
      const { offset } = drag.current;
      drag.current = { offset, position: pageX - offset, wasDragged: true };
      onMove(drag.current.position);
    },
    onResponderRelease: handleRelease,
    onResponderTerminate: handleTerminate,
    // When the finger scrolls, browsers cancel the pointer but still report the touch.
    onPointerCancel: handleTerminate,
  };
}
