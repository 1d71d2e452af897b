import Libsql from 'libsql';
import { queryRawSql } from '../queryRawSql';
import sql from './fromVersion2.sql?raw';

/** Tables and sample data as a new database of version 3 had them. */
function addTables(sqlite: Libsql.Database) {
  const fresh = new Libsql('service/database/upgrade/version3.db');
  const definitions = queryRawSql<[type: string, name: string, sql: string]>(
    fresh,
    "SELECT type, name, sql FROM sqlite_schema WHERE sql IS NOT NULL AND name NOT LIKE 'sqlite_%'",
  );
  // Tables come first, and triggers last: they would count anew what is counted already.
  for (const [type, name, definition] of definitions) {
    sqlite.exec(definition);
    if (type !== 'table') continue;
    const columns = queryRawSql<[string]>(
      fresh,
      `SELECT format('"%w"', name) FROM pragma_table_info('${name}')`,
    ).flat();
    const [[rows]] = queryRawSql(fresh, `SELECT json_group_array(json_array(${columns.join()})) FROM ${name}`) as [
      [string],
    ];
    const values = columns.map((_, i) => `value ->> ${i}`);
    sqlite.prepare(`INSERT INTO ${name} (${columns.join()}) SELECT ${values.join()} FROM json_each(?)`).run([rows]);
  }
  fresh.close();
}

/** What is said of something that is gone since. */
function leaveOutLost(sqlite: Libsql.Database) {
  const find = () => queryRawSql<[table: string, row: number]>(sqlite, 'PRAGMA foreign_key_check');
  for (let lost = find(); lost.length; lost = find())
    for (const [table, row] of lost) sqlite.exec(`DELETE FROM "${table}" WHERE rowid = ${row}`);
}

/**
 * JSON can hold half a character, as of an emoji that was cut, and a zero byte. SQLite would store both, and the library
 * can't read them.
 */
function makeTextsWhole(sqlite: Libsql.Database) {
  const makeWhole = (json: string) =>
    json.replace(/\\(\\|u0000|ud[89a-f]..)/g, (escaped, code: string) =>
      code === '\\' ? escaped : code === 'u0000' ? '' : '\ufffd',
    );
  const odd = String.raw`SELECT rowid, key, value FROM rows WHERE value IS NOT NULL AND key || value GLOB '*\u[0d]*'`;
  // Two that differed in nothing else are one now.
  const put = sqlite.prepare('UPDATE OR REPLACE rows SET key = ?, value = ? WHERE rowid = ?');
  for (const [row, key, value] of queryRawSql<[number, string, string]>(sqlite, odd))
    put.run([makeWhole(key), makeWhole(value), row]);
}

/** Version 2 kept lists of JSON: whatever had changed since the sample data. */
export function upgradeFromVersion2(sqlite: Libsql.Database) {
  makeTextsWhole(sqlite);
  addTables(sqlite);
  sqlite.exec(sql);
  leaveOutLost(sqlite);
}
