/*
 * Checks which snap point is chosen at and around the halfway heights.
 */
import { expect, test } from 'vitest';
import { getNearestIndex } from './getNearestIndex';

// Halfway between 195 and 500 is 347.5, so 340 and 350 lie on either side.
test.each([
  ['the lower point if the height is halfway', 97.5, 0],
  ['the middle point just below the halfway height', 340, 1],
  ['the top point just above the halfway height', 350, 2],
])('getNearestIndex returns %s', (_, height, index) => {
  expect(getNearestIndex([0, 195, 500], height)).toBe(index);
});
