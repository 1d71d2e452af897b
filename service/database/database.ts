/** Access to the database. Kysely builds the queries, and the functions below run them synchronously. */

import {
  type Compilable,
  DummyDriver,
  Kysely,
  type SelectQueryBuilder,
  sql,
  SqliteAdapter,
  SqliteIntrospector,
  SqliteQueryCompiler,
} from 'kysely';
import type Libsql from 'libsql';
import { type NewRow, type Tables, tables } from './schema';

/** Rejects Kysely's own `execute`, because it's asynchronous: other requests could change data in the meantime. */
class NoDriver extends DummyDriver {
  override acquireConnection(): never {
    throw new Error('Run queries with queryRows, queryFirstRow or executeUpdate');
  }
}

/** Builds queries with the types of the schema. */
export const db = new Kysely<Tables>({
  dialect: {
    createAdapter: () => new SqliteAdapter(),
    createDriver: () => new NoDriver(),
    createIntrospector: (builder) => new SqliteIntrospector(builder),
    createQueryCompiler: () => new SqliteQueryCompiler(),
  },
});

export type Query<Row> = SelectQueryBuilder<Tables, keyof Tables, Row>;

/** Thrown if writing to the disk fails. The message explains the problem, so no stack trace needs to be logged. */
export class DiskError extends Error {}

/** An open database. `file` is its path, or undefined if it's in memory. */
export type Connection = { sqlite: Libsql.Database; file?: string };

let connection: Connection;
/** Prepared statements by their SQL. They are reused, since preparing one takes longer than running it. */
const statements = new Map<string, Libsql.Statement>();

/** Sets the database that all following queries use. */
export function setConnection(newConnection: Connection) {
  connection = newConnection;
  statements.clear();
}

function getStatement(queryText: string, prepare = (text: string) => connection.sqlite.prepare(text)) {
  let statement = statements.get(queryText);
  if (!statement) statements.set(queryText, (statement = prepare(queryText)));
  return statement;
}

/** Matches the codes of disk errors from SQLite and from the file system. */
const diskErrorPattern = /^(SQLITE_(FULL|IOERR|READONLY|CANTOPEN)|E[A-Z]+$)/;

/** Runs `work` and turns disk errors into a `DiskError`, which says what to do. */
export function explainDiskErrors<Result>(filePath: string | undefined, work: () => Result): Result {
  try {
    return work();
  } catch (error) {
    const { code = '', message } = error as NodeJS.ErrnoException;
    if (!diskErrorPattern.test(code)) throw error;
    const [reason] = message.split(',');
    const advice = 'Is the disk full, or the folder read-only? You can set DATA_DIR to another folder.';
    throw new DiskError(`${filePath} can't be written (${reason}). ${advice}`, { cause: error });
  }
}

const toSqlValue = (value: unknown) => (Array.isArray(value) ? JSON.stringify(value) : value);

/**
 * Prepares a query to return all rows as JSON, because libsql takes three times as long to create objects. The JSON is a
 * BLOB, because libsql crashes the process if a damaged text is no longer valid UTF-8.
 */
function prepareJsonQuery(queryText: string) {
  const columns = connection.sqlite.prepare(queryText).columns();
  const rowJson = `json_object(${columns.map(({ name }) => `'${name}', "${name}"`).join()})`;
  return connection.sqlite.prepare(`SELECT CAST(json_group_array(${rowJson}) AS BLOB) FROM (${queryText})`).raw();
}

function readRows<Row>(queryText: string, values: readonly unknown[]) {
  const [json] = getStatement(queryText, prepareJsonQuery).get(values.map(toSqlValue)) as [Buffer];
  return JSON.parse(json.toString()) as Row[];
}

export function queryRows<Row>(query: Compilable<Row>): Row[] {
  const { sql: text, parameters } = query.compile();
  return readRows(text, parameters);
}

export const queryFirstRow = <Row>(query: Compilable<Row>): Row | undefined => queryRows(query)[0];

/**
 * Builds a query once and returns a function that runs it. Use it if a reply runs the same query dozens of times, since
 * building a query takes longer than running it. `buildQuery` can only use its arguments as values in the query.
 */
