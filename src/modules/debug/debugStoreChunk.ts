import type { RequestRecord } from '@/api';
import { createExtendedStoreChunk } from '@/store';
import { getTime } from './getTime';

export interface DebugEventEntry {
  data: Record<string, unknown>;
  title: string;
  time: string;
}

export interface DebugRequestEntry extends RequestRecord {
  time: string;
}

export interface DebugDetailRow {
  key: string;
  /** JSON text, none for a field without a value. */
  value?: string;
}

/** Entries that each log keeps. */
const mostEntries = 300;
const addFirst = <Entry>(entry: Entry, entries: Entry[]) => [entry, ...entries.slice(0, mostEntries - 1)];

/** Characters of all replies together: what the app itself must keep needs room on the device too. */
const mostReplyText = 1_000_000;

/** The newest entry stays whatever its length. */
function dropOldReplies(entries: DebugRequestEntry[]) {
  let length = 0;
  return entries.filter(({ response = '' }, index) => (length += response.length) <= mostReplyText || index === 0);
}

const toRows = (fields: object): DebugDetailRow[] =>
  Object.entries(fields)
    .map(([key, value]) => ({ key, value: JSON.stringify(value) }))
    .toSorted((a, b) => (a.key < b.key ? -1 : 1));

/** What the app has reported and asked for while debugging is on, newest first. */
export const debugStoreChunk = createExtendedStoreChunk('debug')({
  owner: { analytics: 'user', api: 'user', isEnabled: 'device', event: 'screen', request: 'screen' },
  initialState: {
    analytics: [] as DebugEventEntry[],
    api: [] as DebugRequestEntry[],
    isEnabled: false,
    /** The event and the request that are looked at in detail. */
    event: null as DebugDetailRow[] | null,
    request: null as DebugDetailRow[] | null,
  },
  persist: ['analytics', 'api', 'isEnabled'],
  actions: {
    addAnalytics: ({ data, title }: Omit<DebugEventEntry, 'time'>, { analytics }) => ({
      analytics: addFirst({ data, title, time: getTime() }, analytics),
    }),
    addApi: (record: RequestRecord, { api }) => ({
      api: dropOldReplies(addFirst({ ...record, time: getTime() }, api)),
    }),
    reset: () => ({ analytics: [], api: [] }),
    setEvent: (entry: DebugEventEntry | null) => ({ event: entry && toRows(entry.data) }),
    setRequest: (entry: DebugRequestEntry | null) => ({ request: entry && toRows(entry) }),
  },
});
