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
  /** Without bytes a file keeps its own. */
  put(entry: Entry, bytes?: ArrayBuffer): Promise<unknown>;
  remove(path: string): Promise<unknown>;
}

export interface Disk {
  /** Why the files will be gone after a reload, if so. */
  loss?: NotKeptError['reason'];
  /** Nobody else, in any tab, comes between the steps of the work. It may wait for nothing but the records. */
  transact<Result>(mode: 'readonly' | 'readwrite', work: (records: Records) => Promise<Result>): Promise<Result>;
}

interface Schema extends DBSchema {
  entries: { key: string; value: Entry };
  /** Not as blobs: WebKit refuses those in private windows, and loses one that is replaced while it is read. */
  contents: { key: string; value: ArrayBuffer };
}

/** Where no byte is left, Chromium says so in the message alone. */
const isFull = (cause: unknown) =>
  cause instanceof Error && (cause.name === 'QuotaExceededError' || cause.message.includes('NO_SPACE'));

function browserDisk(database: IDBPDatabase<Schema>): Disk {
  return {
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
        throw [error, transaction.error].some(isFull) ? new NotKeptError('full', error) : error;
      }
    },
  };
}

function memoryDisk(loss: Disk['loss']): Disk {
  const kept = new Map<string, { entry: Entry; bytes?: ArrayBuffer }>();
  const records: Records = {
    entry: async (path) => kept.get(path)?.entry,
    inside: async (folder) =>
      [...kept.values()].map(({ entry }) => entry).filter(({ path }) => path.startsWith(`${folder}/`)),
    bytes: async (path) => kept.get(path)?.bytes,
    put: async (entry, bytes = kept.get(entry.path)?.bytes) => kept.set(entry.path, { entry, bytes }),
    remove: async (path) => kept.delete(path),
  };
  let last: Promise<unknown> = Promise.resolve();
  return {
    loss,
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
  } catch (error) {
    return memoryDisk(isFull(error) ? 'full' : 'blocked');
  }
}

/** IndexedDB, which every browser has; memory outside a browser, and in one that is full or told to keep nothing. */
export const getDisk = () => (opened ??= open());

/** For what is to stay: a browser that was full may have room again. Then what has come into memory meanwhile moves there. */
export async function reopenDiskIfFull(): Promise<Disk> {
  const memory = await getDisk();
  if (memory.loss !== 'full') return memory;
  const disk = await open();
  if (disk.loss) return disk;
  const files = await memory.transact('readonly', async (records) =>
    Promise.all((await records.inside('')).map(async (entry) => ({ entry, bytes: await records.bytes(entry.path) }))),
  );
  await disk.transact('readwrite', (records) =>
    Promise.all(files.map(({ entry, bytes }) => records.put(entry, bytes))),
  );
  opened = Promise.resolve(disk);
  return disk;
}
