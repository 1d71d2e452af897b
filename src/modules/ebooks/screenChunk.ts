import { createContext, useContext } from 'react';
import { createStoreChunkManager, store, type TStoreChunk } from '@/store';

/** Returns a context that passes a screen's chunk to its components, and a hook that reads it. */
export function createStoreChunkContext<Chunk>() {
  const Context = createContext<Chunk | undefined>(undefined);
  function useChunk() {
    const chunk = useContext(Context);
    if (!chunk) throw new Error('A part of a songbook screen stands outside of its route.');
    return chunk;
  }
  return [Context, useChunk] as const;
}

/** Whether the screen of a chunk is open. After it has closed, reading the chunk throws, but actions are ignored. */
export const isScreenOpen = (chunk: TStoreChunk) =>
  createStoreChunkManager(store).getIsChunkIjected({ chunk, treeKey: 'screens' });
