import { createExtendedStoreChunk, useInjectStoreChunk } from '@/store';

/** A point in time whose time of day counts, as text; null while the daily reminder is off. */
export const profileStoreChunk = createExtendedStoreChunk('profile')({
  initialState: { dailyReminderTime: null as string | null },
  persist: ['dailyReminderTime'],
});

export const useLoadProfileStoreChunk = () => useInjectStoreChunk(profileStoreChunk, 'modules');
