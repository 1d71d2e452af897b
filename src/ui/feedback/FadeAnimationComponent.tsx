import type { ReactNode } from 'react';
import type { StyleProp, ViewStyle } from 'react-native';
import Animated, { FadeIn, FadeOut } from 'react-native-reanimated';
import { globalStyles } from '../layout/globalStyles';

interface Props {
  duration?: number;
  /** False: gone at once when it leaves. */
  withExiting?: boolean;
  style?: StyleProp<ViewStyle>;
  children?: ReactNode;
}

export function FadeAnimationComponent({ duration = 600, withExiting = true, style, children }: Props) {
  return (
    <Animated.View
      entering={FadeIn.duration(duration)}
      exiting={withExiting ? FadeOut.duration(duration) : undefined}
      style={[globalStyles.flex1FullWidth, style]}
    >
      {children}
    </Animated.View>
  );
}
