import { useSyncExternalStore } from 'react';
import { windowOrientation } from '@platform';
import { useDimensions } from './useDimensions';

/** The window as it stands, whatever the orientation lock says. */
export function useWindowDimensions() {
  const { width, height } = useDimensions('window');
  return { width, height };
}

/** An on-screen keyboard takes height alone: that is no turn. */
export const useIsLandscape = () => useSyncExternalStore(windowOrientation.onTurn, windowOrientation.isLandscape);
