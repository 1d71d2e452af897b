import { useSyncExternalStore } from 'react';
import { Dimensions } from 'react-native';

function onResize(listener: () => void) {
  const subscription = Dimensions.addEventListener('change', listener);
  return () => subscription.remove();
}

/** Returns the current size of the window or the screen. */
export const useDimensions = (kind: 'window' | 'screen') => useSyncExternalStore(onResize, () => Dimensions.get(kind));
