/** The file in which the service's changes outlast it: an SQLite database of rows as JSON. */

import { mkdirSync } from 'node:fs';
import { join } from 'node:path';
import Database from 'libsql';

/** Raise it when a record of records.ts changes its shape. */
const version = 1;

/** Without a value, the row is deleted. */
export type StoredRow = { table: string; key: number | string; value: unknown };

/** The store remembers the deletion of a seeded row, or the seed would bring it back. Others leave no trace. */
type ChangedRow = StoredRow & { isSeeded: boolean };

export type Store = {
  /** What it held when it was opened, in the order in which the rows first came. */
  rows: StoredRow[];
  /** All or none, and on the disk when it returns. */
  write(rows: ChangedRow[]): void;
  clear(): void;
};

function encode(_name: string, value: unknown) {
  if (value instanceof Map) return { $map: [...value] };
  return value instanceof Set ? { $set: [...value] } : value;
}

function decode(_name: string, value: { $map?: [unknown, unknown][]; $set?: unknown[] } | null) {
  if (value?.$map) return new Map(value.$map);
  return value?.$set ? new Set(value.$set) : value;
}

const ask = (database: Database.Database, query: string) => database.prepare(query).raw().all() as unknown[][];

/** Takes the database for this process alone, and writes nothing into one that it doesn't understand. */
function readAll(database: Database.Database): StoredRow[] {
  database.exec('PRAGMA locking_mode = EXCLUSIVE; PRAGMA synchronous = FULL; BEGIN EXCLUSIVE');
  if (!ask(database, 'SELECT name FROM sqlite_schema').length) {
    database.exec(`
      CREATE TABLE rows (name TEXT NOT NULL, key TEXT NOT NULL, value TEXT, UNIQUE (name, key));
      PRAGMA user_version = ${version}`);
  }
  const found = ask(database, 'PRAGMA user_version')[0]?.[0];
  if (found !== version) throw new RangeError(`is of version ${String(found)}; this service reads version ${version}`);
  if (ask(database, 'PRAGMA quick_check')[0]?.[0] !== 'ok') throw new Error('its pages do not fit together');
  const texts = ask(database, 'SELECT name, key, value FROM rows ORDER BY rowid') as [string, string, string | null][];
  const rows = texts.map(([table, key, value]) => ({
    table,
    key: JSON.parse(key),
    value: value === null ? undefined : JSON.parse(value, decode),
  }));
  database.exec('COMMIT');
  return rows;
}

function explain(error: Error) {
  if (error instanceof RangeError) return error.message;
  if (error.message.includes('locked')) return 'is in use by another service';
  return `is damaged or can't be read (${error.message})`;
}

export function openStore(folder: string): Store {
  // It holds the key that signs sessions.
  mkdirSync(folder, { recursive: true, mode: 0o700 });
  const file = join(folder, 'catalogue.db');
  try {
    const database = new Database(file, { timeout: 0 });
    const rows = readAll(database);
    const put = database.prepare(
      'INSERT INTO rows VALUES (?, ?, ?) ON CONFLICT (name, key) DO UPDATE SET value = excluded.value',
    );
    const remove = database.prepare('DELETE FROM rows WHERE name = ? AND key = ?');
    const write = database.transaction((changed: ChangedRow[]) => {
      for (const { table, key, value, isSeeded } of changed) {
        if (value === undefined && !isSeeded) remove.run([table, JSON.stringify(key)]);
        else put.run([table, JSON.stringify(key), JSON.stringify(value, encode) ?? null]);
      }
    });
    return { rows, write, clear: () => void database.exec('DELETE FROM rows') };
  } catch (error) {
    const advice = 'Nothing in it was changed. To start afresh, name another folder in DATA_DIR.';
    throw new Error(`${file} ${explain(error as Error)}. ${advice}`, { cause: error });
  }
}
