/*
 * Defines the "locale" chunk of the store, whose `locale` starts as null.
 */
import { createExtendedStoreChunk } from '@/store';

export const localeStoreChunk = createExtendedStoreChunk('locale')({
  owner: 'device',
  persist: [],
  initialState: { locale: null as string | null },
});
