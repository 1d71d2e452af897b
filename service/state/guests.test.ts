/*
 * Fills a table past the limit inside one undoable, as a table refuses changes outside one, and
 * checks which rows stay.
 */
import { expect, test } from 'vitest';
import { keepVisitor } from './guests';
import { Table } from './table';
import { undoable } from './undo';

test('the newest few thousand guests are remembered, and every user', () => {
  const table = new Table<string, number>();
  undoable(() => {
    for (let i = 0; i < 6000; i++) keepVisitor(table, i % 1000 ? `client/${i}` : `user/${i}`, i);
  });
  const kept = [...table.values()];
  const [users, guests] = [kept.filter((i) => i % 1000 === 0), kept.filter((i) => i % 1000)];
  expect(users).toEqual([0, 1000, 2000, 3000, 4000, 5000]);
  expect(guests.length).toBeGreaterThan(4000);
  expect(guests.length).toBeLessThanOrEqual(5000);
  // The guests kept run unbroken from 1002 to 5999, with four users' numbers in between.
  expect(guests.at(-1)! - guests[0]!).toBeLessThan(5010);
});
