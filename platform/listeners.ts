/** Those who want to hear of something, in the order in which they came. */
export function createListeners<Args extends unknown[]>() {
  const listeners = new Set<{ call: (...args: Args) => unknown }>();
  return {
    /** Gives back what ends it. */
    add: (call: (...args: Args) => unknown) => {
      const entry = { call };
      listeners.add(entry);
      return () => void listeners.delete(entry);
    },
    emit: (...args: Args) => [...listeners].forEach((entry) => entry.call(...args)),
  };
}
