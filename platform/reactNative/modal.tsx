import './modal.css';
import { useEffect, useEffectEvent, useLayoutEffect, useRef } from 'react';
import type { ModalProps } from 'react-native';
import { Modal as WebModal } from 'react-native-web';
import { onModalBackPress } from './backHandler';
import { makePageBelowInert } from './inertPage';
import { ScreenReaderCloseButton } from './screenReaderCloseButton';

/**
 * A modal that can be closed with the back button. Doesn't pass `onRequestClose` to react-native-web, because Escape
 * would then call it twice.
 */
export function Modal({ children, onRequestClose, onShow, hasCloseButton, ...props }: ModalProps) {
  const { visible = true, transparent } = props;
  const needsCloseButton = onRequestClose && !(hasCloseButton ?? !transparent);
  const requestClose = useEffectEvent(() => onRequestClose?.({} as never));
  useLayoutEffect(() => (visible ? onModalBackPress(requestClose) : undefined), [visible]);
  // Fire "close" when the modal closes, as a native dialog does, so that the screen below restores the focus.
  useLayoutEffect(() => (visible ? () => void document.dispatchEvent(new Event('close')) : undefined), [visible]);

  const contentRef = useRef<HTMLDivElement>(null);
  // Use an effect, not a layout effect: react-native-web first has to remember which element has the focus, and
  // elements on an inert page lose it.
  useEffect(() => {
    if (!visible) return undefined;
    const content = contentRef.current!;
    // Toasts are outside of this modal. With `aria-modal=true`, Safari would hide them from VoiceOver.
    content.closest('[aria-modal]')!.setAttribute('aria-modal', 'false');
    return makePageBelowInert(content);
  }, [visible]);

  const isOpening = useRef(true);
  // Until this modal has opened, a modal below still traps the focus and would take it from a field in this one.
  useLayoutEffect(() => {
    if (!visible) return undefined;
    isOpening.current = true;
    const keepFocus = (event: FocusEvent) => {
      if (!isOpening.current || !contentRef.current?.contains(event.target as Node)) return;
      const isOnlyModal = document.querySelectorAll('[aria-modal]').length < 2;
      if (!isOnlyModal) event.stopPropagation();
    };
    window.addEventListener('focus', keepFocus, true);
    return () => window.removeEventListener('focus', keepFocus, true);
  }, [visible]);
  const handleShow: ModalProps['onShow'] = (event) => {
    isOpening.current = false;
    onShow?.(event);
  };

  return (
    // `tabIndex` lets the dialog itself get the focus. Otherwise, its first button would get it, and a key that is held
    // down would press the button.
    <WebModal tabIndex={-1} onShow={handleShow} {...props}>
      {/* Keeps clicks from bubbling to the component that renders the modal. */}
      <div ref={contentRef} style={{ display: 'contents' }} onClick={(event) => event.stopPropagation()}>
        {needsCloseButton && <ScreenReaderCloseButton onPress={() => onRequestClose({} as never)} />}
        {children}
      </div>
    </WebModal>
  );
}
