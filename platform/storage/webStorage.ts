/** The part of the browser's storage that we use. */
type TextStore = Pick<globalThis.Storage, 'getItem' | 'setItem' | 'removeItem' | 'key' | 'length'>;

/** Lasts as long as the run. */
function createMemoryStore(): TextStore {
  const texts = new Map<string, string>();
  return {
    getItem: (key) => texts.get(key) ?? null,
    setItem: (key, text) => void texts.set(key, text),
    removeItem: (key) => void texts.delete(key),
    key: (index) => [...texts.keys()][index] ?? null,
    get length() {
      return texts.size;
    },
  };
}

/** Outside a browser there is none, and a browser may be told to keep nothing. */
function openWebStorage() {
  try {
    return { webStorage: globalThis.localStorage ?? createMemoryStore(), isBlocked: false };
  } catch {
    return { webStorage: createMemoryStore(), isBlocked: true };
  }
}

export const { webStorage, isBlocked } = openWebStorage();
