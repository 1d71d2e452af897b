const changers = new Set<unknown>(['set', 'add', 'delete', 'clear']);
/** Each with the record that it stands for. */
const watchers = new WeakMap<object, object>();

/** The same record, telling of every change to it, however deep. What stands in its maps is replaced, never changed. */
function watch<Row>(row: Row, tell: () => void): Row {
  const known = new WeakMap<object, object>();

  const handler: ProxyHandler<object> = {
    get(target, name) {
      const value: unknown = Reflect.get(target, name);
      if (typeof value !== 'function' || !(target instanceof Map || target instanceof Set)) return watched(value);
      return (...args: unknown[]): unknown => {
        if (changers.has(name)) tell();
        return value.apply(target, args);
      };
    },
    set(target, name, value) {
      tell();
      return Reflect.set(target, name, value);
    },
    deleteProperty(target, name) {
      tell();
      return Reflect.deleteProperty(target, name);
    },
  };

  function watched<Value>(value: Value): Value {
    if (typeof value !== 'object' || value === null || watchers.has(value)) return value;
    // Reading through a watcher takes its time, and what is frozen needs none.
    if (Object.isFrozen(value)) return value;
    let watcher = known.get(value);
    if (!watcher) {
      watcher = new Proxy(value, handler);
      known.set(value, watcher);
      watchers.set(watcher, value);
    }
    return watcher as Value;
  }

  return watched(row);
}

/** A map that knows which of its rows have changed, so that resources can treat them as plain objects. */
export class Table<Key extends number | string, Row> extends Map<Key, Row> {
  /** The rows that were added, changed or deleted since they were last saved. */
  readonly unsaved = new Set<Key>();
  /** The rows that it began with. */
  readonly seeded: ReadonlySet<Key>;

  constructor(rows: Iterable<readonly [Key, Row]> = []) {
    super();
    for (const [key, row] of rows) this.set(key, row);
    this.seeded = new Set(this.keys());
    this.unsaved.clear();
  }

  override set(key: Key, row: Row) {
    const tell = () => void this.unsaved.add(key);
    tell();
    return super.set(key, watch(row, tell));
  }

  /** For reading a whole row, which through its watcher takes several times as long. */
  getUnwatched(key: Key): unknown {
    const row = this.get(key);
    return watchers.get(row as object) ?? row;
  }

  override delete(key: Key) {
    if (this.has(key)) this.unsaved.add(key);
    return super.delete(key);
  }
}
