import { createExtendedStoreChunk, type RootState, store } from '@/store';

/** A change that the service hasn't answered for good. */
export interface OpenChange {
  /** The key under which it is sent. */
  id: string;
  subject: string;
  /** All that is sent but the token. */
  content: string;
  /** Of a text that waits for its writer as long as it's lost. The same words in another draft are written anew. */
  draftId?: string;
}

/**
 * What is known of the service: its clock, as device clocks may be hours off and it wants a key of its own hour, and the
 * changes that it hasn't answered. Those with a password in them are kept in memory alone.
 */
export const apiStoreChunk = createExtendedStoreChunk('api')({
  owner: { timestamp: 'device', timestampOffset: 'device', openChanges: 'person', secretChanges: 'person' },
  persist: ['openChanges'],
  initialState: {
    /** What the service's clock showed when it was last asked; until then the device's time. */
    timestamp: Date.now(),
    /** How far the device's clock is ahead, in ms. */
    timestampOffset: 0,
    openChanges: [] as OpenChange[],
    secretChanges: [] as OpenChange[],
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
