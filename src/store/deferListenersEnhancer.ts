import type { StoreEnhancer } from 'redux';

/** Delays the store's listeners when a chunk is added, because during a render, no other component may update. */
export const deferListenersEnhancer: StoreEnhancer = (createStore) => (reducer, initialState) => {
  const store = createStore(reducer, initialState);
  const pendingListeners = new Set<() => void>();
  let isReplacingReducer = false;

  function notifyListeners() {
    const listeners = [...pendingListeners];
    pendingListeners.clear();
    listeners.forEach((listener) => listener());
  }

  return {
    ...store,
    replaceReducer(newReducer) {
      isReplacingReducer = true;
      store.replaceReducer(newReducer);
      isReplacingReducer = false;
      queueMicrotask(notifyListeners);
    },
    subscribe: (listener) =>
      store.subscribe(() => (isReplacingReducer ? void pendingListeners.add(listener) : listener())),
  };
};
