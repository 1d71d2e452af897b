import { randomBytes } from 'node:crypto';
import { createState } from './data';
import type { Store } from './store';
import { Table } from './table';
import { takeOver } from './takeOver';
import { isUndoable, undoable } from './undo';

/** Everything that the service remembers. Read it afresh on each use: a reset puts a new one in its place. */
export let state = createState();

let store: Store | undefined;

const tables = () =>
  new Map(
    Object.entries(state).flatMap(([name, value]) =>
      value instanceof Table ? [[name, value as Table<number | string, unknown>] as const] : [],
    ),
  );

/** Keys that only this service knows. They are there from the start: whoever reads has nothing to write. */
function addSecrets() {
  for (const use of ['tokens', 'files'])
    if (!state.secrets.has(use)) state.secrets.set(use, randomBytes(32).toString('hex'));
}
transaction(addSecrets);

/** Lays what earlier runs have changed over the seed, and saves there from now on. */
export function keepStateIn(opened: Store) {
  store = opened;
  state = createState();
  const byName = tables();
  for (const { table, key, value } of opened.rows) byName.get(table)?.load(key, value);
  transaction(() => {
    takeOver(state);
    addSecrets();
  });
}

export function resetState() {
  store?.clear();
  state = createState();
  transaction(addSecrets);
}

/** Whether the transaction under way has changed anything. */
export const hasChanges = () => [...tables().values()].some(({ unsaved }) => unsaved.size > 0);

function saveChanges() {
  const changed = [...tables()].filter(([, { unsaved }]) => unsaved.size);
  if (!changed.length) return;
  store?.write(
    changed.flatMap(([name, table]) =>
      [...table.unsaved].map((key) => ({
        table: name,
        key,
        value: table.getUnwatched(key),
        isSeeded: table.seeded.has(key),
      })),
    ),
  );
}

/**
 * Does a piece of work on the data and saves it, all or nothing: when the work throws or the store refuses it, all is as
 * before. It waits for nothing, so nobody else reads, saves or undoes half of it. Within another it is a part of that.
 */
export function transaction<Result>(work: () => Result): Result {
  if (isUndoable()) return work();
  try {
    return undoable(() => {
      const result = work();
      saveChanges();
      return result;
    });
  } finally {
    for (const table of tables().values()) table.unsaved.clear();
  }
}

/** Above all ids of the seed, and never the same twice. */
export function newId(series: 'records' | 'feed' = 'records') {
  const id = (state.lastIds.get(series) ?? 900_000) + 1;
  state.lastIds.set(series, id);
  return id;
}

export const secret = (use: 'tokens' | 'files') => state.secrets.get(use)!;
