import { createStoreChunk, useInjectStoreChunk } from '@/store';

/** The announcement's place in the store. It holds nothing: the step is the screen's own. */
export const tourUpdateScreenStoreChunk = createStoreChunk('tourUpdate')({ owner: 'screen', initialState: {} });

export const useLoadTourUpdateScreenStore = () => useInjectStoreChunk(tourUpdateScreenStoreChunk, 'screens');
