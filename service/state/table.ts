import { recordContent, recordUndo } from './undo';

const changers = new Set<unknown>(['set', 'add', 'delete', 'clear']);
/** Each with the record that it stands for. */
const watchers = new WeakMap<object, object>();

/** Whether a call leaves a map or set as it is: whoever likes twice, or takes back what he never gave. */
const isIdle = (content: Map<unknown, unknown> | Set<unknown>, call: unknown, [value]: unknown[]) =>
  (call === 'add' && content.has(value)) || (call === 'delete' && !content.has(value));

/** The same record, telling of every change to it, however deep. What stands in its maps is replaced, never changed. */
function watch<Row>(row: Row, tell: () => void): Row {
  const known = new WeakMap<object, object>();
  const record = (target: object) => {
    recordContent(target);
    tell();
  };

  const handler: ProxyHandler<object> = {
    get(target, name) {
      const value: unknown = Reflect.get(target, name);
      if (typeof value !== 'function' || !(target instanceof Map || target instanceof Set)) return watched(value);
      return (...args: unknown[]): unknown => {
        if (changers.has(name) && !isIdle(target, name, args)) record(target);
        return value.apply(target, args);
      };
    },
    set(target, name, value) {
      record(target);
      return Reflect.set(target, name, value);
    },
    deleteProperty(target, name) {
      record(target);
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
  private readonly listeners: ((key: Key) => void)[] = [];

  constructor(rows: Iterable<readonly [Key, Row]> = []) {
    super();
    for (const [key, row] of rows) this.load(key, row);
    this.seeded = new Set(this.keys());
  }

  /** Tells of every row that changes, or changes back. */
  onChange(listener: (key: Key) => void) {
    this.listeners.push(listener);
  }

  private tell(key: Key) {
    for (const listener of this.listeners) listener(key);
  }

  /** Before a row changes. */
  private note(key: Key) {
    this.unsaved.add(key);
    this.tell(key);
    recordUndo(() => this.tell(key));
  }

  private watched = (key: Key, row: Row) => watch(row, () => this.note(key));

  /** Puts in a row, or takes it out, as it has been saved before. */
  load(key: Key, row: Row | undefined) {
    this.tell(key);
    if (row === undefined) super.delete(key);
    else super.set(key, this.watched(key, row));
  }

  override set(key: Key, row: Row) {
    const before = this.get(key)!;
    recordUndo(this.has(key) ? () => super.set(key, before) : () => super.delete(key));
    this.note(key);
    return super.set(key, this.watched(key, row));
  }

  getAll(keys: Iterable<Key>): Row[] {
    return Array.from(keys, (key) => this.get(key)!);
  }

  /** The same for reading alone: many rows through their watchers would take several times as long. */
  readAll(keys: Iterable<Key>): Readonly<Row>[] {
    return Array.from(keys, (key) => this.getUnwatched(key));
  }

  /** For reading a whole row, which through its watcher takes several times as long. */
  getUnwatched(key: Key): Row {
    const row = this.get(key)!;
    return (watchers.get(row as object) as Row | undefined) ?? row;
  }

  override delete(key: Key) {
    if (!this.has(key)) return false;
    // Only a copy knows the row's place among the others.
    recordContent(this);
    this.note(key);
    return super.delete(key);
  }
}
