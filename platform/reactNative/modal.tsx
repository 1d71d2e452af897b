import './modal.css';
import { useEffectEvent, useLayoutEffect } from 'react';
import type { ModalProps } from 'react-native';
import { Modal as WebModal } from 'react-native-web';
import { onModalBackPress } from './backHandler';

/** The back key asks the topmost modal to close; without this it would close itself on Escape besides. */
export function Modal({ children, onRequestClose, ...props }: ModalProps) {
  const { visible = true } = props;
  const requestClose = useEffectEvent(() => onRequestClose?.({} as never));
  useLayoutEffect(() => (visible ? onModalBackPress(requestClose) : undefined), [visible]);
  // As a browser's own dialog does: the screen below sees to the focus then.
  useLayoutEffect(() => (visible ? () => void document.dispatchEvent(new Event('close')) : undefined), [visible]);

  return (
    // The focus goes to the layer itself, not to its first button: a key held down would press that.
    <WebModal tabIndex={-1} {...props}>
      {/* A press in here isn't one on what the modal was drawn in. */}
      <div style={{ display: 'contents' }} onClick={(event) => event.stopPropagation()}>
        {children}
      </div>
    </WebModal>
  );
}
