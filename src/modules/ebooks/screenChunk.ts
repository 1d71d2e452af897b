import { createContext, useContext } from 'react';
import { createStoreChunkManager, store, type TStoreChunk } from '@/store';

/** Hands the chunk of one opened screen to its components: the context, and the hook that reads it. */
export function createChunkContext<Chunk>() {
  const Context = createContext<Chunk | undefined>(undefined);
  function useChunk() {
    const chunk = useContext(Context);
    if (!chunk) throw new Error('A part of a songbook screen stands outside of its route.');
    return chunk;
  }
  return [Context, useChunk] as const;
}

/** The chunk of a closed screen ignores actions, but can't be read. */
export const isScreenOpen = (chunk: TStoreChunk) =>
  createStoreChunkManager(store).getIsChunkIjected({ chunk, treeKey: 'screens' });
