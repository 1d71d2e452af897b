/*
 * Puts its children on a white rounded card and leaves visibility, backdrop and closing to
 * `CenteredModal`.
 */
import type { ReactNode } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { colors } from '../tokens/colors';
import { styleConstants } from '../tokens/styleConstants';
import { CenteredModal } from './CenteredModal';

interface Props {
  label: string;
  isVisible: boolean;
  /** Called for a tap outside or the back button. */
  onClose: () => void;
  /**
   * Applied after the card's own style, so it can override it, as `HintModal` does with the corner
   * radius.
   */
  style?: StyleProp<ViewStyle>;
  children: ReactNode;
}

/** A small card in the middle of the screen. */
export const CardModal = ({ label, isVisible, onClose, style, children }: Props) => (
  <CenteredModal
    aria-label={label}
    isVisible={isVisible}
    onClose={onClose}
    backdropColor={styleConstants.COLOR_MODAL}
    style={styles.page}
  >
    <View style={[styles.card, style]}>{children}</View>
  </CenteredModal>
);

/**
 * The padding keeps the card off the screen edges: a 320 wide window gives 320 - 32 = 288, a 400
 * wide one the maximum of 328.
 */
const styles = StyleSheet.create({
  page: { padding: 16 },
  card: {
    width: '100%',
    maxWidth: 328,
    maxHeight: '100%',
    borderRadius: 8,
    backgroundColor: colors.white,
    overflow: 'hidden',
  },
});
