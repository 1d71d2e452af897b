import { expect, test } from 'vitest';
import { findLoopBars, getPassageTimes, type Timeline } from './timeline';

/** Creates a timeline from the indexes of the played bars. Each bar lasts a second. */
function createTimeline(order: string): Timeline {
  const bars = Array.from(order, (index, i) => ({ index: Number(index), quarter: i, sec: i }));
  return { notes: [], bars, tempos: [], endQuarter: bars.length, duration: bars.length };
}

test.each([
  ['a repeat inside it', '0123234', 1, 4, '123234'],
  ['the end of a repeat', '01230123456', 2, 5, '2345'],
  ['the first ending of a repeat and the bars after it', '012013456', 2, 5, '345'],
])('a passage with %s only has its own bars', (_, order, first, last, expected) => {
  expect(order.slice(...getPassageTimes(createTimeline(order), { first, last }))).toBe(expected);
});

test.each([
  ['at the end of a repeat', '0123012345', 3, '345'],
  ['in a first ending', '0123401256', 3, '234'],
  ['in the last bar', '012', 2, '2'],
  ['in a coda after a bar that is never played', '01231256', 7, '6'],
])('a loop that is switched on %s contains the current bar', (_, order, sec, expected) => {
  const timeline = createTimeline(order);
  expect(order.slice(...getPassageTimes(timeline, findLoopBars(timeline, sec, 3)))).toBe(expected);
});
