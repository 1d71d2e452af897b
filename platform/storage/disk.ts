/** Stores files in IndexedDB. Files for which the browser has no room stay in memory until it has. */

import { type DBSchema, openDB } from 'idb';
import type { NotStoredError } from './notStoredError';
import { isBlocked } from './webStorage';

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

type Mode = 'readonly' | 'readwrite';
type Work<Result> = (records: Records) => Promise<Result>;

interface Disk {
  /** Why new files will be lost when the app closes. Undefined if they won't. */
  lossReason?: NotStoredError['reason'];
  transact<Result>(mode: Mode, work: Work<Result>): Promise<Result>;
}

interface Schema extends DBSchema {
  entries: { key: string; value: Entry };
  /** Not stored as blobs: WebKit rejects them in private windows, and loses a blob that is replaced while it's read. */
  contents: { key: string; value: ArrayBuffer };
}

/** Opens the disk in IndexedDB. */
async function openDatabase(): Promise<Disk> {
  const open = () =>
    openDB<Schema>('files', 1, {
      upgrade(newDatabase) {
        newDatabase.createObjectStore('entries', { keyPath: 'path' });
        newDatabase.createObjectStore('contents');
      },
    });
  // Try again after a pause, because a phone may just be waking up.
  const database = await open().catch(() => new Promise((resolve) => setTimeout(resolve, 100)).then(open));
  return {
    async transact(mode, work) {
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
    },
  };
}

/** Files that the browser can't store. They are lost when the app closes. */
const unsavedFiles = new Map<string, { entry: Entry; bytes?: ArrayBuffer }>();
let lastMemoryTransaction: Promise<unknown> = Promise.resolve();

/** Creates a disk that keeps new files in memory. It also has the files of `storedDisk`, as long as they can be read. */
function createMemoryDisk(lossReason: Disk['lossReason'], storedDisk?: Disk): Disk {
  const tryStoredDisk = async <Result>(mode: Mode, work: Work<Result>) =>
    storedDisk?.transact(mode, work).catch(() => undefined);
  const records: Records = {
    getEntry: async (path) =>
      unsavedFiles.get(path)?.entry ?? tryStoredDisk('readonly', (stored) => stored.getEntry(path)),
    async getDescendants(folder) {
      const storedEntries = (await tryStoredDisk('readonly', (stored) => stored.getDescendants(folder))) ?? [];
      const unsavedEntries = Array.from(unsavedFiles.values(), ({ entry }) => entry);
      return [
        ...storedEntries.filter(({ path }) => !unsavedFiles.has(path)),
        ...unsavedEntries.filter(({ path }) => path.startsWith(`${folder}/`)),
      ];
    },
    getBytes: async (path) =>
      unsavedFiles.get(path)?.bytes ?? tryStoredDisk('readonly', (stored) => stored.getBytes(path)),
    put: async (entry, bytes = unsavedFiles.get(entry.path)?.bytes) => unsavedFiles.set(entry.path, { entry, bytes }),
    async remove(path) {
      unsavedFiles.delete(path);
      await tryStoredDisk('readwrite', (stored) => stored.remove(path));
    },
  };
  return {
    lossReason,
    transact(_mode, work) {
      const pendingResult = lastMemoryTransaction.then(() => work(records));
      lastMemoryTransaction = pendingResult.catch(() => {});
      return pendingResult;
    },
  };
}

const diskErrors = ['AbortError', 'DataError', 'InvalidStateError', 'QuotaExceededError', 'UnknownError'];
/** Whether an error of IndexedDB can mean that the disk is full, or that the browser has closed the database. */
const isDiskError = (error: unknown) => error instanceof Error && diskErrors.includes(error.name);

/**
 * Opens the disk in IndexedDB, and moves the files from memory to it. Stays in memory outside a browser, or if the
 * browser's storage is full or blocked.
 */
async function openDisk(): Promise<Disk> {
  let disk: Disk | undefined;
  try {
    disk = await openDatabase();
    await lastMemoryTransaction;
    // Begin with the smallest file, because there may not be room for all of them.
    const files = [...unsavedFiles.values()].sort((a, b) => a.entry.size - b.entry.size);
    for (const { entry, bytes } of files) {
      await disk.transact('readwrite', (records) => records.put(entry, bytes));
      unsavedFiles.delete(entry.path);
    }
    return disk;
  } catch (error) {
    // Chromium reports the same error for a full disk as for a blocked one. If it's blocked, so is `localStorage`.
    return createMemoryDisk(isDiskError(error) && !isBlocked ? 'full' : 'blocked', disk);
  }
}

let diskPromise: Promise<Disk> | undefined;

/**
 * Runs `work` in a transaction, isolated from other code and tabs. `work` may only await calls of `records`. If the
 * transaction fails, opens the disk again and repeats it: phones close the database while the page is in the background.
 * If it fails again, the disk is full, and new files stay in memory.
 */
export async function transact<Result>(mode: Mode, work: Work<Result>, isRetry = false): Promise<Result> {
  const currentPromise = (diskPromise ??= openDisk());
  const disk = await currentPromise;
  try {
    return await disk.transact(mode, work);
  } catch (error) {
    if (disk.lossReason || !isDiskError(error)) throw error;
    // If several transactions fail, only the first one replaces the disk.
    if (diskPromise === currentPromise)
      diskPromise = isRetry ? Promise.resolve(createMemoryDisk('full', disk)) : openDisk();
    return transact(mode, work, true);
  }
}

/**
 * Returns why the file at `path` or, without a path, new files will be lost when the app closes. Returns undefined if
 * they won't. First tries again to open a disk that was full or blocked.
 */
export async function reopenDiskIfFailed(path?: string): Promise<Disk['lossReason']> {
  const currentPromise = (diskPromise ??= openDisk());
  const currentDisk = await currentPromise;
  // Replace the disk before the files are moved, so that new transactions wait for the result.
  if (currentDisk.lossReason && diskPromise === currentPromise) diskPromise = openDisk();
  const disk = await diskPromise;
  if (!disk.lossReason || !path || unsavedFiles.has(path)) return disk.lossReason;
  // A disk without room for a large file can still have stored this one.
  const isStored = !!(await disk.transact('readonly', (records) => records.getEntry(path)));
  return isStored ? undefined : disk.lossReason;
}
