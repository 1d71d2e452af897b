import { type ReactNode, useEffect } from 'react';
import { BackHandler, Modal, StyleSheet, View } from 'react-native';

interface Props {
  'aria-label'?: string;
  /** The back key. */
  onRequestClose?: () => void;
  children: ReactNode;
}

export const TopLayer = (props: Props) => <Modal transparent animationType="none" {...props} />;

export function InlineLayer({ onRequestClose, children }: Props) {
  useEffect(() => {
    const subscription = BackHandler.addEventListener('hardwareBackPress', () => {
      onRequestClose?.();
      return true;
    });
    return () => subscription.remove();
  }, [onRequestClose]);
  return <View style={StyleSheet.absoluteFill}>{children}</View>;
}
