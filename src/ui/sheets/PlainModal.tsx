import type { ComponentType } from 'react';
import { Modal, Pressable, StyleSheet, View } from 'react-native';
import { translate } from '@/locale';
import { layout } from '../layout/layout';
import { colors } from '../tokens/colors';

interface Props {
  isVisible: boolean;
  /** Drawn without props. */
  Component?: ComponentType | null;
  onClose?: () => void;
}

export function PlainModal({ isVisible, Component, onClose }: Props) {
  return (
    <Modal transparent animationType="fade" supportedOrientations={['portrait', 'landscape']} visible={isVisible} onRequestClose={onClose}>
      <Pressable role="button" aria-label={translate('actions.close')} onPress={onClose} style={[StyleSheet.absoluteFill, styles.backdrop]} />
      <View style={styles.page}>
        <View style={styles.box}>{Component && <Component />}</View>
      </View>
    </Modal>
  );
}

const styles = StyleSheet.create({
  backdrop: { backgroundColor: colors.blackTransparent71 },
  page: { pointerEvents: 'box-none', flex: 1, alignItems: 'center', justifyContent: 'center' },
  box: { maxWidth: layout.maxWidthTabletContainer, borderRadius: 8, backgroundColor: colors.white, overflow: 'hidden' },
});
