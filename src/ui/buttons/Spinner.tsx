import { memo } from 'react';
import { type ColorValue, StyleSheet } from 'react-native';
import Animated from 'react-native-reanimated';
import { colors } from '../tokens/colors';

export const Spinner = memo(function Spinner({ color = colors.link }: { color?: ColorValue }) {
  return <Animated.View style={[styles.ring, { borderColor: color }, styles.gap, turning]} />;
});

const turning = {
  animationName: { from: { transform: [{ rotate: '0deg' }] }, to: { transform: [{ rotate: '360deg' }] } },
  animationDuration: '1000ms',
  animationIterationCount: 'infinite',
  animationTimingFunction: 'linear',
} as const;

const styles = StyleSheet.create({
  ring: { width: 16, height: 16, borderWidth: 2, borderRadius: 8 },
  gap: { borderRightColor: 'transparent' },
});
