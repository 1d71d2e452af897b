import { type ReactNode, useEffect, useEffectEvent } from 'react';
import { BackHandler, Modal, StyleSheet, View } from 'react-native';

interface Props {
  'aria-label'?: string;
  /** Called when the back button is pressed. */
  onRequestClose?: () => void;
  children: ReactNode;
}

export const TopLayer = (props: Props) => <Modal transparent animationType="none" {...props} />;

export function InlineLayer({ onRequestClose, children }: Props) {
  const requestClose = useEffectEvent(() => onRequestClose?.());
  // Subscribe only once. The newest handler is called first, so after subscribing again, the back button would close
  // this layer before those above it.
  useEffect(() => {
    const subscription = BackHandler.addEventListener('hardwareBackPress', () => {
      requestClose();
      return true;
    });
    return () => subscription.remove();
  }, []);
  return <View style={StyleSheet.absoluteFill}>{children}</View>;
}
