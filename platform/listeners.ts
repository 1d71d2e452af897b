/** Creates a list of listeners. `emit` calls them in the order in which they were added. */
export function createListeners<Args extends unknown[]>() {
  const listeners = new Set<{ listener: (...args: Args) => unknown }>();
  return {
    /** Returns a function that removes the listener. */
    add: (listener: (...args: Args) => unknown) => {
      const entry = { listener };
      listeners.add(entry);
      return () => void listeners.delete(entry);
    },
    emit: (...args: Args) => [...listeners].forEach((entry) => entry.listener(...args)),
  };
}
