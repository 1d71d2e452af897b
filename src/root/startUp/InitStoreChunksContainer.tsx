import type { PropsWithChildren } from 'react';
import { injectAppState } from '../appState';

/** Adds the app-wide state to the store before its children render. */
export function InitStoreChunksContainer({ children }: PropsWithChildren) {
  injectAppState();
  return children;
}
