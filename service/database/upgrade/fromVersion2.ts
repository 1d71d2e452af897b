import Libsql from 'libsql';
import { catalogue } from '../../catalogue';
import { comparable, lookOf } from '../../text';
import sql from './fromVersion2.sql?raw';

const ask = <Row extends unknown[]>(sqlite: Libsql.Database, query: string) =>
  sqlite.prepare(query).raw().all([]) as Row[];

/** Tables and sample data as a new database of version 3 had them. */
function addTables(sqlite: Libsql.Database) {
  const fresh = new Libsql('service/database/upgrade/version3.db');
  const definitions = ask<[type: string, name: string, sql: string]>(
    fresh,
    "SELECT type, name, sql FROM sqlite_schema WHERE sql IS NOT NULL AND name NOT LIKE 'sqlite_%'",
  );
  // Tables come first, and triggers last: they would count anew what is counted already.
  for (const [type, name, definition] of definitions) {
    sqlite.exec(definition);
    if (type !== 'table') continue;
    const columns = ask<[string]>(fresh, `SELECT format('"%w"', name) FROM pragma_table_info('${name}')`).flat();
    const [[rows]] = ask(fresh, `SELECT json_group_array(json_array(${columns.join()})) FROM ${name}`) as [[string]];
    const values = columns.map((_, i) => `value ->> ${i}`);
    sqlite.prepare(`INSERT INTO ${name} (${columns.join()}) SELECT ${values.join()} FROM json_each(?)`).run([rows]);
  }
  fresh.close();
}

/** What is said of something that is gone since. */
function leaveOutLost(sqlite: Libsql.Database) {
  const find = () => ask<[table: string, row: number]>(sqlite, 'PRAGMA foreign_key_check');
  for (let lost = find(); lost.length; lost = find())
    for (const [table, row] of lost) sqlite.exec(`DELETE FROM "${table}" WHERE rowid = ${row}`);
}

/** Version 2 kept lists of JSON: whatever had changed since the sample data. */
export function fromVersion2(sqlite: Libsql.Database) {
  addTables(sqlite);
  sqlite.exec(sql);
  leaveOutLost(sqlite);

  const setKeys = sqlite.prepare('UPDATE users SET nameKey = ?, emailKey = ? WHERE id = ?');
  for (const [id, name, email] of ask<[number, string, string]>(
    sqlite,
    "SELECT id, name, email FROM users WHERE nameKey = ''",
  ))
    setKeys.run([lookOf(name), comparable(email), id]);
  // Only those beyond the catalogue's own are kept.
  const takeOff = sqlite.prepare('UPDATE songbookViews SET views = views - ? WHERE songbook = ?');
  for (const { id, views } of catalogue.songbooks.values()) takeOff.run([views, id]);
}
