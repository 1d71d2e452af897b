/*
 * Checks getMistakeSegments against a table of takes, with the resulting segments written as a
 * string of color names and pixel ranges.
 */
import { expect, test } from 'vitest';
import type { Mistake } from '@platform';
import { getMistakeSegments } from './mistakeSegments';

/**
 * The keys must match the returned color strings exactly. Any other color prints as "undefined"
 * and fails the comparison.
 */
const names: Record<string, string> = { 'rgb(255, 53, 66)': 'red', 'rgb(255, 147, 24)': 'orange', '#180036': 'good' };

/** A bar of 100 px for 100 s. */
test.each<[string, [start: number, duration: number, ...mistakes: Mistake[]][], string]>([
  ['a faultless take', [], 'good 0-100'],
  ['a wrong pitch', [[10, 10, 'PITCH_WRONG']], 'good 0-10, red 10-20, good 20-100'],
  ['only the first kind weighs', [[0, 100, 'OFFSET_LATE', 'PITCH_WRONG']], 'orange 0-100'],
  [
    'slight ones close together add up',
    [
      [0, 10, 'ONSET_LATE'],
      [21, 9, 'ONSET_LATE'],
    ],
    'red 0-30, good 30-100',
  ],
  [
    '12 px apart they stay two',
    [
      [0, 10, 'ONSET_LATE'],
      [22, 8, 'ONSET_LATE'],
    ],
    'orange 0-10, good 10-22, orange 22-30, good 30-100',
  ],
  ['a short one can be seen', [[50, 1, 'REST_MISSED']], 'good 0-50, orange 50-56, good 56-100'],
])('%s', (_, entries, drawn) => {
  const results = entries.map(([start, duration, ...mistakes]) => ({ start, duration, mistakes }));
  // With 100 px for 100 s, seconds and pixels are the same number, so a gap of 11 s is also 11 px.
  const segments = getMistakeSegments(results, 100, 100);
  // Prints the end instead of the width, so a hole or overlap between neighbors shows up as two
  // unequal numbers.
  expect(segments.map(({ left, width, color }) => `${names[color]} ${left}-${left + width}`).join(', ')).toBe(drawn);
});
