import { Pressable, type StyleProp, StyleSheet, type ViewStyle } from 'react-native';
import { isSecondPress } from '@platform';

interface Props {
  onPress?: () => void;
  style?: StyleProp<ViewStyle>;
}

/** What lies around a dialog, to be tapped to close it. A screen reader has the dialog's own "Close", a keyboard Escape. */
export const Backdrop = ({ onPress, style }: Props) => (
  <Pressable
    aria-hidden
    tabIndex={-1}
    onPress={(event) => isSecondPress(event) || onPress?.()}
    style={[StyleSheet.absoluteFill, style]}
  />
);
