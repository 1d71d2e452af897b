/*
 * Checks how stored values survive reloads, damaged text, a full disk and a blocked browser
 * storage. The modules under test run against a stub of `localStorage` that is installed once and
 * keeps its texts in `items`. `load` imports fresh modules while `items` stays, which acts like a
 * reload of the page. Each test starts with an empty map that accepts writes.
 */
import { beforeEach, expect, test, vi } from 'vitest';

/** The content of a simulated `localStorage`, which rejects writes while `isFull` is true. */
const items = new Map<string, string>();
let isFull = false;

vi.stubGlobal('localStorage', {
  getItem: (key: string) => items.get(key) ?? null,
  setItem(key: string, text: string) {
    // Throws before the map changes, so the previous text stays, as the reload in the test of a
    // full storage expects.
    if (isFull) throw new DOMException('No room', 'QuotaExceededError');
    items.set(key, text);
  },
  removeItem: (key: string) => items.delete(key),
  key: (index: number) => [...items.keys()][index] ?? null,
  // A getter, because a plain property would stay at the size the map had when the stub was
  // created.
  get length() {
    return items.size;
  },
});

async function load() {
  vi.resetModules();
  // Both modules are imported after the same reset, so they share the modules that both of them
  // import.
  return { ...(await import('./storage')), ...(await import('./asyncStorage')) };
}

beforeEach(() => {
  items.clear();
  isFull = false;
});

test('reading a value returns a new object, and clearing a storage doesn’t affect others', async () => {
  const { createStorage, getOrCreateDeviceValue } = await load();
  const [storage, otherStorage] = [createStorage('7-persist'), createStorage('8-persist')];
  getOrCreateDeviceValue('uniqueId', () => 'abc');
  storage.set('auth', { user: { id: 7 } });
  // Null counts as a stored value: it reads back as null, whereas a cleared key reads as
  // undefined.
  otherStorage.set('auth', null);

  expect(storage.get('auth')).toEqual({ user: { id: 7 } });
  expect(storage.get('auth')).not.toBe(storage.get('auth'));
  expect(otherStorage.get('auth')).toBeNull();

  storage.clear();
  expect(storage.get('auth')).toBeUndefined();
  expect(otherStorage.get('auth')).toBeNull();
  expect(getOrCreateDeviceValue('uniqueId', () => 'new')).toBe('abc');
});

test('a stored value that isn’t valid JSON is deleted and reads as undefined', async () => {
  const storage = (await load()).createStorage('ab');
  // Bypasses the storage, so this key must match the one it builds from its name "ab".
  items.set('kv/ab/unifiedId', '{"half":');
  expect(storage.get('unifiedId')).toBeUndefined();
  expect(items.size).toBe(0);
});

test('a value that can’t be stored is reported once, and a reload restores the old value', async () => {
  const { asyncStorage, createStorage, onStorageError } = await load();
  const storage = createStorage('ab');
  const onError = vi.fn();
  storage.set('launches', 1);

  isFull = true;
  storage.set('launches', 2);
  storage.set('launches', 3);
  // Registered only after both writes have failed, so this also covers failures that happen before
  // anyone listens.
  onStorageError(onError);
  await Promise.resolve();
  expect(storage.get('launches')).toBe(3);
  expect([storage.getLoss('launches')?.reason, storage.getLoss('other')]).toEqual(['full', undefined]);
  expect(onError).toHaveBeenCalledExactlyOnceWith(expect.objectContaining({ reason: 'full' }));
  await expect(asyncStorage.setItem('@isNewUser', 'true')).rejects.toThrow('No room');

  // The stub refused 2 and 3, so only the 1 written before is left to load.
  expect((await load()).createStorage('ab').get('launches')).toBe(1);
});

function throwError(): never {
  throw new DOMException('No access');
}

test.each([
  ['blocks its storage', () => vi.spyOn(globalThis, 'localStorage', 'get').mockImplementation(throwError)],
  ["can't read its damaged storage", () => vi.spyOn(localStorage, 'getItem').mockImplementation(throwError)],
])('if the browser %s, values last until a reload', async (_, breakStorage) => {
  const storageSpy = breakStorage();
  const storage = (await load()).createStorage();
  // From here on writes would succeed again. That `items` still ends up empty shows that the
  // storage doesn't return to `localStorage` before a reload.
  storageSpy.mockRestore();
  storage.set('currentUserId', 7);
  expect(storage.get('currentUserId')).toBe(7);
  expect(storage.getLoss('currentUserId')?.reason).toBe('blocked');
  expect(items.size).toBe(0);
});
