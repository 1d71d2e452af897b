import { type ReactNode, useEffect, useEffectEvent } from 'react';
import { BackHandler, Modal, StyleSheet, View } from 'react-native';

interface Props {
  'aria-label'?: string;
  /** The back key. */
  onRequestClose?: () => void;
  children: ReactNode;
}

export const TopLayer = (props: Props) => <Modal transparent animationType="none" {...props} />;

export function InlineLayer({ onRequestClose, children }: Props) {
  const requestClose = useEffectEvent(() => onRequestClose?.());
  // Once: a later subscription would go before those who have opened above this one meanwhile.
  useEffect(() => {
    const subscription = BackHandler.addEventListener('hardwareBackPress', () => {
      requestClose();
      return true;
    });
    return () => subscription.remove();
  }, []);
  return <View style={StyleSheet.absoluteFill}>{children}</View>;
}
