import type { StoreEnhancer } from 'redux';

/** Delays the store's listeners when a chunk is added, because during a render, no other component may update. */
export const deferListenersEnhancer: StoreEnhancer = (createStore) => (reducer, initialState) => {
  const store = createStore(reducer, initialState);
  const waiting = new Set<() => void>();
  let isReplacing = false;

  function tellWaiting() {
    const listeners = [...waiting];
    waiting.clear();
    listeners.forEach((listener) => listener());
  }

  return {
    ...store,
    replaceReducer(next) {
      isReplacing = true;
      store.replaceReducer(next);
      isReplacing = false;
      queueMicrotask(tellWaiting);
    },
    subscribe: (listener) => store.subscribe(() => (isReplacing ? void waiting.add(listener) : listener())),
  };
};
