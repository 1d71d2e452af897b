import { type StyleProp, View, type ViewProps, type ViewStyle } from 'react-native';

interface Props extends ViewProps {
  /** Colors from start to end, evenly spaced. */
  colors: readonly string[];
  /** The side where the gradient ends. */
  to?: 'bottom' | 'left' | 'right';
}

export function LinearGradient({ colors, to = 'bottom', style, ...viewProps }: Props) {
  const gradient = { backgroundImage: `linear-gradient(to ${to}, ${colors.join(', ')})` } as StyleProp<ViewStyle>;
  return <View {...viewProps} style={[style, gradient]} />;
}
