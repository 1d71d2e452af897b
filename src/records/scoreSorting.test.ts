/*
 * Sorts three scores whose one-letter titles, once joined, spell the resulting order.
 */
import { expect, test } from 'vitest';
import { sortScores, type TSortKindEnum, type TSortOrderEnum } from './scoreSorting';

/**
 * The creation dates are at three depths: directly in the score, in its `source` and in the source
 * of that. Newest first, 3, 2, 1 gives "bcA".
 */
const scores = [
  { title: 'b', dateUpdated: 2, source: { dateCreated: 3 } },
  { title: 'A', dateUpdated: 3, dateCreated: 1 },
  { title: 'c', dateUpdated: 1, source: { source: { dateCreated: 2 } } },
];

test.each<[TSortKindEnum | '', TSortOrderEnum | '', string]>([
  ['', '', 'bAc'],
  ['title', 'asc', 'Abc'],
  ['title', 'desc', 'cbA'],
  ['date_added', 'asc', 'bAc'],
  ['date_added', 'desc', 'cAb'],
  ['date_updated', 'asc', 'Abc'],
  ['date_updated', 'desc', 'cbA'],
  ['date_created', 'asc', 'bcA'],
])('sorting by "%s" in the order "%s" returns "%s"', (kind, order, titles) => {
  expect(
    sortScores(scores, kind, order)
      .map(({ title }) => title)
      .join(''),
  ).toBe(titles);
});
