import { type DBSchema, type IDBPDatabase, openDB } from 'idb';
import { NotKeptError } from './notKept';

/** Metadata of a file or folder. */
export interface Entry {
  path: string;
  isFile: boolean;
  size: number;
  /** Time of the last write in ms. */
  mtime: number;
}

/** Access to the files and folders within a transaction, by their full paths. */
export interface Records {
  entry(path: string): Promise<Entry | undefined>;
  /** Returns everything in a folder and its subfolders. */
  inside(folder: string): Promise<Entry[]>;
  bytes(path: string): Promise<ArrayBuffer | undefined>;
  /** Writes a file or folder. Without `bytes`, a file keeps its content. */
  put(entry: Entry, bytes?: ArrayBuffer): Promise<unknown>;
  remove(path: string): Promise<unknown>;
}

export interface Disk {
  /** Why files will be lost when the app closes. Undefined if they won't. */
  loss?: NotKeptError['reason'];
  /** Runs `work` in a transaction, isolated from other code and tabs. `work` may only await calls of `records`. */
  transact<Result>(mode: 'readonly' | 'readwrite', work: (records: Records) => Promise<Result>): Promise<Result>;
}

interface Schema extends DBSchema {
  entries: { key: string; value: Entry };
  /** Not stored as blobs: WebKit rejects them in private windows, and loses a blob that is replaced while it's read. */
  contents: { key: string; value: ArrayBuffer };
}

/** Whether an error means that the disk is full. In Chromium, sometimes only the message says so. */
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
        // A full disk may only cause an error at the end of the transaction.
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
      // Phones may close the connection while the page is in the background. The next access then opens a new one.
      terminated: () => (opened = undefined),
    });
    return browserDisk(database);
  } catch (error) {
    return memoryDisk(isFull(error) ? 'full' : 'blocked');
  }
}

/** Opens the disk in IndexedDB. Uses memory outside a browser, or if the browser's storage is full or blocked. */
export const getDisk = () => (opened ??= open());

/** Tries again to open a disk that was full. If there is space now, moves the files from memory to it. */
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
