/*
 * Checks the order, separators and fallbacks of a score's summary words.
 */
import { expect, test } from 'vitest';
import { getSummaryWords } from './getSummaryWords';

test('the summary is split into words, and leaves out missing instruments', () => {
  // The nameless instrument must not leave a comma after "Drum".
  const instruments = [{ name: 'Flute' }, { name: 'Bass Drum' }, { name: '' }];
  expect(
    getSummaryWords({ rating: 4, hits: 1500, instrumentations: ['duet'], instruments, isOrigin: true }).join('|'),
  ).toBe('4.0|·|1.5K|views|·|Duet|·|Flute,|Bass|Drum|·|Original');
  // A missing rating still yields a dash, whereas missing instruments yield no separator either.
  expect(getSummaryWords({ hits: 0 })).toEqual(['-', '·', 'No', 'views']);
});
