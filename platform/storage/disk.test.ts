/*
 * Checks that files survive while the browser's database is full, closed or impossible to open.
 * The tests run the disk code on a fake `idb` and flip flags on a shared `browser` object to make
 * puts, transactions or openings fail. The disk code keeps its current disk and unsaved files in
 * module variables, so each test loads a fresh copy. The fake's stored data is created once per
 * load and therefore outlasts a reopening.
 */
import { expect, test, vi } from 'vitest';

vi.mock('idb');

const createError = (name: string) => new DOMException('', name);

/** Loads the disk in a simulated browser, whose database can be full or closed, or can't be opened. */
async function loadDisk() {
  const browser = { isFull: false, isClosed: false, canOpen: true, onTransaction: () => {} };
  function createStore() {
    const values = new Map<string, unknown>();
    return {
      get: async (key: string) => values.get(key),
      // The key defaults to the value's own path. A value without a path, such as an
      // `ArrayBuffer`, needs the second argument.
      async put(value: { path: string }, key = value.path) {
        if (browser.isFull) throw createError('QuotaExceededError');
        values.set(key, value);
      },
      delete: async (key: string) => void values.delete(key),
    };
  }
  const stores = { entries: createStore(), contents: createStore() };
  const database = {
    transaction() {
      if (browser.isClosed) throw createError('InvalidStateError');
      browser.onTransaction();
      return { objectStore: (name: keyof typeof stores) => stores[name], done: Promise.resolve() };
    },
  };

  vi.resetModules();
  vi.mocked((await import('idb')).openDB).mockImplementation(async () => {
    if (!browser.canOpen) throw createError('UnknownError');
    // Only opening the database again ends the closed state, so a successful transaction after
    // `isClosed` was set proves that the code has reopened it.
    browser.isClosed = false;
    return database as never;
  });
  const { transact, reopenDiskIfFailed } = await import('./disk');
  return {
    browser,
    reopenDiskIfFailed,
    writeFile: (path: string) =>
      transact('readwrite', (records) => records.put({ path, isFile: true, size: 1, mtime: 0 }, new ArrayBuffer(1))),
    removeFile: (path: string) => transact('readwrite', (records) => records.remove(path)),
    hasFile: (path: string) => transact('readonly', async (records) => !!(await records.getBytes(path))),
  };
}

test('a file that is written while others are moved from memory to the disk isn’t lost', async () => {
  const { browser, reopenDiskIfFailed, writeFile, hasFile } = await loadDisk();
  // This read opens the database once, so the failures that follow hit a disk that has already
  // worked.
  await hasFile('/first');
  Object.assign(browser, { isClosed: true, canOpen: false });
  await writeFile('/first');
  expect(await reopenDiskIfFailed(), 'a disk that could be opened before counts as full').toBe('full');

  let secondWrite: Promise<unknown> | undefined;
  // Starts the second write during the first transaction after the reopening, while `openDisk` is
  // still pending. That write must wait for the new disk instead of going to the old one in
  // memory. `??=` keeps the second write's own transaction from starting yet another write.
  Object.assign(browser, { canOpen: true, onTransaction: () => (secondWrite ??= writeFile('/second')) });
  expect(await reopenDiskIfFailed()).toBeUndefined();
  await secondWrite;
  expect([await hasFile('/first'), await hasFile('/second')]).toEqual([true, true]);
});

test('files on a full disk can still be read and removed after the browser has closed the database', async () => {
  const { browser, reopenDiskIfFailed, writeFile, removeFile, hasFile } = await loadDisk();
  await writeFile('/stored');
  browser.isFull = true;
  await writeFile('/new');
  browser.isClosed = true;
  expect([await hasFile('/stored'), await hasFile('/new')]).toEqual([true, true]);
  // The reads above have opened the database again, so it has to be closed once more to test the
  // removal.
  browser.isClosed = true;
  await removeFile('/stored');
  browser.isFull = false;
  expect(await reopenDiskIfFailed()).toBeUndefined();
  // The removed file must not come back from the database, although the disk in memory handled its
  // removal. The new file has moved from memory to the database.
  expect([await hasFile('/stored'), await hasFile('/new')]).toEqual([false, true]);
});

test('files can be read again as soon as the browser can open the database again', async () => {
  const { browser, reopenDiskIfFailed, writeFile, hasFile } = await loadDisk();
  await writeFile('/stored');
  Object.assign(browser, { isClosed: true, canOpen: false });
  // A database that can't be read makes the file look missing; the error doesn't reach the caller.
  expect(await hasFile('/stored')).toBe(false);
  browser.canOpen = true;
  // This works without `reopenDiskIfFailed`, because the disk in memory asks the stored disk again
  // at every read of a file it doesn't hold.
  expect(await hasFile('/stored')).toBe(true);

  browser.canOpen = false;
  // A failed reopening creates another disk in memory but keeps the reference to the stored disk,
  // so the next read can still find the file.
  expect(await reopenDiskIfFailed()).toBe('full');
  browser.canOpen = true;
  expect(await hasFile('/stored')).toBe(true);
});
