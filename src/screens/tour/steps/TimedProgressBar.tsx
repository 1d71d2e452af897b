/*
 * Shows a progress bar that runs for a fixed time and then calls onFinish. A single shared value
 * drives both the position of the strip and the percentage, so the two can't drift apart. The
 * phases define the animation as well as the length of the timer; no real work is measured.
 */
import { useEffect } from 'react';
import { StyleSheet, View } from 'react-native';
import Animated, {
  ReduceMotion,
  useAnimatedStyle,
  useDerivedValue,
  useSharedValue,
  withSequence,
  withTiming,
} from 'react-native-reanimated';
import { useTimeout } from '@/core';
import { translate } from '@/locale';
import { brandColors, brandFonts, colors, ReText } from '@/ui';
import { scaleSize } from '../parts/tourStyles';

/**
 * Each target is the total progress at the end of the phase, not an increment. The bar reaches 20%
 * after 1 second, 90% after 4 and 100% after 5.
 */
const phases = [
  { to: 0.2, duration: 1000 },
  { to: 0.9, duration: 3000 },
  { to: 1, duration: 1000 },
];
/**
 * Comes to 1000 + 3000 + 1000 = 5000 ms. Deriving it keeps the timer in step with the animation
 * when a phase changes.
 */
const totalDuration = phases.reduce((sum, { duration }) => sum + duration, 0);
/** Keeps the animation even if the user prefers reduced motion, because the bar shows how long the wait is. */
const reduceMotion = ReduceMotion.Never;

export function TimedProgressBar({ isRebrandingExp, onFinish }: { isRebrandingExp: boolean; onFinish: () => void }) {
  const progress = useSharedValue(0);
  const percent = useDerivedValue<number | string>(() => Math.round(progress.get() * 100));
  // The strip is as wide as the groove and slides in from the left: progress 0 gives -100%, 0.2
  // gives -80% and 1 gives 0%. The groove clips the part outside it.
  const positionStyle = useAnimatedStyle(() => ({ transform: [{ translateX: `${(progress.get() - 1) * 100}%` }] }));

  useEffect(() => {
    progress.set(
      withSequence(reduceMotion, ...phases.map(({ to, duration }) => withTiming(to, { duration, reduceMotion }))),
    );
  }, [progress]);
  // The end comes from a timer of the same length, not from an animation callback.
  useTimeout(onFinish, totalDuration);

  const variantStyles = isRebrandingExp ? rebrandedStyles : classicStyles;
  return (
    <View style={[styles.bar, variantStyles.bar]}>
      <View role="progressbar" aria-label={translate('preferences.sub_title')} style={variantStyles.track}>
        <View style={styles.groove}>
          <Animated.View style={[styles.strip, variantStyles.strip, positionStyle]} />
        </View>
      </View>
      <View aria-hidden>
        <ReText text={percent} textStyle={[styles.percent, variantStyles.percent]} />
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  bar: { marginTop: scaleSize(28), gap: scaleSize(10), pointerEvents: 'none' },
  groove: { flex: 1, borderRadius: 12, overflow: 'hidden' },
  strip: { flex: 1, borderRadius: 12 },
  percent: { color: colors.text900, fontFamily: brandFonts.medium, fontSize: scaleSize(16) },
});

/**
 * The track's padding of 2 on each side leaves 12 of its 16 height for the groove.
 */
const classicStyles = StyleSheet.create({
  bar: {},
  track: { height: 16, padding: 2, borderRadius: 8, backgroundColor: colors.gray },
  strip: { backgroundColor: colors.blue600 },
  percent: { textAlign: 'center' },
});

/**
 * The reversed column puts the percentage above the bar; in the classic style it is centered
 * below.
 */
const rebrandedStyles = StyleSheet.create({
  bar: { flexDirection: 'column-reverse' },
  track: { height: 24, borderRadius: 12, backgroundColor: `${brandColors.accentBrand}29` },
  strip: { backgroundColor: brandColors.accentBrand },
  percent: {},
});
