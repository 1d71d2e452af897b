import { beforeEach, expect, test, vi } from 'vitest';

/** The content of a simulated `localStorage`, which rejects writes while `isFull` is true. */
const texts = new Map<string, string>();
let isFull = false;

vi.stubGlobal('localStorage', {
  getItem: (key: string) => texts.get(key) ?? null,
  setItem(key: string, text: string) {
    if (isFull) throw new DOMException('No room', 'QuotaExceededError');
    texts.set(key, text);
  },
  removeItem: (key: string) => texts.delete(key),
  key: (index: number) => [...texts.keys()][index] ?? null,
  get length() {
    return texts.size;
  },
});

async function load() {
  vi.resetModules();
  return { ...(await import('./storage')), ...(await import('./asyncStorage')) };
}

beforeEach(() => {
  texts.clear();
  isFull = false;
});

test('reading a value returns a new object, and clearing a storage doesn’t affect others', async () => {
  const { createStorage, getOrCreateDeviceValue: keptByDevice } = await load();
  const [mine, other] = [createStorage('7-persist'), createStorage('8-persist')];
  keptByDevice('uniqueId', () => 'abc');
  mine.set('auth', { user: { id: 7 } });
  other.set('auth', null);

  expect(mine.get('auth')).toEqual({ user: { id: 7 } });
  expect(mine.get('auth')).not.toBe(mine.get('auth'));
  expect(other.get('auth')).toBeNull();

  mine.clear();
  expect(mine.get('auth')).toBeUndefined();
  expect(other.get('auth')).toBeNull();
  expect(keptByDevice('uniqueId', () => 'new')).toBe('abc');
});

test('a stored value that isn’t valid JSON is deleted and reads as undefined', async () => {
  const storage = (await load()).createStorage('ab');
  texts.set('kv/ab/unifiedId', '{"half":');
  expect(storage.get('unifiedId')).toBeUndefined();
  expect(texts.size).toBe(0);
});

test('a value that can’t be stored is reported once, and a reload restores the old value', async () => {
  const { asyncStorage, createStorage, onStorageError } = await load();
  const storage = createStorage('ab');
  const report = vi.fn();
  storage.set('launches', 1);

  isFull = true;
  storage.set('launches', 2);
  storage.set('launches', 3);
  onStorageError(report);
  await Promise.resolve();
  expect(storage.get('launches')).toBe(3);
  expect([storage.getLoss('launches')?.reason, storage.getLoss('other')]).toEqual(['full', undefined]);
  expect(report).toHaveBeenCalledExactlyOnceWith(expect.objectContaining({ reason: 'full' }));
  await expect(asyncStorage.setItem('@isNewUser', 'true')).rejects.toThrow('No room');

  expect((await load()).createStorage('ab').get('launches')).toBe(1);
});

test('if the browser blocks its storage, values last until a reload', async () => {
  const blocked = vi.spyOn(globalThis, 'localStorage', 'get').mockImplementation(() => {
    throw new DOMException('Blocked', 'SecurityError');
  });
  const storage = (await load()).createStorage();
  blocked.mockRestore();
  storage.set('currentUserId', 7);
  expect(storage.get('currentUserId')).toBe(7);
  expect(storage.getLoss('currentUserId')?.reason).toBe('blocked');
  expect(texts.size).toBe(0);
});
