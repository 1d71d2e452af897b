import type { ReactNode } from 'react';
import { Animated, StyleSheet, View } from 'react-native';
import { useHasTimePassed, useTimingAnimation } from './motion';

interface Props {
  first: ReactNode;
  second: ReactNode;
  /** Times of the two fades in ms. Each `delay` starts when the component mounts. */
  fadeOut: { delay: number; duration: number };
  fadeIn: { delay: number; duration: number };
}

/** Fades from one text to another in the same place. The taller one sets the height, so nothing around them moves. */
export function CrossFade({ first, second, fadeOut, fadeIn }: Props) {
  const firstOpacity = useTimingAnimation({ from: 1, to: 0, ...fadeOut });
  const secondOpacity = useTimingAnimation({ from: 0, to: 1, ...fadeIn });
  const isSecondVisible = useHasTimePassed(fadeIn.delay);
  return (
    <View style={styles.container}>
      <Animated.View aria-hidden={isSecondVisible} style={[styles.layer, { opacity: firstOpacity }]}>
        {first}
      </Animated.View>
      <Animated.View aria-hidden={!isSecondVisible} style={[styles.layer, styles.above, { opacity: secondOpacity }]}>
        {second}
      </Animated.View>
    </View>
  );
}

const styles = StyleSheet.create({
  container: { flexDirection: 'row', alignItems: 'flex-end', width: '100%' },
  layer: { width: '100%' },
  above: { marginStart: '-100%' },
});
