import { expect, test } from 'vitest';
import { getPassageTimes } from './timeline';

test.each([
  ['a repeat inside it', '0123234', 1, 4, '123234'],
  ['the end of a repeat', '01230123456', 2, 5, '2345'],
  ['the first ending of a repeat and the bars after it', '012013456', 2, 5, '345'],
])('a passage with %s only has its own bars', (_, order, first, last, expected) => {
  const bars = Array.from(order, (index, i) => ({ index: Number(index), quarter: i, sec: i }));
  const timeline = { notes: [], bars, tempos: [], endQuarter: bars.length, duration: bars.length };
  expect(order.slice(...getPassageTimes(timeline, { first, last }))).toBe(expected);
});
