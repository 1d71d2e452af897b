/*
 * Compares a lookup's answers before and after the same work on its table, first undone by a
 * throw, then kept.
 */
import { expect, test } from 'vitest';
import { lookup } from './lookup';
import { Table } from './table';
import { undoable } from './undo';

test('a lookup keeps up with every change, and with those that are taken back', () => {
  const table = new Table<number, { likes: Set<string> }>([
    [1, { likes: new Set(['tea']) }],
    [2, { likes: new Set(['tea', 'cake']) }],
  ]);
  const fansOf = lookup(table, ({ likes }) => likes);
  // The undo reports row 2 before row 1, so "tea" would then list them in that order.
  const fans = () => ['tea', 'cake', 'nuts'].map((value) => [...fansOf(value)].sort((a, b) => a - b));
  const before = fans();
  expect(before).toEqual([[1, 2], [2], []]);

  const work = () => {
    table.get(1)!.likes.delete('tea');
    table.get(1)!.likes.add('nuts');
    table.delete(2);
    table.set(3, { likes: new Set(['cake']) });
    // Asking here indexes the changed rows, so the undo must report them again or these answers
    // would stay.
    return fans();
  };
  const refused = () => {
    work();
    throw new Error('The disk is full');
  };
  expect(() => undoable(refused)).toThrow();
  expect(fans()).toEqual(before);
  expect(undoable(work)).toEqual([[], [3], [1]]);
});
