import { db, executeUpdate } from '../database/database';
import type { NewRow, Tables } from '../database/schema';
import { done } from '../http/idempotency';
import type { Call, createRouter } from '../http/request';

/** The name of a table, and a row for it. */
type Entry = { [Table in keyof Tables]: [Table, NewRow<Table>] }[keyof Tables];

/**
 * Adds a POST that stores the entry of `getEntry`, unless it's there already, and a DELETE that removes it. The entry
 * must only have the columns that identify the row, because the DELETE compares all of them.
 */
export function addToggle(routes: ReturnType<typeof createRouter>, path: string, getEntry: (c: Call) => Entry) {
  routes.post(path, (c) => {
    const [table, row] = getEntry(c);
    executeUpdate(db.insertInto(table).orIgnore().values(row));
    return done(c);
  });
  routes.delete(path, (c) => {
    const [table, row] = getEntry(c);
    executeUpdate(db.deleteFrom(table).where((eb) => eb.and(row)));
    return done(c);
  });
}
