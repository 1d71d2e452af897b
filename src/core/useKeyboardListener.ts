import { useEffect, useRef, useState } from 'react';
import { Keyboard } from 'react-native';

/** Whether the on-screen keyboard is up. `onUnmount` runs when the component leaves. */
export function useKeyboardListener(onUnmount?: () => void) {
  const [isKeyboardVisible, setIsKeyboardVisible] = useState(false);
  const lastOnUnmount = useRef(onUnmount);

  useEffect(() => void (lastOnUnmount.current = onUnmount));
  useEffect(() => {
    const shown = Keyboard.addListener('keyboardDidShow', () => setIsKeyboardVisible(true));
    const hidden = Keyboard.addListener('keyboardDidHide', () => setIsKeyboardVisible(false));
    return () => {
      shown.remove();
      hidden.remove();
      lastOnUnmount.current?.();
    };
  }, []);

  return { isKeyboardVisible, setIsKeyboardVisible };
}
