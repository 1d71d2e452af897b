import { coerceStoredValue } from '@platform';
import { asyncStorage } from '@/core';
import { createModuleState } from '@/store';
import type { CollectorRecord } from './context';

export interface PersistentStorage {
  get: () => Promise<string | null>;
  set: (text: string) => Promise<void>;
  clear: () => Promise<void>;
}

export const createPersistentStorage = (key: string): PersistentStorage => ({
  get: () => asyncStorage.getItem(key),
  set: (text) => asyncStorage.setItem(key, text),
  clear: () => asyncStorage.removeItem(key),
});

export interface LoggedRecord extends CollectorRecord {
  eventId: string;
}

interface StoredLog {
  pending: LoggedRecord[];
  /** Hashes of records that the service has got. */
  sent: string[];
}

const events = createModuleState('device', () => ({
  lastId: 0,
}));
/** No two records of the device have the same, whichever run they come from. */
const getEventId = () => `${Date.now()}.${++events.lastId}`;

const mostPending = 300;
const mostSent = 100;

/** A short text, the same for records that differ in nothing but their id. */
export function createHash(record: LoggedRecord) {
  let [a, b] = [0xdeadbeef, 0x41c6ce57];
  for (const character of JSON.stringify({ ...record, eventId: undefined })) {
    const code = character.codePointAt(0)!;
    a = Math.imul(a ^ code, 2654435761);
    b = Math.imul(b ^ code, 1597334677);
  }
  return `${(a >>> 0).toString(36)}.${(b >>> 0).toString(36)}`;
}

/** Records that wait to be sent. They outlive the run. */
export function LogStorage(storage: PersistentStorage) {
  let pending: LoggedRecord[] = [];
  let sent: string[] = [];

  async function load() {
    const empty: StoredLog = { pending: [], sent: [] };
    const stored = coerceStoredValue(empty, JSON.parse((await storage.get()) ?? '{}'), 'log');
    pending = [...stored.pending, ...pending];
    sent = [...stored.sent, ...sent];
  }
  const loaded = load().catch(() => {});

  /** Waits for the load, lest it wipes what the last run left. Without room for the new log the old one must go too. */
  async function persist() {
    await loaded;
    await storage.set(JSON.stringify({ pending, sent } satisfies StoredLog)).catch(() => storage.clear());
  }

  return {
    loaded,
    getPending: () => pending,
    wasSent: (record: LoggedRecord) => sent.includes(createHash(record)),
    add(record: CollectorRecord) {
      pending = [...pending, { ...record, eventId: getEventId() }].slice(-mostPending);
      void persist();
    },
    /** Takes a batch out of the log; those that went out won't do so again. */
    close(batch: LoggedRecord[], posted: LoggedRecord[]) {
      pending = pending.filter((record) => !batch.includes(record));
      sent = [...sent, ...posted.map(createHash)].slice(-mostSent);
      return persist();
    },
  };
}
