import type { ComponentProps } from 'react';
import { TouchableOpacity } from 'react-native';

/** The touchable of older screens, without haptic feedback. New ones use `CommonTouchable`. */
export const TouchableElement = (props: ComponentProps<typeof TouchableOpacity>) => (
  <TouchableOpacity accessible accessibilityRole="button" activeOpacity={0.4} {...props} />
);
