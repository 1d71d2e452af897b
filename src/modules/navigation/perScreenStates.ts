type Updater<Value> = (value: Value) => Value;

interface Copy<Value> {
  id: number;
  apply: (updater: Updater<Value>) => void;
}

/**
 * Keeps track of the data of covered screens, so that late responses can still update it. The store has only one place
 * for data such as "the open score", so each screen keeps a copy while another one of its kind is on top.
 */
export function createPerScreenStates<Value>() {
  const copies = new Set<Copy<Value>>();
  return {
    /** Registers the copy of a screen. Returns a cleanup function. */
    register(id: number, apply: Copy<Value>['apply']) {
      const copy = { id, apply };
      copies.add(copy);
      return () => void copies.delete(copy);
    },
    change: (id: number, updater: Updater<Value>) =>
      copies.forEach((copy) => {
        if (copy.id === id) copy.apply(updater);
      }),
  };
}
