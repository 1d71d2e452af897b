import type { ComponentProps } from 'react';
import { TouchableOpacity } from 'react-native';

/** The older touchable, without a pulse. */
export const TouchableElement = (props: ComponentProps<typeof TouchableOpacity>) => (
  <TouchableOpacity accessible accessibilityRole="button" activeOpacity={0.4} {...props} />
);
