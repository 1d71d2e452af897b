import { createStoreChunk, useInjectStoreChunk } from '@/store';

/** Empty chunk of the announcement, whose screen keeps the current step in its own state. */
export const tourUpdateScreenStoreChunk = createStoreChunk('tourUpdate')({ owner: 'screen', initialState: {} });

export const useLoadTourUpdateScreenStore = () => useInjectStoreChunk(tourUpdateScreenStoreChunk, 'screens');
