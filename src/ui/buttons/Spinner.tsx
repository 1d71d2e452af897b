/*
 * Draws a ring with a gap and turns it once per second for as long as it's mounted. A single
 * animated value runs from 0 to 1 and is mapped to the angle.
 */
import { memo, useEffect, useState } from 'react';
import { Animated, type ColorValue, Easing, StyleSheet } from 'react-native';
import { colors } from '../tokens/colors';

export const Spinner = memo(function Spinner({ color = colors.link }: { color?: ColorValue }) {
  // The initializer runs once, so re-renders keep the same value and don't restart the turn.
  const [progress] = useState(() => new Animated.Value(0));
  useEffect(() => {
    const animation = Animated.loop(
      Animated.timing(progress, {
        toValue: 1,
        duration: 1000,
        easing: Easing.linear,
        useNativeDriver: false,
        // Otherwise the spinner would delay alerts that wait for all interactions to end.
        isInteraction: false,
      }),
    );
    animation.start();
    // Without this, the endless loop would go on after unmounting.
    return () => animation.stop();
  }, [progress]);

  // After 250 ms, progress is 0.25 and the angle 90 degrees. As 0 and 360 degrees look the same,
  // the loop restarts without a jump.
  const rotate = progress.interpolate({ inputRange: [0, 1], outputRange: ['0deg', '360deg'] });
  return (
    <Animated.View
      style={[styles.ring, { borderColor: color, borderRightColor: 'transparent', transform: [{ rotate }] }]}
    />
  );
});

const styles = StyleSheet.create({
  ring: { width: 16, height: 16, borderWidth: 2, borderRadius: 8 },
});
