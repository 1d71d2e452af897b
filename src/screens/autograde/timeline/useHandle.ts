import { useRef } from 'react';
import type { GestureResponderEvent } from 'react-native';
import { type SharedValue, useAnimatedStyle } from 'react-native-reanimated';

export type Direction = -1 | 1;

interface Handle {
  /** Its place in px. */
  x: SharedValue<number>;
  getBounds: () => [min: number, max: number];
  isDisabled?: boolean;
  onGrab?: () => void;
  onRelease: () => void;
  /** An arrow key, where it does something else than a short drag. */
  onStep?: (direction: Direction) => void;
}

export const clamp = (value: number, min: number, max: number) => Math.max(min, Math.min(max, value));

/** px for one press of an arrow key. */
const keyStep = 32;
const directions: Record<string, Direction> = { ArrowLeft: -1, ArrowRight: 1 };

/** Something that slides along the bar, by finger, mouse or arrow keys. Nothing is rendered while it moves. */
export function useHandle({ x, getBounds, isDisabled, onGrab, onRelease, onStep }: Handle) {
  const grip = useRef(0);
  const moveTo = (place: number) => x.set(clamp(place, ...getBounds()));

  const props = {
    role: 'slider' as const,
    tabIndex: 0 as const,
    onStartShouldSetResponder: () => !isDisabled,
    onResponderTerminationRequest: () => false,
    onResponderGrant({ nativeEvent }: GestureResponderEvent) {
      grip.current = nativeEvent.pageX - x.get();
      onGrab?.();
    },
    onResponderMove: ({ nativeEvent }: GestureResponderEvent) => moveTo(nativeEvent.pageX - grip.current),
    onResponderRelease: onRelease,
    onResponderTerminate: onRelease,
    onKeyDown({ key }: { key: string }) {
      const direction = directions[key];
      if (!direction || isDisabled) return;
      if (onStep) return onStep(direction);
      moveTo(x.get() + direction * keyStep);
      onRelease();
    },
  };
  return { props, position: useAnimatedStyle(() => ({ transform: [{ translateX: x.get() }] })) };
}
