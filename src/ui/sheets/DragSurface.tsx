import { useRef, type ReactNode } from 'react';
import { View, type PointerEvent } from 'react-native';
import { globalStyles } from '../layout/globalStyles';

/** How far a press may stray and still be one. */
const slop = 10;

/** Every view can do this; React Native's types don't say so yet. */
interface PointerTaker {
  setPointerCapture: (pointerId: number) => void;
  releasePointerCapture: (pointerId: number) => void;
}

/**
 * Content that its sheet is dragged by. The gestures tie a pointer to the very element it went down on,
 * which makes a press of every drag by mouse that began on a button. Here the button has it as long as it is a press.
 */
export function DragSurface({ children }: { children?: ReactNode }) {
  const pressedAt = useRef<number>(undefined);

  const give = ({ currentTarget, target, nativeEvent: { pageY, pointerId } }: PointerEvent) => {
    if (pressedAt.current === undefined) return;
    if (Math.abs(pageY - pressedAt.current) < slop) {
      (target as unknown as PointerTaker).releasePointerCapture(pointerId);
    } else {
      (currentTarget as unknown as PointerTaker).setPointerCapture(pointerId);
    }
  };

  return (
    <View
      style={globalStyles.flex1}
      onPointerDown={(event) => {
        const { pageY, pointerType } = event.nativeEvent;
        pressedAt.current = pointerType === 'mouse' ? pageY : undefined;
        give(event);
      }}
      onPointerMove={give}
      onPointerUp={() => void (pressedAt.current = undefined)}
    >
      {children}
    </View>
  );
}
