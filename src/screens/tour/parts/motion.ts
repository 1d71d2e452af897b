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
export function useTimingAnimation(
  { from, to, duration, delay = 0, easing = Easing.linear }: Timing,
  isWanted?: () => Promise<boolean>,
) {
  const [value] = useState(() => new Animated.Value(from));
  useEffect(() => {
    const animation = Animated.timing(value, { toValue: to, duration, delay, easing, useNativeDriver: false });
    let isOver = false;
    if (isWanted) void isWanted().then((yes) => yes && !isOver && animation.start());
    else animation.start();
    return () => {
      isOver = true;
      animation.stop();
    };
  }, [value, to, duration, delay, easing, isWanted]);
  return value;
}

const mayMove = async () => !(await AccessibilityInfo.isReduceMotionEnabled());

/** For what travels over the screen: it stays where it is when the user has asked for less motion. */
export const useMotionSafeAnimation = (timing: Timing) => useTimingAnimation(timing, mayMove);

/** Turns true so many milliseconds after the component has appeared. */
export function useHasTimePassed(time: number) {
  const [hasPassed, setHasPassed] = useState(false);
  useTimeout(() => setHasPassed(true), time);
  return hasPassed;
}
