import { useEffect, useEffectEvent, useState } from 'react';
import { Keyboard } from 'react-native';

/** Whether the on-screen keyboard is up. `onUnmount` runs when the component leaves. */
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
