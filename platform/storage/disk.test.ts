import { openDB } from 'idb';
import { expect, test, vi } from 'vitest';
import { reopenDiskIfFailed, transact } from './disk';

vi.mock('idb');

const writeFile = (path: string) =>
  transact('readwrite', (records) => records.put({ path, isFile: true, size: 1, mtime: 0 }, new ArrayBuffer(1)));
const hasFile = (path: string) => transact('readonly', async (records) => !!(await records.getBytes(path)));

function createStore() {
  const values = new Map<string, unknown>();
  return {
    get: async (key: string) => values.get(key),
    put: async (value: { path: string }, key = value.path) => void values.set(key, value),
  };
}

test('a file that is written while others are moved from memory to the disk isn’t lost', async () => {
  const stores = { entries: createStore(), contents: createStore() };
  let secondWrite: Promise<unknown> | undefined;
  function startTransaction() {
    secondWrite ??= writeFile('/second');
    return { objectStore: (name: keyof typeof stores) => stores[name], done: Promise.resolve() };
  }
  const closedDatabase = {
    transaction() {
      throw new DOMException('The connection is closing.', 'InvalidStateError');
    },
  };
  vi.mocked(openDB)
    .mockResolvedValueOnce(closedDatabase as never)
    .mockRejectedValue(new DOMException('Internal error.', 'UnknownError'));
  await writeFile('/first');
  expect(await reopenDiskIfFailed(), 'a disk that could be opened before counts as full').toBe('full');

  vi.mocked(openDB).mockResolvedValue({ transaction: startTransaction } as never);
  expect(await reopenDiskIfFailed()).toBeUndefined();
  await secondWrite;
  expect([await hasFile('/first'), await hasFile('/second')]).toEqual([true, true]);
});
