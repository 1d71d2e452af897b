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

/** Animates a value to `to`, and again whenever that changes. Doesn't need the animation library, which loads later. */
export function useTimingAnimation(
  { from, to, duration, delay = 0, easing = Easing.linear }: Timing,
  shouldAnimate?: () => Promise<boolean>,
) {
  const [value] = useState(() => new Animated.Value(from));
  useEffect(() => {
    const animation = Animated.timing(value, { toValue: to, duration, delay, easing, useNativeDriver: false });
    let isCanceled = false;
    if (shouldAnimate) void shouldAnimate().then((isAllowed) => isAllowed && !isCanceled && animation.start());
    else animation.start();
    return () => {
      isCanceled = true;
      animation.stop();
    };
  }, [value, to, duration, delay, easing, shouldAnimate]);
  return value;
}

const isMotionAllowed = async () => !(await AccessibilityInfo.isReduceMotionEnabled());

/** Animates a movement on the screen, unless the user prefers reduced motion: then the value stays at `from`. */
export const useMotionSafeAnimation = (timing: Timing) => useTimingAnimation(timing, isMotionAllowed);

/** Returns true once `time` ms have passed since mounting. */
export function useHasTimePassed(time: number) {
  const [hasPassed, setHasPassed] = useState(false);
  useTimeout(() => setHasPassed(true), time);
  return hasPassed;
}
