import type { StoreEnhancer } from 'redux';

/** Delays the store's listeners when chunks are added, because no other component may update during a render. */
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
