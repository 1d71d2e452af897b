import { createStoreChunk, useInjectStoreChunk } from '@/store';

/** Empty chunk of the announcement. Its screen holds the current step itself. */
export const tourUpdateScreenStoreChunk = createStoreChunk('tourUpdate')({ owner: 'screen', initialState: {} });

export const useLoadTourUpdateScreenStore = () => useInjectStoreChunk(tourUpdateScreenStoreChunk, 'screens');
