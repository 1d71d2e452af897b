import { type DBSchema, type IDBPDatabase, openDB } from 'idb';
import type { NotStoredError } from './notStoredError';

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
  getEntry(path: string): Promise<Entry | undefined>;
  /** Returns everything in a folder and its subfolders. */
  getDescendants(folder: string): Promise<Entry[]>;
  getBytes(path: string): Promise<ArrayBuffer | undefined>;
  /** Writes a file or folder. Without `bytes`, a file keeps its content. */
  put(entry: Entry, bytes?: ArrayBuffer): Promise<unknown>;
  remove(path: string): Promise<unknown>;
}

export type Mode = 'readonly' | 'readwrite';
export type Work<Result> = (records: Records) => Promise<Result>;

export interface Disk {
  /** Why new files will be lost when the app closes. Undefined if they won't. */
  lossReason?: NotStoredError['reason'];
  transact<Result>(mode: Mode, work: Work<Result>): Promise<Result>;
}

interface Schema extends DBSchema {
  entries: { key: string; value: Entry };
  /** Not stored as blobs: WebKit rejects them in private windows, and loses a blob that is replaced while it's read. */
  contents: { key: string; value: ArrayBuffer };
}

const openDatabase = () =>
  openDB<Schema>('files', 1, {
    upgrade(newDatabase) {
      newDatabase.createObjectStore('entries', { keyPath: 'path' });
      newDatabase.createObjectStore('contents');
    },
  });

/** Tries again after a pause, because a phone may just be waking up. */
const openDatabaseWithRetry = () =>
  openDatabase().catch(() => new Promise((resolve) => setTimeout(resolve, 100)).then(openDatabase));

async function runTransaction<Result>(database: IDBPDatabase<Schema>, mode: Mode, work: Work<Result>): Promise<Result> {
  const transaction = database.transaction(['entries', 'contents'], mode as 'readwrite');
  const [entries, contents] = [transaction.objectStore('entries'), transaction.objectStore('contents')];
  const pendingResult = work({
    getEntry: (path) => entries.get(path),
    getDescendants: (folder) => entries.getAll(IDBKeyRange.bound(`${folder}/`, `${folder}/\uffff`)),
    getBytes: (path) => contents.get(path),
    put: (entry, bytes) => Promise.all([entries.put(entry), bytes && contents.put(bytes, entry.path)]),
    remove: (path) => Promise.all([entries.delete(path), contents.delete(path)]),
  });
  // A full disk may only cause an error at the end of the transaction.
  const [result] = await Promise.all([pendingResult, transaction.done]);
  return result;
}

const diskErrors = ['AbortError', 'DataError', 'InvalidStateError', 'QuotaExceededError', 'UnknownError'];
/** Whether an error of IndexedDB can mean that the disk is full, or that the browser has closed the database. */
export const isDiskError = (error: unknown) => error instanceof Error && diskErrors.includes(error.name);

/**
 * Opens the disk in IndexedDB. If a transaction fails, it opens the database again and repeats the transaction once,
 * because phones close the database while the page is in the background.
 */
export async function openIndexedDbDisk(): Promise<Disk> {
  let databasePromise = openDatabaseWithRetry();
  await databasePromise;

  return {
    async transact(mode, work) {
      const currentPromise = databasePromise;
      let database: IDBPDatabase<Schema> | undefined;
      try {
        database = await currentPromise;
        return await runTransaction(database, mode, work);
      } catch (error) {
        if (database && !isDiskError(error)) throw error;
        // If several transactions fail, only the first one opens the database again. If that has already failed before,
        // don't pause, because this would slow down each read while the disk is full.
        if (databasePromise === currentPromise) databasePromise = database ? openDatabaseWithRetry() : openDatabase();
        return runTransaction(await databasePromise, mode, work);
      }
    },
  };
}
