/**
 * Stores files in IndexedDB. If the browser has no room for a file, that file and all later ones stay in memory until
 * `reopenDiskIfFailed` can store them.
 */

import {
  type Disk,
  type Entry,
  isDiskError,
  type Mode,
  openIndexedDbDisk,
  type Records,
  type Work,
} from './indexedDbDisk';
import { isBlocked } from './webStorage';

/** Files that the browser can't store. They are lost when the app closes. */
const unsavedFiles = new Map<string, { entry: Entry; bytes?: ArrayBuffer }>();
/** Transactions in memory run one after the other. */
let lastMemoryTransaction: Promise<unknown> = Promise.resolve();

/** The disk in IndexedDB, if it could be opened at least once. */
let storedDisk: Disk | undefined;

/** Creates a disk that keeps new files in memory. It also has the files of `storedDisk`, while they can be read. */
function createMemoryDisk(lossReason: Disk['lossReason']): Disk {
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

/**
 * Opens the disk in IndexedDB, and moves the files from memory to it. Stays in memory outside a browser, or if the
 * browser's storage is full or blocked.
 */
async function openDisk(): Promise<Disk> {
  try {
    const disk = await openIndexedDbDisk();
    storedDisk = disk;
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
    return createMemoryDisk(isDiskError(error) && !isBlocked ? 'full' : 'blocked');
  }
}

let diskPromise: Promise<Disk> | undefined;

/**
 * Runs `work` in a transaction, isolated from other code and tabs. `work` may only await calls of `records`. If the disk
 * is full, new files stay in memory from now on.
 */
export async function transact<Result>(mode: Mode, work: Work<Result>): Promise<Result> {
  const currentPromise = (diskPromise ??= openDisk());
  const disk = await currentPromise;
  try {
    return await disk.transact(mode, work);
  } catch (error) {
    if (disk.lossReason || !isDiskError(error)) throw error;
    // If several transactions fail, only the first one replaces the disk.
    if (diskPromise === currentPromise) diskPromise = Promise.resolve(createMemoryDisk('full'));
    return transact(mode, work);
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
