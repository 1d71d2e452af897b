import { createExtendedStoreChunk, useInjectStoreChunk } from '@/store';

export const localeStoreChunk = createExtendedStoreChunk('locale')({ initialState: { locale: null as string | null } });

export const useLoadLocaleStoreChunk = () => useInjectStoreChunk(localeStoreChunk, 'modules');
