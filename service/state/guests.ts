import type { Table } from './table';

const MOST_GUESTS = 5000;
/** So that room is made once in a while and not for each guest. */
const LEAVING = 500;

const isGuest = (key: string) => !key.startsWith('user/');

/** Puts in a visitor's row. Guests have no account that anybody could delete, so the newest take the place of the oldest. */
export function keepVisitor<Visitor extends string, Row>(table: Table<Visitor, Row>, visitor: Visitor, row: Row) {
  if (isGuest(visitor) && !table.has(visitor)) {
    const guests = [...table.keys()].filter(isGuest);
    const isFull = guests.length >= MOST_GUESTS;
    if (isFull) for (const old of guests.slice(0, LEAVING - MOST_GUESTS)) table.delete(old);
  }
  table.set(visitor, row);
}
