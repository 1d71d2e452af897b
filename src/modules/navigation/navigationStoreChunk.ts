/*
 * Remembers the name of the current screen and of the one before it, without persisting either.
 */
import { createExtendedStoreChunk } from '@/store';

export const navigationStoreChunk = createExtendedStoreChunk('navigation')({
  owner: 'device',
  persist: [],
  initialState: { currentScreenName: null as string | null, previousScreenName: null as string | null },
  actions: {
    // Setting the same name again keeps the previous one: A, B, B leaves A as the previous screen.
    setScreens: (name: string, { currentScreenName, previousScreenName }) => ({
      currentScreenName: name,
      previousScreenName: name === currentScreenName ? previousScreenName : currentScreenName,
    }),
  },
});
