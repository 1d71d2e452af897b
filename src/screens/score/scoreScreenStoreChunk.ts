import { createExtendedStoreChunk, useInjectStoreChunk } from '@/store';

/** The screen's own state, beside that of the score. It stays for the rest of the run. */
export const scoreScreenStoreChunk = createExtendedStoreChunk('score')({
  owner: 'screen',
  initialState: { mode: 'classic' },
});

export const useLoadScoreScreenStore = () => useInjectStoreChunk(scoreScreenStoreChunk, 'screens');
