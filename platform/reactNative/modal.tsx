import './modal.css';
import { useEffect, useEffectEvent, useLayoutEffect, useRef } from 'react';
import type { ModalProps } from 'react-native';
import { Modal as WebModal } from 'react-native-web';
import { onModalBackPress } from './backHandler';
import { makePageBelowInert } from './inertPage';
import { ScreenReaderCloseButton } from './screenReaderCloseButton';

/** The back key asks the topmost modal to close; without this it would close itself on Escape besides. */
export function Modal({ children, onRequestClose, onShow, hasCloseButton, ...props }: ModalProps) {
  const { visible = true, transparent } = props;
  const needsCloseButton = onRequestClose && !(hasCloseButton ?? !transparent);
  const requestClose = useEffectEvent(() => onRequestClose?.({} as never));
  useLayoutEffect(() => (visible ? onModalBackPress(requestClose) : undefined), [visible]);
  // As a browser's own dialog does: the screen below sees to the focus then.
  useLayoutEffect(() => (visible ? () => void document.dispatchEvent(new Event('close')) : undefined), [visible]);

  const content = useRef<HTMLDivElement>(null);
  // After the library has noted what has the focus, to give it back: a covered page loses it.
  useEffect(() => (visible ? makePageBelowInert(content.current!) : undefined), [visible]);

  const isComingIn = useRef(true);
  // Until this one has come in, a modal below still holds the focus, and would take it from a field that is used at once.
  useLayoutEffect(() => {
    if (!visible) return undefined;
    isComingIn.current = true;
    const keepFocus = (event: FocusEvent) => {
      if (!isComingIn.current || !content.current?.contains(event.target as Node)) return;
      const isAlone = document.querySelectorAll('[aria-modal=true]').length < 2;
      if (!isAlone) event.stopPropagation();
    };
    window.addEventListener('focus', keepFocus, true);
    return () => window.removeEventListener('focus', keepFocus, true);
  }, [visible]);
  const show: ModalProps['onShow'] = (event) => {
    isComingIn.current = false;
    onShow?.(event);
  };

  return (
    // The focus goes to the layer itself, not to its first button: a key held down would press that.
    <WebModal tabIndex={-1} onShow={show} {...props}>
      {/* A press in here isn't one on what the modal was drawn in. */}
      <div ref={content} style={{ display: 'contents' }} onClick={(event) => event.stopPropagation()}>
        {needsCloseButton && <ScreenReaderCloseButton onPress={() => onRequestClose({} as never)} />}
        {children}
      </div>
    </WebModal>
  );
}
