import type { PropsWithChildren } from 'react';
import { injectAppState } from '../appState';

/** The state that every screen counts on is there before the first one. */
export function InitStoreChunksContainer({ children }: PropsWithChildren) {
  injectAppState();
  return children;
}
