import type { Table } from './table';

const none: ReadonlySet<never> = new Set<never>();

/**
 * Finds the keys of the rows that share something, such as the followers of one user. It walks over no rows but those that
 * have changed since it was last asked.
 */
export function lookup<Key extends number | string, Row, Value>(
  table: Table<Key, Row>,
  valuesOf: (row: Row) => Iterable<Value>,
): (value: Value) => ReadonlySet<Key> {
  const keysBy = new Map<Value, Set<Key>>();
  const valuesBy = new Map<Key, Value[]>();
  const changed = new Set(table.keys());
  table.onChange((key) => changed.add(key));

  function takeOut(value: Value, key: Key) {
    const keys = keysBy.get(value)!;
    keys.delete(key);
    if (!keys.size) keysBy.delete(value);
  }

  function putIn(value: Value, key: Key) {
    const keys = keysBy.get(value);
    if (keys) keys.add(key);
    else keysBy.set(value, new Set([key]));
  }

  function lookAt(key: Key) {
    for (const value of valuesBy.get(key) ?? []) takeOut(value, key);
    valuesBy.delete(key);
    if (!table.has(key)) return;
    const values = [...valuesOf(table.getUnwatched(key))];
    for (const value of values) putIn(value, key);
    valuesBy.set(key, values);
  }

  return (value) => {
    changed.forEach(lookAt);
    changed.clear();
    return keysBy.get(value) ?? none;
  };
}
