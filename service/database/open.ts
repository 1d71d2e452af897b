/** The file in which everything outlasts the service. */

import { randomBytes } from 'node:crypto';
import { chmodSync, closeSync, existsSync, mkdirSync, openSync, rmSync } from 'node:fs';
import { resolve } from 'node:path';
import Libsql from 'libsql';
import { daysAgo } from '../seed/dates';
import { addMissingScores, seedDatabase } from '../seed/seedDatabase';
import { setConnection, db, DiskRefusal, explainDiskErrors, executeUpdate, runInTransaction } from './database';
import { queryRawSql } from './queryRawSql';
import { schema } from './schema';
import { clean, upgradeDatabase, version } from './upgrade/steps';

const askOne = (sqlite: Libsql.Database, query: string) => queryRawSql(sqlite, query)[0]?.[0];

const utf8 = new TextDecoder('utf-8', { fatal: true });

/** To read a text that isn't UTF-8 would make the library end the process, so all are read as bytes first. */
function checkTexts(sqlite: Libsql.Database, exceptIn?: string) {
  const tables = queryRawSql<[name: string, texts: string]>(
    sqlite,
    `SELECT entry.name, group_concat(format('"%w"', field.name))
    FROM sqlite_schema AS entry, pragma_table_info(entry.name) AS field
    WHERE entry.type = 'table' AND field.type = 'TEXT' GROUP BY entry.name`,
  );
  for (const [name, texts] of tables) {
    if (name === exceptIn) continue;
    // Some hundred rows at a time: one by one takes ten times as long, and all together may not fit into one value.
    const part = sqlite.prepare(`
      SELECT max(place), CAST(group_concat(row) AS BLOB)
      FROM (SELECT rowid AS place, concat_ws(',', ${texts}) AS row FROM "${name}" WHERE rowid > ? ORDER BY rowid LIMIT 500)`);
    const next = (last: number) => part.raw().all([last])[0] as [place: number | null, bytes: Uint8Array];
    for (let [place, bytes] = next(-1); place !== null; [place, bytes] = next(place)) utf8.decode(bytes);
  }
}

const isInUse = ({ message }: Error) => message.includes('locked');

/** For this process alone. A service that was told to end has ten seconds for its last answers, and keeps the file as long. */
function take(sqlite: Libsql.Database) {
  const lock = 'BEGIN EXCLUSIVE; COMMIT';
  try {
    sqlite.exec(lock);
  } catch (error) {
    if (!isInUse(error as Error)) throw error;
    console.error('Another service uses the database: stop that first. Waiting for it to end …');
    sqlite.exec(`PRAGMA busy_timeout = 11000; ${lock}`);
  }
}

/** The version of what is there; 0 = nothing yet. Changes nothing, as it may not understand what it finds. */
function check(sqlite: Libsql.Database): number {
  // No write-ahead log: SQLite drops what is damaged in one without a word, and readers waited no less.
  // Locked from here on: a second start that only reads would keep an upgrade from ending.
  sqlite.exec('PRAGMA locking_mode = EXCLUSIVE');
  take(sqlite);
  sqlite.exec('PRAGMA synchronous = FULL');
  // What people delete can be read no more, neither in the file nor in its journal.
  sqlite.exec('PRAGMA secure_delete = ON; PRAGMA journal_mode = TRUNCATE');
  // With 64 MB to work in, the upgrade of a large one takes half the time.
  sqlite.exec('PRAGMA cache_size = -64000');
  if (!askOne(sqlite, 'SELECT count(*) FROM sqlite_schema')) return 0;
  const found = Number(askOne(sqlite, 'PRAGMA user_version'));
  if (found < 1 || found > version) throw new RangeError(`is of version ${found}; this service reads 1 to ${version}`);
  if (askOne(sqlite, "SELECT count(*) FROM pragma_quick_check WHERE quick_check <> 'ok'"))
    throw new Error('its pages do not fit together');
  // Whoever was brought up to version 3 may have half a character there. The next step makes it whole.
  checkTexts(sqlite, found === 3 ? 'providerAccounts' : undefined);
  return found;
}

function explain(error: Error) {
  if (isInUse(error)) return 'is in use by another service. Stop that first.';
  const reason = error instanceof RangeError ? error.message : `is damaged or can't be read (${error.message})`;
  return `${reason}. Nothing in it was changed. To start afresh, name another folder in DATA_DIR.`;
}

/** The key that signs sessions is in there: nobody else on the machine may read it. SQLite's journal gets the same rights. */
function makePrivate(folder: string, file: string) {
  mkdirSync(folder, { recursive: true, mode: 0o700 });
  closeSync(openSync(file, 'a', 0o600));
  for (const name of [file, `${file}-journal`]) if (existsSync(name)) chmodSync(name, 0o600);
}

const addSecrets = () =>
  executeUpdate(
    db
      .insertInto('secrets')
      .orIgnore()
      .values(['tokens', 'files'].map((name) => ({ name, value: randomBytes(32).toString('hex') }))),
  );

function begin(sqlite: Libsql.Database, found: number) {
  if (!found) {
    sqlite.exec(schema);
    seedDatabase();
  } else if (found < version) upgradeDatabase(sqlite, found);
  addSecrets();
  addMissingScores();
  // Written at every start, so that a disk that refuses is known before anybody relies on it.
  sqlite.exec(`PRAGMA user_version = ${version}`);
}

/** What is open now. */
let opened: { sqlite: Libsql.Database; folder?: string; day: number };

/** In memory it is all one transaction, which a reset takes back. */
function openInMemory() {
  const sqlite = new Libsql(':memory:');
  setConnection({ sqlite });
  sqlite.exec('PRAGMA foreign_keys = ON; BEGIN');
  runInTransaction(() => begin(sqlite, 0));
  sqlite.exec('SAVEPOINT fresh');
  return sqlite;
}

function openFile(folder: string) {
  const file = resolve(folder, 'catalogue.db');
  explainDiskErrors(file, () => makePrivate(folder, file));
  try {
    const sqlite = new Libsql(file, { timeout: 0 });
    const found = check(sqlite);
    setConnection({ sqlite, file });
    sqlite.exec('PRAGMA foreign_keys = OFF'); // An upgrade may replace tables.
    if (found && found < version) explainDiskErrors(file, () => clean(sqlite, found));
    explainDiskErrors(file, () => runInTransaction(() => begin(sqlite, found)));
    sqlite.exec('PRAGMA foreign_keys = ON');
    return sqlite;
  } catch (error) {
    if (error instanceof DiskRefusal) throw error;
    throw new Error(`${file} ${explain(error as Error)}`, { cause: error });
  }
}

/** Keeps everything in a folder, or in memory alone. */
export function openDatabase(folder?: string) {
  const sqlite = folder ? openFile(folder) : openInMemory();
  opened = { sqlite, folder, day: daysAgo(0) };
  return sqlite;
}

/** For tests: all is as at a fresh start. */
export function resetDatabase() {
  const { sqlite, folder, day } = opened;
  // The seed counts its dates back from today.
  if (!folder && day === daysAgo(0)) {
    sqlite.exec('ROLLBACK TO fresh');
    return runInTransaction(() => {
      executeUpdate(db.deleteFrom('secrets'));
      addSecrets();
    });
  }
  sqlite.close();
  if (folder) rmSync(resolve(folder, 'catalogue.db'));
  openDatabase(folder);
}
