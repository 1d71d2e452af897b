import type { Thunk } from '@/store';
import { navigationStoreChunk } from './navigationStoreChunk';

export const navigationThunks = {
  setScreen:
    (name: string): Thunk<Promise<void>> =>
    async (dispatch) => {
      try {
        dispatch(navigationStoreChunk.actions.setScreens(name));
      } catch {
        // Only events tell the screen's name.
      }
    },
};
