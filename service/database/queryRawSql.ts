import type Libsql from 'libsql';

/** Runs a query that is written in SQL. Only for older schemas and SQLite's own tables, which have no types. */
export const queryRawSql = <Row extends unknown[]>(sqlite: Libsql.Database, query: string) =>
  sqlite.prepare(query).raw().all([]) as Row[];
