type Change<Value> = (value: Value) => Value;

interface Copy<Value> {
  id: number;
  apply: (change: Change<Value>) => void;
}

/**
 * What the store holds once, such as "the open score", is kept by each screen that lies below another one of its kind.
 * An answer that comes late changes these copies too.
 */
export function createPerScreenCopies<Value>() {
  const copies = new Set<Copy<Value>>();
  return {
    /** Answers with what ends it. */
    hold(id: number, apply: Copy<Value>['apply']) {
      const copy = { id, apply };
      copies.add(copy);
      return () => void copies.delete(copy);
    },
    change: (id: number, change: Change<Value>) =>
      copies.forEach((copy) => {
        if (copy.id === id) copy.apply(change);
      }),
  };
}

export type OwnCopies<Value> = ReturnType<typeof createPerScreenCopies<Value>>;
