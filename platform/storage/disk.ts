import { type DBSchema, type IDBPDatabase, openDB } from 'idb';
import { NotStoredError } from './notStoredError';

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
  /** Why files will be lost when the app closes. Undefined if they won't. */
  lossReason?: NotStoredError['reason'];
  transact<Result>(mode: Mode, work: Work<Result>): Promise<Result>;
}

interface Schema extends DBSchema {
  entries: { key: string; value: Entry };
  /** Not stored as blobs: WebKit rejects them in private windows, and loses a blob that is replaced while it's read. */
  contents: { key: string; value: ArrayBuffer };
}

/** Whether an error means that the disk is full. In Chromium, sometimes only the message says so. */
const isFullDiskError = (cause: unknown) =>
  cause instanceof Error &&
  (cause.name === 'QuotaExceededError' || /NO_SPACE|Failed to write blobs/.test(cause.message));

/**
 * Whether an error can mean that the browser has closed the database, possibly during a transaction. Chromium also does
 * that when the disk is full.
 */
const isClosedError = (cause: unknown) =>
  cause instanceof NotStoredError ||
  (cause instanceof Error && ['InvalidStateError', 'AbortError', 'UnknownError'].includes(cause.name));

/** Opens the database. If the disk is full, throws a `NotStoredError`. */
async function openDatabase() {
  const open = () =>
    openDB<Schema>('files', 1, {
      upgrade(newDatabase) {
        newDatabase.createObjectStore('entries', { keyPath: 'path' });
        newDatabase.createObjectStore('contents');
      },
    });
  try {
    // Try again after a pause, because a phone may just be waking up.
    return await open().catch(() => new Promise((resolve) => setTimeout(resolve, 100)).then(open));
  } catch (error) {
    throw isFullDiskError(error) ? new NotStoredError('full', error) : error;
  }
}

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
  try {
    // A full disk may only cause an error at the end of the transaction.
    const [result] = await Promise.all([pendingResult, transaction.done]);
    return result;
  } catch (error) {
    throw [error, transaction.error].some(isFullDiskError) ? new NotStoredError('full', error) : error;
  }
}

function createMemoryDisk(): Disk {
  const storedEntries = new Map<string, { entry: Entry; bytes?: ArrayBuffer }>();
  const records: Records = {
    getEntry: async (path) => storedEntries.get(path)?.entry,
    getDescendants: async (folder) =>
      [...storedEntries.values()].map(({ entry }) => entry).filter(({ path }) => path.startsWith(`${folder}/`)),
    getBytes: async (path) => storedEntries.get(path)?.bytes,
    put: async (entry, bytes = storedEntries.get(entry.path)?.bytes) => storedEntries.set(entry.path, { entry, bytes }),
    remove: async (path) => storedEntries.delete(path),
  };
  let lastTransaction: Promise<unknown> = Promise.resolve();
  return {
    transact(_mode, work) {
      const pendingResult = lastTransaction.then(() => work(records));
      lastTransaction = pendingResult.catch(() => {});
      return pendingResult;
    },
  };
}

/**
 * Opens the disk in IndexedDB, and moves the files from memory to it. Stays in memory outside a browser, or if the
 * browser's storage is full or blocked.
 */
async function openDisk(memoryDisk = createMemoryDisk()): Promise<Disk> {
  try {
    const database = await openDatabase();
    const disk: Disk = { transact: (mode, work) => runTransaction(database, mode, work) };
    const files = await memoryDisk.transact('readonly', async (records) =>
      Promise.all(
        (await records.getDescendants('')).map(async (entry) => ({ entry, bytes: await records.getBytes(entry.path) })),
      ),
    );
    if (files.length)
      await disk.transact('readwrite', (records) =>
        Promise.all(files.map(({ entry, bytes }) => records.put(entry, bytes))),
      );
    return disk;
  } catch (error) {
    // While the disk is full, opening it can also fail with other errors.
    const { lossReason = 'blocked' } = memoryDisk;
    return { ...memoryDisk, lossReason: error instanceof NotStoredError ? error.reason : lossReason };
  }
}

let diskPromise: Promise<Disk> | undefined;

/**
 * Opens the database again after the browser has closed it. If that fails although the disk isn't known to be full,
 * returns `disk`, so that the next attempt tries again. The last attempt returns a disk in memory.
 */
async function reopenDisk(disk: Disk, isLastAttempt: boolean): Promise<Disk> {
  const newDisk = await openDisk();
  if (newDisk.lossReason !== 'blocked') return newDisk;
  // The browser has stored files before, so it doesn't block them. While Chromium frees space, it reports other errors.
  return isLastAttempt ? { ...newDisk, lossReason: 'full' } : disk;
}

/**
 * Runs `work` in a transaction, isolated from other code and tabs. `work` may only await calls of `records`. It runs
 * again if the browser closes the database meanwhile, as phones do while the page is in the background. While the disk
 * fills up, Chromium can even close it twice in a row.
 */
export async function transact<Result>(mode: Mode, work: Work<Result>, retries = 2): Promise<Result> {
  const currentPromise = (diskPromise ??= openDisk());
  const disk = await currentPromise;
  try {
    return await disk.transact(mode, work);
  } catch (error) {
    if (!isClosedError(error) || !retries) throw error;
    // If several transactions fail, only the first one replaces the disk.
    if (diskPromise === currentPromise) diskPromise = reopenDisk(disk, retries === 1);
    return transact(mode, work, retries - 1);
  }
}

/**
 * Returns why files will be lost when the app closes, or undefined if they won't. First tries again to open a disk that
 * was full or blocked.
 */
export async function reopenDiskIfFailed(): Promise<Disk['lossReason']> {
  const currentPromise = (diskPromise ??= openDisk());
  const currentDisk = await currentPromise;
  // Replace the disk before the files are moved, so that new transactions wait for the result.
  if (currentDisk.lossReason && diskPromise === currentPromise) diskPromise = openDisk(currentDisk);
  return (await diskPromise).lossReason;
}
