import { Pressable, type StyleProp, StyleSheet, type ViewStyle } from 'react-native';
import { isSecondPress } from '@platform';

interface Props {
  onPress?: () => void;
  style?: StyleProp<ViewStyle>;
}

/** The area around a dialog, which closes it when tapped. Screen readers have a close button, and keyboards Escape. */
export const Backdrop = ({ onPress, style }: Props) => (
  <Pressable
    aria-hidden
    tabIndex={-1}
    onPress={(event) => isSecondPress(event) || onPress?.()}
    style={[StyleSheet.absoluteFill, style]}
  />
);
