/*
 * Mirrors the keyboard's show and hide events in a boolean, which starts as false and which
 * callers can also set themselves.
 */
import { useEffect, useEffectEvent, useState } from 'react';
import { Keyboard } from 'react-native';

/** Tracks whether the on-screen keyboard is open. */
export function useKeyboardListener(onUnmount?: () => void) {
  const [isKeyboardVisible, setIsKeyboardVisible] = useState(false);
  // Calls the latest `onUnmount` without being a dependency, so a new callback doesn't rerun the
  // effect and trigger its cleanup early.
  const handleUnmount = useEffectEvent(() => onUnmount?.());

  useEffect(() => {
    const showSubscription = Keyboard.addListener('keyboardDidShow', () => setIsKeyboardVisible(true));
    const hideSubscription = Keyboard.addListener('keyboardDidHide', () => setIsKeyboardVisible(false));
    return () => {
      showSubscription.remove();
      hideSubscription.remove();
      handleUnmount();
    };
  }, []);

  return { isKeyboardVisible, setIsKeyboardVisible };
}
