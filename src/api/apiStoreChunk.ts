import { createExtendedStoreChunk, type RootState, store } from '@/store';

/** The service's clock: it wants a key of its own hour, and device clocks may be hours off. */
export const apiStoreChunk = createExtendedStoreChunk('api')({
  owner: 'device',
  // Clears what earlier versions kept here: changes without an answer, with all their words.
  persist: undefined,
  initialState: {
    /** What the service's clock showed when it was last asked; until then the device's time. */
    timestamp: Date.now(),
    /** How far the device's clock is ahead, in ms. */
    timestampOffset: 0,
  },
  actions: {
    setServerTimestamp: (timestamp: number) => ({ timestamp, timestampOffset: Date.now() - timestamp }),
    setPartialFieldsCustom: (fields: Partial<{ timestamp: number; timestampOffset: number }>) => fields,
  },
});

export const getServerTimestamp = (state: RootState) => Date.now() - apiStoreChunk.props.getTimestampOffset(state);

/** What "/common/hello" answers. */
export interface ServerValues {
  /** In seconds. */
  timestamp?: number;
  consentScreenType?: string | null;
  serviceSettings?: { externalServices?: { mobile?: Record<string, boolean> } };
}

export function keepServerTime({ timestamp }: ServerValues) {
  if (timestamp) store.dispatch(apiStoreChunk.actions.setServerTimestamp(timestamp * 1000));
}
