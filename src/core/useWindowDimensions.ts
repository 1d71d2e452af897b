import { useEffect, useState } from 'react';
import { Dimensions, type ScaledSize, TextInput } from 'react-native';
import { useDimensions } from './useDimensions';

/** The window as it stands, whatever the orientation lock says. */
export function useWindowDimensions() {
  const { width, height } = useDimensions('window');
  return { width, height };
}

const isWide = ({ width, height }: ScaledSize) => width > height;

/** An on-screen keyboard takes height alone: that is no turn. */
export function useIsLandscape() {
  const [isLandscape, setIsLandscape] = useState(() => isWide(Dimensions.get('window')));
  useEffect(() => {
    let { width } = Dimensions.get('window');
    const subscription = Dimensions.addEventListener('change', ({ window }) => {
      const isKeyboard = window.width === width && !!TextInput.State.currentlyFocusedInput();
      ({ width } = window);
      if (!isKeyboard) setIsLandscape(isWide(window));
    });
    return () => subscription.remove();
  }, []);
  return isLandscape;
}
