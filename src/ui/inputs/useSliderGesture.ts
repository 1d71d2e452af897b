import { useRef } from 'react';
import type { GestureResponderEvent, ViewStyle } from 'react-native';

export type SliderDirection = -1 | 1;

interface SliderGesture {
  isDisabled?: boolean;
  /** Answers the place, in px, that the drag begins at. `x` is where the view was touched. */
  onGrab: (x: number) => number;
  onMove: (place: number) => void;
  /** Without a place when nothing was moved. */
  onRelease: (place?: number) => void;
  /** An arrow key. */
  onStep: (direction: SliderDirection) => void;
}

const directions: Record<string, SliderDirection> = { ArrowLeft: -1, ArrowDown: -1, ArrowRight: 1, ArrowUp: 1 };

/** Answers a slider's keys. All but the arrows pass it by. */
export const createArrowKeyHandler =
  (step: (direction: SliderDirection) => void) => (event: { key: string; preventDefault: () => void }) => {
    const direction = directions[event.key];
    if (!direction) return;
    event.preventDefault();
    step(direction);
  };

/** For the same view: a drag neither scrolls the page nor marks its text. */
export const sliderGestureStyle = { touchAction: 'none', userSelect: 'none', cursor: 'pointer' } as ViewStyle;

/** Props for a view that slides sideways by finger, mouse or arrow keys. A drag goes on wherever the pointer strays. */
export function useSliderGesture({ isDisabled, onGrab, onMove, onRelease, onStep }: SliderGesture) {
  const drag = useRef<{ grip: number; place?: number }>({ grip: 0 });
  const release = () => onRelease(drag.current.place);

  return {
    role: 'slider' as const,
    tabIndex: 0 as const,
    onStartShouldSetResponder: () => !isDisabled,
    onResponderTerminationRequest: () => false,
    onResponderGrant({ nativeEvent: { pageX, locationX } }: GestureResponderEvent) {
      drag.current = { grip: pageX - onGrab(locationX) };
    },
    onResponderMove({ nativeEvent: { pageX } }: GestureResponderEvent) {
      drag.current.place = pageX - drag.current.grip;
      onMove(drag.current.place);
    },
    onResponderRelease: release,
    onResponderTerminate: release,
    onKeyDown: isDisabled ? undefined : createArrowKeyHandler(onStep),
  };
}
