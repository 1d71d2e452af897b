/** Upgrades databases of older versions. */

import type Libsql from 'libsql';
import fromVersion1 from './fromVersion1.sql?raw';
import { upgradeFromVersion2 } from './fromVersion2';
import { upgradeFromVersion3 } from './fromVersion3';
import fromVersion4 from './fromVersion4.sql?raw';

type Step = (sqlite: Libsql.Database) => void;

/**
 * Each step upgrades a database to the next version, starting from version 1. Steps stay in use for years, so they must
 * not depend on the current schema or sample data. Never change a step after its release.
 */
const steps: Step[] = [
  (sqlite) => sqlite.exec(fromVersion1),
  upgradeFromVersion2,
  upgradeFromVersion3,
  (sqlite) => sqlite.exec(fromVersion4),
];

/** Current version of the database. */
export const version = 1 + steps.length;

/**
 * Rewrites the file, since data that was deleted before version 5 can still be read in it. Runs before the upgrade,
 * because it can't be part of a transaction. If it fails or is stopped, the older service can still use the file.
 */
export function vacuumDatabase(sqlite: Libsql.Database, storedVersion: number) {
  const explanation = 'This can take a few minutes. If you stop it, your data stays as it was.';
  console.log(`Upgrading the database from version ${storedVersion} to ${version} … ${explanation}`);
  sqlite.exec('VACUUM');
}

/**
 * Runs the steps from `storedVersion` to the current one. Foreign keys must be off, because replacing a table would
 * delete all rows that refer to it. So a step that deletes rows must also delete the rows that refer to them.
 */
export function upgradeDatabase(sqlite: Libsql.Database, storedVersion: number) {
  for (const step of steps.slice(storedVersion - 1)) step(sqlite);
  const [orphan] = sqlite.prepare('PRAGMA foreign_key_check').all([]) as { table: string }[];
  if (orphan) throw new Error(`${orphan.table} refers to a row that doesn't exist`);
}
