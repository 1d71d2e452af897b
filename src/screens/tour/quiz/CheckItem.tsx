/*
 * Draws a check mark over a colored splash and animates both whenever `isChecked` changes. One
 * effect starts the animations on four shared values, and two animated styles read them, so the
 * frames need no React render. Checking plays a sequence of about 850 ms, while unchecking fades
 * the mark and then resets the values for the next time.
 */
import { useEffect } from 'react';
import { Image, StyleSheet, View } from 'react-native';
import Animated, {
  Easing,
  useAnimatedStyle,
  useSharedValue,
  withDelay,
  withSequence,
  withTiming,
} from 'react-native-reanimated';
import { colors, images } from '@/ui';
import { scaleSize } from '../parts/tourStyles';

/**
 * The curve's last control point lies above 1, so the value goes about 23% past its target before
 * it settles. From 1 to 0.85, for example, the scale dips to about 0.81 first.
 */
const overshoot = { duration: 300, easing: Easing.bezier(0.46, 0.05, 0.38, 1.87) };
const animateTo = (value: number, duration: number) => withTiming(value, { duration });

/** Animated check mark. */
export function CheckItem({ isChecked }: { isChecked: boolean }) {
  const checkOpacity = useSharedValue(0);
  const checkScale = useSharedValue(0);
  const splashOpacity = useSharedValue(1);
  const splashScale = useSharedValue(0);

  useEffect(() => {
    // The mark grows for 300 ms, waits until 550 ms and settles at 0.85 by 850 ms. The splash
    // grows alongside it, then expands to 1.2 between 550 and 750 ms. Its fade runs from 500 to
    // 800 ms, so it disappears while it expands.
    if (isChecked) {
      checkOpacity.set(animateTo(1, 150));
      checkScale.set(withSequence(animateTo(1, 300), withDelay(250, withTiming(0.85, overshoot))));
      splashScale.set(withSequence(withTiming(1, overshoot), withDelay(250, animateTo(1.2, 200))));
      splashOpacity.set(withDelay(overshoot.duration + 200, animateTo(0, 300)));
    } else {
      // The other values wait 200 ms until the mark is transparent, so its jump in scale isn't
      // seen. This branch also runs for an item that mounts unchecked.
      checkOpacity.set(animateTo(0, 200));
      checkScale.set(withDelay(200, animateTo(1, 10)));
      splashScale.set(withDelay(200, animateTo(0, 10)));
      splashOpacity.set(withDelay(200, animateTo(1, 10)));
    }
  }, [isChecked, checkOpacity, checkScale, splashOpacity, splashScale]);

  const checkStyle = useAnimatedStyle(() => ({
    opacity: checkOpacity.get(),
    transform: [{ scale: checkScale.get() }],
  }));
  const splashStyle = useAnimatedStyle(() => ({
    opacity: splashOpacity.get(),
    transform: [{ scale: splashScale.get() }],
  }));

  // The splash comes first, so the mark is painted on top of it.
  return (
    <View style={styles.box}>
      <Animated.View style={[styles.layer, splashStyle]}>
        <Image source={images.radioButtonSplash} tintColor={colors.green500} style={styles.splash} />
      </Animated.View>
      <Animated.View style={[styles.layer, checkStyle]}>
        <Image source={images.radioButton} style={styles.check} />
      </Animated.View>
    </View>
  );
}

const getSquareSize = (side: number) => ({ width: scaleSize(side), height: scaleSize(side) });

/**
 * The splash is larger than the box, 42 against 30. Absolute layers let it extend beyond the box
 * without moving the layout.
 */
const styles = StyleSheet.create({
  box: { ...getSquareSize(30), alignItems: 'center', justifyContent: 'center' },
  layer: { position: 'absolute' },
  splash: getSquareSize(42),
  check: getSquareSize(28),
});
