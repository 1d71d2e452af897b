/** Opens the database, which is a file or exists only in memory. */

import { randomBytes } from 'node:crypto';
import { chmodSync, closeSync, mkdirSync, openSync, rmSync } from 'node:fs';
import { resolve } from 'node:path';
import Libsql from 'libsql';
import { daysAgo } from '../seed/dates';
import { addMissingScores, seedDatabase } from '../seed/seedDatabase';
import { setConnection, db, DiskError, explainDiskErrors, executeUpdate, runInTransaction } from './database';
import { queryRawSql } from './queryRawSql';
import { schema } from './schema';
import { vacuumDatabase, upgradeDatabase, version } from './upgrade/steps';

const queryValue = (sqlite: Libsql.Database, query: string) => queryRawSql(sqlite, query)[0]?.[0];

const isInUse = ({ message }: Error) => message.includes('locked');

/** Locks the database for this process. Waits for a service that is stopping, which can take ten seconds. */
function lockDatabase(sqlite: Libsql.Database) {
  const lockSql = 'BEGIN EXCLUSIVE; COMMIT';
  try {
    sqlite.exec(lockSql);
  } catch (error) {
    if (!isInUse(error as Error)) throw error;
    console.error('Another service is using the database. Stop it first. Waiting for it to end …');
    sqlite.exec(`PRAGMA busy_timeout = 11000; ${lockSql}`);
  }
}

/**
 * Locks and checks the database, and returns its version, or 0 if it's empty. Changes no data, since the file may be
 * damaged or belong to a newer service.
 */
function lockAndCheck(sqlite: Libsql.Database): number {
  // Keeps the file locked from now on. Otherwise, a second service that only reads it could block an upgrade.
  sqlite.exec('PRAGMA locking_mode = EXCLUSIVE');
  lockDatabase(sqlite);
  sqlite.exec('PRAGMA synchronous = FULL');
  // Makes deleted data unreadable in the file and in its journal. A write-ahead log would have no advantage: it's no
  // faster for readers, and SQLite silently drops its damaged parts.
  sqlite.exec('PRAGMA secure_delete = ON; PRAGMA journal_mode = TRUNCATE');
  if (!queryValue(sqlite, 'SELECT count(*) FROM sqlite_schema')) return 0;
  const storedVersion = Number(queryValue(sqlite, 'PRAGMA user_version'));
  if (storedVersion < 1 || storedVersion > version)
    throw new RangeError(`has version ${storedVersion}, but this service only supports versions 1 to ${version}`);
  if (queryValue(sqlite, "SELECT count(*) FROM pragma_quick_check WHERE quick_check <> 'ok'"))
    throw new Error('the integrity check failed');
  return storedVersion;
}

function explainError(error: Error) {
  if (isInUse(error)) return 'is in use by another service. Stop that service first.';
  const reason = error instanceof RangeError ? error.message : `is damaged or can't be read (${error.message})`;
  return `${reason}. Its data hasn't been changed. To start with a new database, set DATA_DIR to another folder.`;
}

/**
 * Creates the database file if necessary. Only the system user that runs the service can read it, since it contains the
 * key that signs sessions. SQLite gives a new journal the same permissions.
 */
function createPrivateFile(folder: string, filePath: string) {
  mkdirSync(folder, { recursive: true, mode: 0o700 });
  closeSync(openSync(filePath, 'a', 0o600));
  for (const path of [filePath, `${filePath}-journal`]) {
    try {
      chmodSync(path, 0o600);
    } catch {
      // The file doesn't exist, belongs to another user, or is on a disk without file permissions.
    }
  }
}

const addSecrets = () =>
  executeUpdate(
    db
      .insertInto('secrets')
      .orIgnore()
      .values(['tokens', 'files'].map((name) => ({ name, value: randomBytes(32).toString('hex') }))),
  );

function initializeDatabase(sqlite: Libsql.Database, storedVersion: number) {
  if (!storedVersion) {
    sqlite.exec(schema);
    seedDatabase();
  } else if (storedVersion < version) upgradeDatabase(sqlite, storedVersion);
  addSecrets();
  addMissingScores();
  // This is written at every start, so that a full or read-only disk is noticed right away.
  sqlite.exec(`PRAGMA user_version = ${version}`);
}

let currentDatabase: { sqlite: Libsql.Database; folder?: string; day: number };

/** Fills an empty database in memory. All later changes are in one transaction, so that `resetDatabase` can undo them. */
function fillMemory(sqlite: Libsql.Database) {
  setConnection({ sqlite });
  sqlite.exec('PRAGMA foreign_keys = ON; BEGIN');
  runInTransaction(() => initializeDatabase(sqlite, 0));
  sqlite.exec('SAVEPOINT fresh');
  return sqlite;
}

function openFile(folder: string) {
  const filePath = resolve(folder, 'catalogue.db');
  explainDiskErrors(filePath, () => createPrivateFile(folder, filePath));
  try {
    const sqlite = new Libsql(filePath, { timeout: 0 });
    const storedVersion = lockAndCheck(sqlite);
    // A cache of 64 MB halves the time that it takes to upgrade a large database, but would slow down the check above.
    sqlite.exec('PRAGMA cache_size = -64000');
    setConnection({ sqlite, file: filePath });
    sqlite.exec('PRAGMA foreign_keys = OFF'); // An upgrade may replace tables that others refer to.
    if (storedVersion && storedVersion < version)
      explainDiskErrors(filePath, () => vacuumDatabase(sqlite, storedVersion));
    explainDiskErrors(filePath, () => runInTransaction(() => initializeDatabase(sqlite, storedVersion)));
    sqlite.exec('PRAGMA foreign_keys = ON');
    return sqlite;
  } catch (error) {
    if (error instanceof DiskError) throw error;
    throw new Error(`${filePath} ${explainError(error as Error)}`, { cause: error });
  }
}

/** Opens the database in a folder, and creates or upgrades it if necessary. Without a folder, it's in memory. */
export function openDatabase(folder?: string) {
  const sqlite = folder ? openFile(folder) : fillMemory(new Libsql(':memory:'));
  currentDatabase = { sqlite, folder, day: daysAgo(0) };
  return sqlite;
}

/** Restores the initial data, for tests. */
export function resetDatabase() {
  const { sqlite, folder, day } = currentDatabase;
  if (folder) {
    sqlite.close();
    rmSync(resolve(folder, 'catalogue.db'));
    openDatabase(folder);
  } else if (day === daysAgo(0)) {
    sqlite.exec('ROLLBACK TO fresh');
    runInTransaction(() => {
      executeUpdate(db.deleteFrom('secrets'));
      addSecrets();
    });
  } else {
    // The dates of the sample data are relative to today, so it must be created again after midnight.
    sqlite.exec('ROLLBACK');
    fillMemory(sqlite);
    currentDatabase.day = daysAgo(0);
  }
}
