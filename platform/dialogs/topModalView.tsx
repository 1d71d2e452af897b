/*
 * Wraps React Native's modal so that it's open from the start and can be closed through a ref or
 * by a close request. Both only hide it, and the modal then reports the end through `onDismiss`.
 */
import { useImperativeHandle, useState, type ReactNode, type Ref } from 'react';
import { Modal, type ModalProps } from 'react-native';

export interface TopModalViewHandle {
  dismiss(): void;
}

interface TopModalViewProps {
  animated?: boolean;
  animationType?: ModalProps['animationType'];
  isEdgeToEdge?: boolean;
  isStatusBarBgLight?: boolean;
  onModalDismiss?: () => void;
  children?: ReactNode;
  ref?: Ref<TopModalViewHandle>;
}

/** A modal that fills the window. It opens when it's mounted. */
export function TopModalView({
  animated = true,
  animationType = 'slide',
  onModalDismiss,
  children,
  ref,
}: TopModalViewProps) {
  const [isVisible, setVisible] = useState(true);
  const dismiss = () => setVisible(false);
  // `dismiss` only uses the state setter, which never changes, so the handle of the first render
  // stays valid.
  useImperativeHandle(ref, () => ({ dismiss }), []);
  return (
    <Modal
      visible={isVisible}
      animationType={animated ? animationType : 'none'}
      onRequestClose={dismiss}
      onDismiss={onModalDismiss}
    >
      {children}
    </Modal>
  );
}
