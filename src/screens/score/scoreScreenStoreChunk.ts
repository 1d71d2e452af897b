import { createExtendedStoreChunk, useInjectStoreChunk } from '@/store';

/** The screen's own state, apart from the score's. Nothing reads it, and it outlives the screen. */
export const scoreScreenStoreChunk = createExtendedStoreChunk('score')({
  owner: 'screen',
  initialState: { mode: 'classic' },
});

export const useLoadScoreScreenStore = () => useInjectStoreChunk(scoreScreenStoreChunk, 'screens');
