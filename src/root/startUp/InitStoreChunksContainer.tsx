import type { PropsWithChildren } from 'react';
import { injectAppChunks } from '../appChunks';

/** Adds the app-wide state to the store before its children render. */
export function InitStoreChunksContainer({ children }: PropsWithChildren) {
  injectAppChunks();
  return children;
}
