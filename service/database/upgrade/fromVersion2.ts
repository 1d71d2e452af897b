import Libsql from 'libsql';
import { queryRawSql } from '../queryRawSql';
import sql from './fromVersion2.sql?raw';

/** Adds the tables and the sample data of a new version 3 database. */
function addTables(sqlite: Libsql.Database) {
  const templateDatabase = new Libsql('service/database/upgrade/version3.db');
  const definitions = queryRawSql<[type: string, name: string, sql: string]>(
    templateDatabase,
    "SELECT type, name, sql FROM sqlite_schema WHERE sql IS NOT NULL AND name NOT LIKE 'sqlite_%'",
  );
  // Tables come first and triggers last. Otherwise, the triggers would count the inserted rows a second time.
  for (const [type, name, definition] of definitions) {
    sqlite.exec(definition);
    if (type !== 'table') continue;
    const columns = queryRawSql<[string]>(
      templateDatabase,
      `SELECT format('"%w"', name) FROM pragma_table_info('${name}')`,
    ).flat();
    const [[rowsJson]] = queryRawSql(
      templateDatabase,
      `SELECT json_group_array(json_array(${columns.join()})) FROM ${name}`,
    ) as [[string]];
    const valueExpressions = columns.map((_, i) => `value ->> ${i}`);
    sqlite
      .prepare(`INSERT INTO ${name} (${columns.join()}) SELECT ${valueExpressions.join()} FROM json_each(?)`)
      .run([rowsJson]);
  }
  templateDatabase.close();
}

/** Deletes rows that refer to deleted rows, until none are left. */
function deleteOrphans(sqlite: Libsql.Database) {
  const findOrphans = () => queryRawSql<[table: string, row: number]>(sqlite, 'PRAGMA foreign_key_check');
  for (let orphans = findOrphans(); orphans.length; orphans = findOrphans())
    for (const [table, rowId] of orphans) sqlite.exec(`DELETE FROM "${table}" WHERE rowid = ${rowId}`);
}

/** Repairs texts with a zero byte or half an emoji, which JSON can contain, but libsql can't read. */
function repairTexts(sqlite: Libsql.Database) {
  const repairText = (json: string) =>
    json.replace(/\\(\\|u0000|ud[89a-f]..)/g, (escaped, code: string) =>
      code === '\\' ? escaped : code === 'u0000' ? '' : '\ufffd',
    );
  const brokenRowsQuery = String.raw`SELECT rowid, key, value FROM rows WHERE value IS NOT NULL AND key || value GLOB '*\u[0d]*'`;
  // If two keys only differ in these characters, one row replaces the other.
  const updateStatement = sqlite.prepare('UPDATE OR REPLACE rows SET key = ?, value = ? WHERE rowid = ?');
  for (const [rowId, key, value] of queryRawSql<[number, string, string]>(sqlite, brokenRowsQuery))
    updateStatement.run([repairText(key), repairText(value), rowId]);
}

/** Converts the data of version 2, which stored all changes to the sample data as JSON. */
export function upgradeFromVersion2(sqlite: Libsql.Database) {
  repairTexts(sqlite);
  addTables(sqlite);
  sqlite.exec(sql);
  deleteOrphans(sqlite);
}
