import { type DBSchema, type IDBPDatabase, openDB } from 'idb';
import { NotKeptError } from './notKept';

/** What is known of a file or folder without reading it. */
export interface Entry {
  path: string;
  isFile: boolean;
  size: number;
  /** When it was last written, in ms. */
  mtime: number;
}

/** Files and folders by their whole paths. */
export interface Records {
  entry(path: string): Promise<Entry | undefined>;
  /** All that is in a folder, however deep. */
  inside(folder: string): Promise<Entry[]>;
  bytes(path: string): Promise<ArrayBuffer | undefined>;
  put(entry: Entry, bytes?: ArrayBuffer): Promise<unknown>;
  remove(path: string): Promise<unknown>;
}

export interface Disk {
  /** Whether the files are still there after a reload. */
  isLasting: boolean;
  /** Nobody else, in any tab, comes between the steps of the work. It may wait for nothing but the records. */
  transact<Result>(mode: 'readonly' | 'readwrite', work: (records: Records) => Promise<Result>): Promise<Result>;
}

interface Schema extends DBSchema {
  entries: { key: string; value: Entry };
  /** Not as blobs: WebKit refuses those in private windows, and loses one that is replaced while it is read. */
  contents: { key: string; value: ArrayBuffer };
}

function browserDisk(database: IDBPDatabase<Schema>): Disk {
  return {
    isLasting: true,
    async transact(mode, work) {
      const transaction = database.transaction(['entries', 'contents'], mode as 'readwrite');
      const [entries, contents] = [transaction.objectStore('entries'), transaction.objectStore('contents')];
      const working = work({
        entry: (path) => entries.get(path),
        inside: (folder) => entries.getAll(IDBKeyRange.bound(`${folder}/`, `${folder}/\uffff`)),
        bytes: (path) => contents.get(path),
        put: (entry, bytes) => Promise.all([entries.put(entry), bytes && contents.put(bytes, entry.path)]),
        remove: (path) => Promise.all([entries.delete(path), contents.delete(path)]),
      });
      try {
        // A full disk shows only at the very end.
        const [result] = await Promise.all([working, transaction.done]);
        return result;
      } catch (error) {
        const isFull = [error, transaction.error].some((cause) => (cause as Error)?.name === 'QuotaExceededError');
        throw isFull ? new NotKeptError('full', error) : error;
      }
    },
  };
}

function memoryDisk(): Disk {
  const kept = new Map<string, { entry: Entry; bytes?: ArrayBuffer }>();
  const records: Records = {
    entry: async (path) => kept.get(path)?.entry,
    inside: async (folder) =>
      [...kept.values()].map(({ entry }) => entry).filter(({ path }) => path.startsWith(`${folder}/`)),
    bytes: async (path) => kept.get(path)?.bytes,
    put: async (entry, bytes) => kept.set(entry.path, { entry, bytes }),
    remove: async (path) => kept.delete(path),
  };
  let last: Promise<unknown> = Promise.resolve();
  return {
    isLasting: false,
    transact(_mode, work) {
      const working = last.then(() => work(records));
      last = working.catch(() => {});
      return working;
    },
  };
}

let opened: Promise<Disk> | undefined;

async function open(): Promise<Disk> {
  try {
    const database = await openDB<Schema>('files', 1, {
      upgrade(empty) {
        empty.createObjectStore('entries', { keyPath: 'path' });
        empty.createObjectStore('contents');
      },
      // Phones take the connection from a page that lies in the background.
      terminated: () => (opened = undefined),
    });
    return browserDisk(database);
  } catch {
    return memoryDisk();
  }
}

/** IndexedDB, which every browser has; memory outside a browser, and in one that is told to keep nothing. */
export const getDisk = () => (opened ??= open());
