import type { Thunk } from '@/store';
import { navigationStoreChunk } from './navigationStoreChunk';

export const navigationThunks = {
  setScreen:
    (name: string): Thunk<Promise<void>> =>
    async (dispatch) => {
      try {
        dispatch(navigationStoreChunk.actions.setScreens(name));
      } catch {
        // The app works without the name of the screen.
      }
    },
};
