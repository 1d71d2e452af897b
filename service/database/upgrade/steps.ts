/** How an older database becomes one of today. */

import type Libsql from 'libsql';
import fromVersion1 from './fromVersion1.sql?raw';
import { upgradeFromVersion2 } from './fromVersion2';
import { upgradeFromVersion3 } from './fromVersion3';
import fromVersion4 from './fromVersion4.sql?raw';

type Step = (sqlite: Libsql.Database) => void;

/**
 * From each version to the next, beginning with version 1. A step runs once, on what the one before it has left, and for
 * years: it uses neither today's schema nor today's sample data. Once it is out there, it stays as it is.
 */
const steps: Step[] = [
  (sqlite) => sqlite.exec(fromVersion1),
  upgradeFromVersion2,
  upgradeFromVersion3,
  (sqlite) => sqlite.exec(fromVersion4),
];

/** Today's. */
export const version = 1 + steps.length;

/**
 * Comes before the steps, as no transaction can hold it: what was deleted before version 5 could be read still. It changes no
 * row, so whoever stops the upgrade, or has no room for it, goes on with the older service.
 */
export function clean(sqlite: Libsql.Database, found: number) {
  const advice = 'A large one takes minutes. Whoever stops this finds it as it was.';
  console.log(`Upgrading the database from version ${found} to ${version} … ${advice}`);
  sqlite.exec('VACUUM');
}

/**
 * Takes all steps that an older database lacks. Foreign keys are off meanwhile, or a table that is replaced would take along
 * all that refers to it; so a step sees to that by itself.
 */
export function upgradeDatabase(sqlite: Libsql.Database, found: number) {
  for (const step of steps.slice(found - 1)) step(sqlite);
  const [lost] = sqlite.prepare('PRAGMA foreign_key_check').all([]) as { table: string }[];
  if (lost) throw new Error(`${lost.table} refers to something that is gone`);
}
