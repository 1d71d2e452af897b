import { expect, test } from 'vitest';
import { getNearestIndex } from './getNearestIndex';

test.each([
  ['half-way the lower one', 97.5, 0],
  ['near the middle', 340, 1],
  ['near the top', 350, 2],
])('%s', (_, height, index) => {
  expect(getNearestIndex([0, 195, 500], height)).toBe(index);
});
