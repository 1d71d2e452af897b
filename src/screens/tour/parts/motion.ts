import { useEffect, useState } from 'react';
import { AccessibilityInfo, Animated, Easing } from 'react-native';
import { useTimeout } from '@/core';

interface Timing {
  from: number;
  to: number;
  duration: number;
  delay?: number;
  easing?: (time: number) => number;
}

/** A value that runs to `to`, and anew whenever that changes. It needs none of the animation library's code. */
export function useTiming({ from, to, duration, delay = 0, easing = Easing.linear }: Timing) {
  const [value] = useState(() => new Animated.Value(from));
  useEffect(() => {
    const animation = Animated.timing(value, { toValue: to, duration, delay, easing, useNativeDriver: false });
    animation.start();
    return () => animation.stop();
  }, [value, to, duration, delay, easing]);
  return value;
}

/** Whether things may travel over the screen: not before it's known that the user hasn't asked for less motion. */
export function useMayMove() {
  const [mayMove, setMayMove] = useState(false);
  useEffect(() => void AccessibilityInfo.isReduceMotionEnabled().then((isReduced) => setMayMove(!isReduced)), []);
  return mayMove;
}

/** Turns true so many milliseconds after the component has appeared. */
export function useHasPassed(time: number) {
  const [hasPassed, setHasPassed] = useState(false);
  useTimeout(() => setHasPassed(true), time);
  return hasPassed;
}