export function prepareQuery<Values extends unknown[], Row>(
  buildQuery: (...values: Values) => Compilable<Row>,
): (...values: Values) => Row[] {
  const placeholders = Array.from({ length: buildQuery.length }, () => Symbol('value'));
  const { sql: text, parameters } = buildQuery(...(placeholders as unknown[] as Values)).compile();
  const valueIndexes = parameters.map((parameter) => placeholders.indexOf(parameter as symbol));
  return (...values) =>
    readRows(
      text,
      parameters.map((parameter, i) => (valueIndexes[i]! < 0 ? parameter : values[valueIndexes[i]!])),
    );
}

function runStatement(queryText: string, values: readonly unknown[]): number {
  if (!isInTransaction) throw new Error('Data can only be changed in a transaction');
  return explainDiskErrors(connection.file, () => getStatement(queryText).run(values.map(toSqlValue))).changes;
}

/** Runs an INSERT, UPDATE or DELETE, and returns the number of changed rows. */
export function executeUpdate(query: Compilable<unknown>): number {
  const { sql: text, parameters } = query.compile();
  return runStatement(text, parameters);
}

export const countRows = (query: Query<unknown>): number =>
  queryFirstRow(db.selectFrom(query.clearOrderBy().as('rows')).select(({ fn }) => fn.countAll<number>().as('count')))!
    .count;

/** Creates a list for `where('id', 'in', …)`. Its SQL is the same for any length, so the statement is reused. */
export const toSqlList = (values: readonly number[]) => sql<number>`(SELECT value FROM json_each(${values}))`;

let isInTransaction = false;

/**
 * Runs `work` in a transaction, which is rolled back if `work` throws or writing to the disk fails. If `work` is async,
 * the transaction ends at its first `await`, so that it never contains changes of other requests. Inside another
 * transaction, `work` becomes part of that one.
 */
export function runInTransaction<Result>(work: () => Result): Result {
  if (isInTransaction) return work();
  const { sqlite, file } = connection;
  // A database in memory always has an open transaction, which `resetDatabase` rolls back. So this one is nested.
  const [begin, commit, rollback] = file
    ? ['BEGIN', 'COMMIT', 'ROLLBACK']
    : ['SAVEPOINT work', 'RELEASE work', 'ROLLBACK TO work; RELEASE work'];
  isInTransaction = true;
  try {
    sqlite.exec(begin);
    const result = work();
    explainDiskErrors(file, () => sqlite.exec(commit));
    return result;
  } catch (error) {
    // SQLite rolls back by itself when the disk is full.
    if (sqlite.inTransaction) sqlite.exec(rollback);
    throw error;
  } finally {
    isInTransaction = false;
  }
}

/**
 * Like `runInTransaction`, but only logs disk errors, so that users can still sign in and read when the disk is full.
 * Inside another transaction, disk errors are thrown.
 */
export function tryTransaction(work: () => void) {
  if (isInTransaction) return work();
  try {
    runInTransaction(work);
  } catch (error) {
    if (!(error instanceof DiskError)) throw error;
    console.error(error.message);
  }
}

/** Inserts many rows at once. All must have the same fields as the first. Ignores fields without a column. */
export function insertAll<Table extends keyof Tables>(table: Table, rows: NewRow<Table>[]) {
  if (!rows.length) return;
  const columns = Object.keys(rows[0]!).filter((name) => name in tables[table]);
  const values = columns.map((name) => `value ->> '${name}'`);
  runStatement(`INSERT INTO ${table} (${columns.join()}) SELECT ${values.join()} FROM json_each(?)`, [rows]);
}

export const getLastCreatedId = (): number => queryFirstRow(db.selectFrom('lastId').select('id'))!.id;

/** Creates an id for a new user, comment, review or set. Ids are never reused, not even in another table. */
export function createId(): number {
  executeUpdate(db.updateTable('lastId').set((eb) => ({ id: eb('id', '+', 1) })));
  return getLastCreatedId();
}

/** Returns a secret key, which was created at random for this database. */
export const getSecret = (name: 'tokens' | 'files'): string =>
  queryFirstRow(db.selectFrom('secrets').select('value').where('name', '=', name))!.value;
