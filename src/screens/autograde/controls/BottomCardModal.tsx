import type { ReactNode } from 'react';
import { Modal, Pressable, StyleSheet, View, type ViewStyle } from 'react-native';
import { brandColors, useAppSafeArea } from '@/ui';

export interface PanelProps {
  visible: boolean;
  onClose: () => void;
}

interface Props extends PanelProps {
  label: string;
  /** Called when the user presses the back button. By default, `onClose` is called, as for a tap outside the card. */
  onBack?: () => void;
  style: ViewStyle;
  children: ReactNode;
}

/** Card at the bottom of the screen. The notes above it stay visible. */
export function BottomCardModal({ visible, onClose, onBack = onClose, label, style, children }: Props) {
  const { bottom } = useAppSafeArea({ bottom: 24 });
  return (
    <Modal
      transparent
      statusBarTranslucent
      animationType="fade"
      supportedOrientations={['landscape', 'portrait']}
      visible={visible}
      aria-label={label}
      onRequestClose={onBack}
    >
      <View style={[styles.layer, { paddingBottom: bottom + 16 }]}>
        <Pressable aria-hidden tabIndex={-1} onPress={onClose} style={StyleSheet.absoluteFill} />
        <View style={[styles.card, style]}>{children}</View>
      </View>
    </Modal>
  );
}

const styles = StyleSheet.create({
  layer: { flex: 1, alignItems: 'center', justifyContent: 'flex-end', paddingHorizontal: 12 },
  card: { maxWidth: '100%', backgroundColor: brandColors.contentOnColor, boxShadow: '0 2px 24px rgba(24, 0, 54, 0.2)' },
});
