/** The database: queries are built by Kysely, and run here and now. */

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

/** Kysely's own way to run a query waits, and others would write meanwhile. */
class NoDriver extends DummyDriver {
  override acquireConnection(): never {
    throw new Error('Run queries with all, first or run');
  }
}

/** Builds queries, typed by the schema. */
export const db = new Kysely<Tables>({
  dialect: {
    createAdapter: () => new SqliteAdapter(),
    createDriver: () => new NoDriver(),
    createIntrospector: (builder) => new SqliteIntrospector(builder),
    createQueryCompiler: () => new SqliteQueryCompiler(),
  },
});

/** A query that finds rows of some kind. */
export type Query<Found> = SelectQueryBuilder<Tables, keyof Tables, Found>;

/** Its message says all that there is to say. */
export class DiskRefusal extends Error {}

/** An open database, and the file that it lies in. */
export type Connection = { sqlite: Libsql.Database; file?: string };

let connection: Connection;
/** By their SQL: to prepare a query takes longer than to run it. */
const statements = new Map<string, Libsql.Statement>();
const MOST_STATEMENTS = 1000;

/** From now on all queries go there. */
export function setConnection(opened: Connection) {
  connection = opened;
  statements.clear();
}

function statementFor(query: string, make = (text: string) => connection.sqlite.prepare(text)) {
  let statement = statements.get(query);
  if (!statement) {
    if (statements.size >= MOST_STATEMENTS) statements.clear();
    statement = make(query);
    statements.set(query, statement);
  }
  return statement;
}

/** From SQLite, and from the file system. */
const refusals = /^(SQLITE_(FULL|IOERR|READONLY|CANTOPEN)|E[A-Z]+$)/;

/** Says in our words that the disk refuses. */
export function explainDiskErrors<Result>(file: string | undefined, work: () => Result): Result {
  try {
    return work();
  } catch (error) {
    const { code = '', message } = error as NodeJS.ErrnoException;
    if (!refusals.test(code)) throw error;
    const [reason] = message.split(',');
    const advice = 'Is its disk full, or its folder read-only? DATA_DIR can name another.';
    throw new DiskRefusal(`${file} can't be written (${reason}). ${advice}`, { cause: error });
  }
}

function toStored(value: unknown) {
  // The library can't read past a zero byte.
  if (typeof value === 'string') return value.replaceAll('\0', '');
  return Array.isArray(value) ? JSON.stringify(value) : value;
}

/** All rows come in one text: the library takes three times as long to make an object of each. */
function prepareReading(query: string) {
  const columns = connection.sqlite.prepare(query).columns();
  const fields = columns.map(({ name }) => `'${name}', "${name}"`).join();
  return connection.sqlite.prepare(`SELECT json_group_array(json_object(${fields})) FROM (${query})`).raw();
}

function read<Found>(query: string, values: readonly unknown[]) {
  const [rows] = statementFor(query, prepareReading).get(values.map(toStored)) as [string];
  return JSON.parse(rows) as Found[];
}

/** All rows that a query finds. */
export function queryRows<Found>(query: Compilable<Found>): Found[] {
  const { sql: text, parameters } = query.compile();
  return read(text, parameters);
}

export const queryFirstRow = <Found>(query: Compilable<Found>): Found | undefined => queryRows(query)[0];

/**
 * A query that is built once, for whatever one reply asks dozens of times: to build it takes longer than to run it. Its
 * values may only stand where values stand.
 */
export function prepareQuery<Values extends unknown[], Found>(
  build: (...values: Values) => Compilable<Found>,
): (...values: Values) => Found[] {
  const places = Array.from({ length: build.length }, () => Symbol('value'));
  const { sql: text, parameters } = build(...(places as unknown[] as Values)).compile();
  const order = parameters.map((parameter) => places.indexOf(parameter as symbol));
  return (...values) =>
    read(
      text,
      parameters.map((parameter, i) => (order[i]! < 0 ? parameter : values[order[i]!])),
    );
}

function write(query: string, values: readonly unknown[]): number {
  if (!isWriting) throw new Error('Data is changed within a transaction only');
  const { changes } = explainDiskErrors(connection.file, () => statementFor(query).run(values.map(toStored)));
  isChanged ||= changes > 0;
  return changes;
}

/** Changes something, and says how many rows. */
export function executeUpdate(query: Compilable<unknown>): number {
  const { sql: text, parameters } = query.compile();
  return write(text, parameters);
}

/** How many rows a query would find. */
export const countRows = (query: Query<unknown>): number =>
  queryFirstRow(db.selectFrom(query.clearOrderBy().as('rows')).select(({ fn }) => fn.countAll<number>().as('count')))!
    .count;

/** For `where('id', 'in', toSqlList(ids))`: however many there are, it stays one query. */
export const toSqlList = (values: readonly number[]) => sql<number>`(SELECT value FROM json_each(${values}))`;

let isWriting = false;
let isChanged = false;

/** Whether the transaction under way has changed anything. */
export const hasUncommittedChanges = () => isWriting && isChanged;

/**
 * Does a piece of work on the data, all or nothing: when the work throws or the disk refuses it, all is as before. It waits
 * for nothing, so nobody else reads or undoes half of it. Within another it is a part of that.
 */
export function runInTransaction<Result>(work: () => Result): Result {
  if (isWriting) return work();
  const { sqlite, file } = connection;
  // What lies in memory is all one transaction, which a reset takes back.
  const [begin, commit, undo] = file
    ? ['BEGIN', 'COMMIT', 'ROLLBACK']
    : ['SAVEPOINT work', 'RELEASE work', 'ROLLBACK TO work; RELEASE work'];
  [isWriting, isChanged] = [true, false];
  try {
    sqlite.exec(begin!);
    const result = work();
    explainDiskErrors(file, () => sqlite.exec(commit!));
    return result;
  } catch (error) {
    // SQLite has taken it back by itself when its disk is full.
    if (sqlite.inTransaction) sqlite.exec(undo!);
    throw error;
  } finally {
    isWriting = false;
  }
}

/** For what a reader or a session leaves behind: both go on when the disk refuses it. Within a transaction it is a part of that. */
export function tryTransaction(work: () => void) {
  if (isWriting) return work();
  try {
    runInTransaction(work);
  } catch (error) {
    if (!(error instanceof DiskRefusal)) throw error;
    console.error(error.message);
  }
}

/** Puts in many rows at once. All have the fields of the first; what the table has no column for is left out. */
export function insertAll<Table extends keyof Tables>(table: Table, rows: NewRow<Table>[]) {
  if (!rows.length) return;
  const columns = Object.keys(rows[0]!).filter((name) => name in tables[table]);
  const values = columns.map((name) => `value ->> '${name}'`);
  write(`INSERT INTO ${table} (${columns.join()}) SELECT ${values.join()} FROM json_each(?)`, [rows]);
}

/** The last id that was given. */
export const getLastId = (): number => queryFirstRow(db.selectFrom('lastId').select('id'))!.id;

/** An id for anything new, never the same twice. */
export function createId(): number {
  executeUpdate(db.updateTable('lastId').set((last) => ({ id: last('id', '+', 1) })));
  return getLastId();
}

/** A key that only this service knows. */
export const getSecret = (name: 'tokens' | 'files'): string =>
  queryFirstRow(db.selectFrom('secrets').select('value').where('name', '=', name))!.value;
