/*
 * Shows any content in a white rounded box over a dark backdrop. The owner holds the visibility:
 * closing only calls `onClose`, and the box stays until `isVisible` changes.
 */
import type { ComponentType } from 'react';
import { StyleSheet, View } from 'react-native';
import { translate } from '@/locale';
import { layout } from '../layout/layout';
import { colors } from '../tokens/colors';
import { CenteredModal } from './CenteredModal';

interface Props {
  isVisible: boolean;
  /** Content of the modal, rendered without props. */
  Component?: ComponentType | null;
  /**
   * Called on a tap on the backdrop or on the back button, not on a tap inside the box.
   */
  onClose?: () => void;
}

export const PlainModal = ({ isVisible, Component, onClose }: Props) => (
  <CenteredModal
    aria-label={translate('actions.choose')}
    isVisible={isVisible}
    onClose={onClose}
    backdropColor={colors.blackTransparent71}
  >
    <View style={styles.box}>{Component && <Component />}</View>
  </CenteredModal>
);

const styles = StyleSheet.create({
  box: { maxWidth: layout.maxWidthTabletContainer, borderRadius: 8, backgroundColor: colors.white, overflow: 'hidden' },
});
