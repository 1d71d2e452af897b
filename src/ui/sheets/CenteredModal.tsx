import type { ReactNode } from 'react';
import { Modal, type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { Backdrop } from './Backdrop';

interface Props {
  isVisible: boolean;
  /** A tap outside, or the back key. */
  onClose?: () => void;
  backdropColor: string;
  /** Of the room around the content. */
  style?: StyleProp<ViewStyle>;
  'aria-label'?: string;
  children: ReactNode;
}

/** Fades in over the app. Its content stands in the middle. */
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
