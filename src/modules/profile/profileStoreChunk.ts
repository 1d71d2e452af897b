import { createExtendedStoreChunk } from '@/store';

/** A point in time whose time of day counts, as text; null while the daily reminder is off. */
export const profileStoreChunk = createExtendedStoreChunk('profile')({
  owner: 'device',
  initialState: { dailyReminderTime: null as string | null },
  persist: ['dailyReminderTime'],
});
