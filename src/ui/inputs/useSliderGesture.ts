import { useRef } from 'react';
import type { GestureResponderEvent, ViewStyle } from 'react-native';

export type SliderDirection = -1 | 1;

interface SliderGesture {
  isDisabled?: boolean;
  /** Called when the view is touched at `x`. Returns the position in px from which the drag starts. */
  onGrab: (x: number) => number;
  onMove: (position: number) => void;
  /** Called when the view is released. `position` is where the drag ended, or undefined if there was no drag. */
  onRelease: (position?: number) => void;
  /** Called when an arrow key is pressed. */
  onStep: (direction: SliderDirection) => void;
}

const directionByKey: Record<string, SliderDirection> = { ArrowLeft: -1, ArrowDown: -1, ArrowRight: 1, ArrowUp: 1 };

/** Creates a key handler for a slider. It ignores all keys except the arrow keys. */
export const createArrowKeyHandler =
  (onStep: (direction: SliderDirection) => void) => (event: { key: string; preventDefault: () => void }) => {
    const direction = directionByKey[event.key];
    if (!direction) return;
    event.preventDefault();
    onStep(direction);
  };

/** Style for a view with the props of `useSliderGesture`. Keeps drags from scrolling the page or selecting text. */
export const sliderGestureStyle = { touchAction: 'none', userSelect: 'none', cursor: 'pointer' } as ViewStyle;

/** Returns props for a horizontal slider that supports touch, mouse and arrow keys. Drags continue outside the view. */
export function useSliderGesture({ isDisabled, onGrab, onMove, onRelease, onStep }: SliderGesture) {
  const drag = useRef<{ offset: number; position?: number }>({ offset: 0 });
  const handleRelease = () => onRelease(drag.current.position);

  return {
    role: 'slider' as const,
    tabIndex: 0 as const,
    onStartShouldSetResponder: () => !isDisabled,
    onResponderTerminationRequest: () => false,
    onResponderGrant({ nativeEvent: { pageX, locationX } }: GestureResponderEvent) {
      drag.current = { offset: pageX - onGrab(locationX) };
    },
    onResponderMove({ nativeEvent: { pageX } }: GestureResponderEvent) {
      drag.current.position = pageX - drag.current.offset;
      onMove(drag.current.position);
    },
    onResponderRelease: handleRelease,
    onResponderTerminate: handleRelease,
    onKeyDown: isDisabled ? undefined : createArrowKeyHandler(onStep),
  };
}
