import type Libsql from 'libsql';
import { catalogue } from '../catalogue';
import { comparable, lookOf } from '../text';
import { all, db, run } from './database';
import fromVersion1 from './version1.sql?raw';
import fromVersion2 from './version2.sql?raw';

/** Takes over an older database. The new tables are there, and hold the seed. */
export function takeOver(sqlite: Libsql.Database, version: number) {
  // What is said of something that is gone since is left out at the end.
  sqlite.exec('PRAGMA defer_foreign_keys = ON');
  if (version === 1) sqlite.exec(fromVersion1);
  sqlite.exec(fromVersion2);
  const lost = sqlite.prepare('PRAGMA foreign_key_check').all([]) as { table: string; rowid: number }[];
  for (const { table, rowid } of lost) sqlite.exec(`DELETE FROM "${table}" WHERE rowid = ${rowid}`);

  for (const { id, name, email } of all(
    db.selectFrom('users').select(['id', 'name', 'email']).where('nameKey', '=', ''),
  ))
    run(
      db
        .updateTable('users')
        .set({ nameKey: lookOf(name), emailKey: comparable(email) })
        .where('id', '=', id),
    );
  // Only those beyond the catalogue's own are kept.
  for (const { id, views } of catalogue.songbooks.values())
    run(
      db
        .updateTable('songbookViews')
        .set((book) => ({ views: book('views', '-', views) }))
        .where('songbook', '=', id),
    );
}
