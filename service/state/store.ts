/** The file in which the service's changes outlast it: an SQLite database of rows as JSON. */

import { chmodSync, closeSync, existsSync, mkdirSync, openSync } from 'node:fs';
import { resolve } from 'node:path';
import Database from 'libsql';

/** Raise it when a record of records.ts changes its shape, and have takeOver.ts read the older ones. */
const version = 2;

/** Without a value, the row is deleted. */
export type StoredRow = { table: string; key: number | string; value: unknown };

/** The store remembers the deletion of a seeded row, or the seed would bring it back. Others leave no trace. */
type ChangedRow = StoredRow & { isSeeded: boolean };

/** Its message says all that there is to say. */
export class DiskRefusal extends Error {}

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
const askOne = (database: Database.Database, query: string) => ask(database, query)[0]?.[0];

const utf8 = new TextDecoder('utf-8', { fatal: true });

/** Changes nothing, as it may not understand what it finds. */
function readAll(database: Database.Database): StoredRow[] {
  // No write-ahead log: SQLite drops what is damaged in one without a word, and readers waited no less.
  database.exec('PRAGMA locking_mode = EXCLUSIVE; PRAGMA synchronous = FULL');
  if (!askOne(database, 'SELECT count(*) FROM sqlite_schema')) return [];
  const found = Number(askOne(database, 'PRAGMA user_version'));
  if (found < 1 || found > version) throw new RangeError(`is of version ${found}; this service reads 1 to ${version}`);
  if (askOne(database, "SELECT count(*) FROM pragma_quick_check WHERE quick_check <> 'ok'"))
    throw new Error('its pages do not fit together');
  // As bytes: a text that isn't UTF-8 would make the library end the process.
  const columns = ['name', 'key', 'value'].map((name) => `CAST(${name} AS BLOB)`).join();
  return ask(database, `SELECT ${columns} FROM rows ORDER BY rowid`).map((row) => {
    const [table, key, value] = row.map((bytes) => bytes && utf8.decode(bytes as Uint8Array)) as [
      string,
      string,
      string | null,
    ];
    return { table, key: JSON.parse(key), value: value === null ? undefined : JSON.parse(value, decode) };
  });
}

function explain(error: Error) {
  if (error instanceof RangeError) return error.message;
  if (error.message.includes('locked')) return 'is in use by another service';
  // A parser quotes what it can't read, and that may be a key.
  return `is damaged or can't be read (${error instanceof SyntaxError ? 'a row makes no sense' : error.message})`;
}

/** Opens the database for this process alone. */
function open(file: string) {
  try {
    const database = new Database(file, { timeout: 0 });
    return { database, rows: readAll(database) };
  } catch (error) {
    const advice = 'Nothing in it was changed. To start afresh, name another folder in DATA_DIR.';
    throw new Error(`${file} ${explain(error as Error)}. ${advice}`, { cause: error });
  }
}

/** The key that signs sessions is in there: nobody else on the machine may read it. SQLite's journal gets the same rights. */
function makePrivate(folder: string, file: string) {
  mkdirSync(folder, { recursive: true, mode: 0o700 });
  closeSync(openSync(file, 'a', 0o600));
  for (const name of [file, `${file}-journal`]) if (existsSync(name)) chmodSync(name, 0o600);
}

export function openStore(folder: string): Store {
  const file = resolve(folder, 'catalogue.db');

  function onDisk(work: () => void) {
    try {
      work();
    } catch (error) {
      const [reason] = (error as Error).message.split(',');
      const advice = 'Is its disk full, or its folder read-only? DATA_DIR can name another.';
      throw new DiskRefusal(`${file} can't be written (${reason}). ${advice}`, { cause: error });
    }
  }

  onDisk(() => makePrivate(folder, file));
  const { database, rows } = open(file);

  const write = (change: () => void) =>
    onDisk(() => {
      // Left by an earlier failure, unless SQLite has taken it back by itself.
      if (database.inTransaction) database.exec('ROLLBACK');
      database.exec('BEGIN IMMEDIATE');
      change();
      database.exec('COMMIT');
    });

  // Written at every start, so that a disk that refuses is known before anybody relies on it.
  write(() =>
    database.exec(`
      CREATE TABLE IF NOT EXISTS rows (name TEXT NOT NULL, key TEXT NOT NULL, value TEXT, UNIQUE (name, key));
      PRAGMA user_version = ${version}`),
  );
  const put = database.prepare(
    'INSERT INTO rows VALUES (?, ?, ?) ON CONFLICT (name, key) DO UPDATE SET value = excluded.value',
  );
  const remove = database.prepare('DELETE FROM rows WHERE name = ? AND key = ?');

  return {
    rows,
    write: (changed) =>
      write(() => {
        for (const { table, key, value, isSeeded } of changed) {
          if (value === undefined && !isSeeded) remove.run([table, JSON.stringify(key)]);
          else put.run([table, JSON.stringify(key), JSON.stringify(value, encode) ?? null]);
        }
      }),
    clear: () => write(() => database.exec('DELETE FROM rows')),
  };
}
