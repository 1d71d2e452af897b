import { createExtendedStoreChunk } from '@/store';

/** `dailyReminderTime` is an ISO date, of which only the time of day counts. Null if there is no daily reminder. */
export const profileStoreChunk = createExtendedStoreChunk('profile')({
  owner: 'device',
  initialState: { dailyReminderTime: null as string | null },
  persist: ['dailyReminderTime'],
});
