/*
 * Lays a centered card over a backdrop that fills the screen. It holds no state: the parent owns
 * `isVisible` and must change it in `onClose`, or the card stays.
 */
import type { ReactNode } from 'react';
import { Modal, Pressable, type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { strings } from '@/locale';
import { colors, styleConstants } from '@/ui';

interface Props {
  isVisible: boolean;
  /** A tap outside, or the back key. */
  onClose: () => void;
  /**
   * Applied after the card's own style, so it wins where both set the same property.
   */
  style?: StyleProp<ViewStyle>;
  children: ReactNode;
}

/** A small card in the middle of the screen. */
export const CardModal = ({ isVisible, onClose, style, children }: Props) => (
  <Modal transparent animationType="fade" supportedOrientations={['portrait', 'landscape']} visible={isVisible} onRequestClose={onClose}>
    <View style={styles.page}>
      <Pressable role="button" aria-label={strings('actions.close')} onPress={onClose} style={[StyleSheet.absoluteFill, styles.backdrop]} />
      <View style={[styles.card, style]}>{children}</View>
    </View>
  </Modal>
);

/**
 * The page's padding keeps 16 free on each side: a screen 360 wide gives the full 328, one 320
 * wide gives 288.
 */
const styles = StyleSheet.create({
  page: { flex: 1, alignItems: 'center', justifyContent: 'center', padding: 16 },
  backdrop: { backgroundColor: styleConstants.COLOR_MODAL },
  card: { width: '100%', maxWidth: 328, maxHeight: '100%', borderRadius: 8, backgroundColor: colors.white, overflow: 'hidden' },
});
