import type { ReactNode } from 'react';
import { Modal, type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { Backdrop } from './Backdrop';

interface Props {
  isVisible: boolean;
  /** Called for a tap outside or the back button. */
  onClose?: () => void;
  backdropColor: string;
  /** Style of the area around the content. */
  style?: StyleProp<ViewStyle>;
  'aria-label'?: string;
  children: ReactNode;
}

/** A modal that fades in, with its content in the middle of the screen. */
export const CenteredModal = ({ isVisible, onClose, backdropColor, style, children, ...rest }: Props) => (
  <Modal
    {...rest}
    transparent
    animationType="fade"
    supportedOrientations={['portrait', 'landscape']}
    visible={isVisible}
    onRequestClose={onClose}
  >
    <Backdrop onPress={onClose} style={{ backgroundColor: backdropColor }} />
    <View style={[styles.page, style]}>{children}</View>
  </Modal>
);

const styles = StyleSheet.create({
  page: { pointerEvents: 'box-none', flex: 1, alignItems: 'center', justifyContent: 'center' },
});
