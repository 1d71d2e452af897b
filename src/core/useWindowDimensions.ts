import { useSyncExternalStore } from 'react';
import { windowOrientation } from '@platform';
import { useDimensions } from './useDimensions';

/** Returns the actual size of the window, even if it doesn't match the orientation lock. */
export function useWindowDimensions() {
  const { width, height } = useDimensions('window');
  return { width, height };
}

/** Whether the window is in landscape. An on-screen keyboard, which only reduces the height, doesn't change that. */
export const useIsLandscape = () => useSyncExternalStore(windowOrientation.onTurn, windowOrientation.isLandscape);
