import { createExtendedStoreChunk, useInjectStoreChunk } from '@/store';

/** State of the screen itself, not of the score. Nothing reads it, and it stays in the store when the screen closes. */
export const scoreScreenStoreChunk = createExtendedStoreChunk('score')({
  owner: 'screen',
  initialState: { mode: 'classic' },
});

export const useLoadScoreScreenStore = () => useInjectStoreChunk(scoreScreenStoreChunk, 'screens');
