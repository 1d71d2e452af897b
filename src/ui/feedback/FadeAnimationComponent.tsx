/*
 * Fades its children in when mounted and, unless `withExiting` is false, out when unmounted.
 * Reanimated keeps the removed view on the screen until the exit fade has ended.
 */
import type { ReactNode } from 'react';
import type { StyleProp, ViewStyle } from 'react-native';
import Animated, { FadeIn, FadeOut } from 'react-native-reanimated';
import { globalStyles } from '../layout/globalStyles';

interface Props {
  duration?: number;
  /** Delay in ms before the fade-in. */
  delay?: number;
  /**
   * Falls back to `duration`, so with only `duration={200}` both fades take 200 ms.
   */
  exitDuration?: number;
  /** Whether to fade out when unmounted. */
  withExiting?: boolean;
  style?: StyleProp<ViewStyle>;
  children?: ReactNode;
}

export function FadeAnimationComponent({
  duration = 600,
  delay = 0,
  exitDuration = duration,
  withExiting = true,
  style,
  children,
}: Props) {
  return (
    <Animated.View
      entering={FadeIn.duration(duration).delay(delay)}
      exiting={withExiting ? FadeOut.duration(exitDuration) : undefined}
      style={[globalStyles.flex1FullWidth, style]}
    >
      {children}
    </Animated.View>
  );
}
