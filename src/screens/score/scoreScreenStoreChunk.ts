import { createExtendedStoreChunk, useInjectStoreChunk } from '@/store';

/** State of the screen itself, not of the score. It isn't used, and it stays in the store when the screen closes. */
export const scoreScreenStoreChunk = createExtendedStoreChunk('score')({
  owner: 'screen',
  initialState: { mode: 'classic' },
});

export const useLoadScoreScreenStore = () => useInjectStoreChunk(scoreScreenStoreChunk, 'screens');
