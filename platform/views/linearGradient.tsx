import { type StyleProp, View, type ViewProps, type ViewStyle } from 'react-native';

interface Props extends ViewProps {
  /** From the beginning to the end, evenly spaced. */
  colors: readonly string[];
  /** Where the end lies. */
  to?: 'bottom' | 'left' | 'right';
}

/** An area whose colours run into each other. */
export function LinearGradient({ colors, to = 'bottom', style, ...view }: Props) {
  const gradient = { backgroundImage: `linear-gradient(to ${to}, ${colors.join(', ')})` } as StyleProp<ViewStyle>;
  return <View {...view} style={[style, gradient]} />;
}
