import { repairStoredValue } from '@platform';
import { asyncStorage } from '@/core';
import { createStateOutsideStore } from '@/store';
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
  /** Hashes of records that the service has received. */
  sent: string[];
}

const state = createStateOutsideStore('device', () => ({
  lastId: 0,
}));
/** Creates an id for a record. It's unique on the device, even after a restart. */
const getEventId = () => `${Date.now()}.${++state.lastId}`;

const maxPending = 300;
const maxSent = 100;

/** Returns a short hash of a record. It ignores the id, so that equal events have the same hash. */
export function createHash(record: LoggedRecord) {
  let [a, b] = [0xdeadbeef, 0x41c6ce57];
  for (const character of JSON.stringify({ ...record, eventId: undefined })) {
    const code = character.codePointAt(0)!;
    a = Math.imul(a ^ code, 2654435761);
    b = Math.imul(b ^ code, 1597334677);
  }
  return `${(a >>> 0).toString(36)}.${(b >>> 0).toString(36)}`;
}

/** Stores records that are waiting to be sent, so that they survive a restart. */
export function LogStorage(storage: PersistentStorage) {
  let pendingRecords: LoggedRecord[] = [];
  let sentHashes: string[] = [];

  async function loadLog() {
    const emptyLog: StoredLog = { pending: [], sent: [] };
    const storedLog = repairStoredValue(emptyLog, JSON.parse((await storage.get()) ?? '{}'), 'log');
    pendingRecords = [...storedLog.pending, ...pendingRecords];
    sentHashes = [...storedLog.sent, ...sentHashes];
  }
  const loaded = loadLog().catch(() => {});

  /**
   * Waits until the stored log has been read, and then overwrites it. If there's no room, deletes the stored log. It
   * can contain records that were sent in the meantime, and a restart would send them again.
   */
  async function persistLog() {
    await loaded;
    await storage
      .set(JSON.stringify({ pending: pendingRecords, sent: sentHashes } satisfies StoredLog))
      .catch(() => storage.clear());
  }

  return {
    loaded,
    getPending: () => pendingRecords,
    wasSent: (record: LoggedRecord) => sentHashes.includes(createHash(record)),
    add(record: CollectorRecord) {
      pendingRecords = [...pendingRecords, { ...record, eventId: getEventId() }].slice(-maxPending);
      void persistLog();
    },
    /** Removes a batch from the log, and remembers which of its records were sent, so that they aren't sent again. */
    removeBatch(batch: LoggedRecord[], sentRecords: LoggedRecord[]) {
      pendingRecords = pendingRecords.filter((record) => !batch.includes(record));
      sentHashes = [...sentHashes, ...sentRecords.map(createHash)].slice(-maxSent);
      return persistLog();
    },
  };
}
