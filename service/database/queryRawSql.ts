import type Libsql from 'libsql';

/** The rows that SQL of any kind finds: for what lies outside of today's schema. */
export const queryRawSql = <Row extends unknown[]>(sqlite: Libsql.Database, query: string) =>
  sqlite.prepare(query).raw().all([]) as Row[];
