import { Pressable, type StyleProp, StyleSheet, type ViewStyle } from 'react-native';
import { isSecondPress } from '@platform';

interface Props {
  onPress?: () => void;
  style?: StyleProp<ViewStyle>;
}

/** The area around a dialog. A tap on it closes the dialog, as do Escape and the close button for screen readers. */
export const Backdrop = ({ onPress, style }: Props) => (
  <Pressable
    aria-hidden
    tabIndex={-1}
    onPress={(event) => isSecondPress(event) || onPress?.()}
    style={[StyleSheet.absoluteFill, style]}
  />
);
