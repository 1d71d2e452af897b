import type { RequestRecord } from '@/api';
import { formatDate } from '@/locale';
import { createExtendedStoreChunk } from '@/store';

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
  /** As JSON. Missing if the field is undefined. */
  value?: string;
}

const getTime = () => formatDate(new Date(), 'HH:mm:ss.SSS');

/** Maximum number of events, and of requests, in the log. */
const maxEntries = 300;
const prependEntry = <Entry>(entry: Entry, entries: Entry[]) => [entry, ...entries.slice(0, maxEntries - 1)];

/** Maximum length of all logged replies together, in characters. Longer logs could fill the app's storage. */
const maxTotalLength = 1_000_000;

/** Removes the oldest requests if all replies together are too long. Always keeps the newest request. */
function removeOldRequests(entries: DebugRequestEntry[]) {
  let totalLength = 0;
  return entries.filter(
    ({ response = '' }, index) => (totalLength += response.length) <= maxTotalLength || index === 0,
  );
}

const toRows = (fields: object): DebugDetailRow[] =>
  Object.entries(fields)
    .map(([key, value]) => ({ key, value: JSON.stringify(value) }))
    .toSorted((a, b) => (a.key < b.key ? -1 : 1));

/** Events and requests that the app has sent while the log was on, newest first. */
export const debugStoreChunk = createExtendedStoreChunk('debug')({
  owner: { analytics: 'user', api: 'user', isEnabled: 'device', event: 'screen', request: 'screen' },
  initialState: {
    analytics: [] as DebugEventEntry[],
    api: [] as DebugRequestEntry[],
    isEnabled: false,
    /** Fields of the event and the request whose details are open. */
    event: null as DebugDetailRow[] | null,
    request: null as DebugDetailRow[] | null,
  },
  persist: ['analytics', 'api', 'isEnabled'],
  actions: {
    addAnalytics: ({ data, title }: Omit<DebugEventEntry, 'time'>, { analytics }) => ({
      analytics: prependEntry({ data, title, time: getTime() }, analytics),
    }),
    addApi: (record: RequestRecord, { api }) => ({
      api: removeOldRequests(prependEntry({ ...record, time: getTime() }, api)),
    }),
    reset: () => ({ analytics: [], api: [] }),
    setEvent: (entry: DebugEventEntry | null) => ({ event: entry && toRows(entry.data) }),
    setRequest: (entry: DebugRequestEntry | null) => ({ request: entry && toRows(entry) }),
  },
});
