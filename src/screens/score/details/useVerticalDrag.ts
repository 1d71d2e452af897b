import { useRef } from 'react';
import type { GestureResponderEvent, GestureResponderHandlers } from 'react-native';
import { dragThreshold } from '@platform';

interface DragOptions {
  /** Returns the height at which a drag starts. */
  getStartHeight: () => number;
  onMove: (height: number) => void;
  onRelease: () => void;
}

/**
 * Returns props for a view that can be dragged up and down, even by its buttons. Doesn't use the gesture library's pan,
 * which loses track of the mouse if its first move leaves the view.
 */
export function useVerticalDrag({ getStartHeight, onMove, onRelease }: DragOptions): GestureResponderHandlers {
  const dragStart = useRef({ x: 0, y: 0, height: 0 });
  const updateHeight = ({ nativeEvent }: GestureResponderEvent) =>
    onMove(dragStart.current.height + dragStart.current.y - nativeEvent.pageY);
  const isVerticalDrag = ({ nativeEvent: { pageX, pageY } }: GestureResponderEvent) =>
    Math.abs(pageY - dragStart.current.y) > Math.max(dragThreshold, Math.abs(pageX - dragStart.current.x));
  const isDragging = useRef(false);

  function handleMove(event: GestureResponderEvent) {
    isDragging.current ||= isVerticalDrag(event);
    if (isDragging.current) updateHeight(event);
  }
  function handleEnd() {
    if (isDragging.current) onRelease();
    isDragging.current = false;
  }

  return {
    onStartShouldSetResponderCapture({ nativeEvent: { pageX, pageY } }) {
      dragStart.current = { x: pageX, y: pageY, height: getStartHeight() };
      return false;
    },
    onStartShouldSetResponder: () => true,
    onMoveShouldSetResponderCapture: isVerticalDrag,
    onResponderMove: handleMove,
    onResponderRelease: handleEnd,
    onResponderTerminate: handleEnd,
    onResponderTerminationRequest: () => !isDragging.current,
  };
}
