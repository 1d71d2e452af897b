/*
 * Wraps its children in a KeyboardAvoidingView that is switched off while the keyboard is narrower
 * than the window.
 */
import { type PropsWithChildren, useEffect, useState } from 'react';
import { Dimensions, Keyboard, KeyboardAvoidingView } from 'react-native';
import { platform } from '@/core';
import { globalStyles } from '@/ui';

/** Makes room for the keyboard, but not for an iPad's floating one. */
export function KeyboardAvoidingArea({ children }: PropsWithChildren) {
  const [isFloating, setIsFloating] = useState(false);

  useEffect(() => {
    // A docked keyboard spans the full window width, so a smaller width means a floating one.
    // React Native sends this event on iOS; without it, isFloating stays false and avoidance stays
    // on.
    const subscription = Keyboard.addListener('keyboardWillChangeFrame', ({ endCoordinates }) =>
      setIsFloating(endCoordinates.width < Dimensions.get('window').width),
    );
    return () => subscription.remove();
  }, []);

  return (
    <KeyboardAvoidingView
      behavior={platform.isIos ? 'padding' : 'height'}
      enabled={!isFloating}
      style={globalStyles.flex1FullWidth}
    >
      {children}
    </KeyboardAvoidingView>
  );
}
