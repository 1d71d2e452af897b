import { Pressable, type StyleProp, StyleSheet, type ViewStyle } from 'react-native';
import { isSecondPress } from '@platform';
import { translate } from '@/locale';

interface Props {
  onPress?: () => void;
  style?: StyleProp<ViewStyle>;
}

/** What lies around a dialog, to be tapped to close it. No stop for Tab, where it would show no ring: a keyboard has Escape. */
export const Backdrop = ({ onPress, style }: Props) => (
  <Pressable
    role="button"
    aria-label={translate('actions.close')}
    tabIndex={-1}
    onPress={(event) => isSecondPress(event) || onPress?.()}
    style={[StyleSheet.absoluteFill, style]}
  />
);
