/** The part of the `localStorage` interface that we use. */
type TextStore = Pick<globalThis.Storage, 'getItem' | 'setItem' | 'removeItem' | 'key' | 'length'>;

/** Creates a replacement for `localStorage` that is lost when the app closes. */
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

/** Opens `localStorage`. Uses memory outside a browser, or if the browser's storage is blocked or damaged. */
function openWebStorage() {
  try {
    // If its file is damaged, Firefox only throws when a value is read.
    globalThis.localStorage?.getItem('');
    return { webStorage: globalThis.localStorage ?? createMemoryStore(), isBlocked: false };
  } catch {
    return { webStorage: createMemoryStore(), isBlocked: true };
  }
}

export const { webStorage, isBlocked } = openWebStorage();
