import { createExtendedStoreChunk, useInjectStoreChunk } from '@/store';

/** The screen's own state, apart from the score's. It stays in the store until the app restarts. */
export const scoreScreenStoreChunk = createExtendedStoreChunk('score')({
  owner: 'screen',
  initialState: { mode: 'classic' },
});

export const useLoadScoreScreenStore = () => useInjectStoreChunk(scoreScreenStoreChunk, 'screens');
