import { useEffect, useEffectEvent, useState } from 'react';
import { Keyboard } from 'react-native';

/** Tracks whether the on-screen keyboard is open. */
export function useKeyboardListener(onUnmount?: () => void) {
  const [isKeyboardVisible, setIsKeyboardVisible] = useState(false);
  const leave = useEffectEvent(() => onUnmount?.());

  useEffect(() => {
    const shown = Keyboard.addListener('keyboardDidShow', () => setIsKeyboardVisible(true));
    const hidden = Keyboard.addListener('keyboardDidHide', () => setIsKeyboardVisible(false));
    return () => {
      shown.remove();
      hidden.remove();
      leave();
    };
  }, []);

  return { isKeyboardVisible, setIsKeyboardVisible };
}
