/*
 * Checks getTimelineSegments from note results to finished segments, including joining, coloring,
 * minimum width and the filled gaps. The expected strings list the segments from left to right, so
 * their order is tested too.
 */
import { expect, test } from 'vitest';
import type { Mistake } from '@platform';
import { getTimelineSegments } from './timelineSegments';

/**
 * Looked up by exact string, so a change of notation, such as hex for rgb, fails the tests even if
 * the color looks the same.
 */
const nameByColor: Record<string, string> = {
  'rgb(255, 53, 66)': 'red',
  'rgb(255, 147, 24)': 'orange',
  '#180036': 'good',
};

/** The timeline is 100 px wide and stands for 100 s. */
test.each<[string, [start: number, duration: number, ...mistakes: Mistake[]][], string]>([
  ['a take without mistakes in one color', [], 'good 0-100'],
  ['a wrong pitch in red', [[10, 10, 'PITCH_WRONG']], 'good 0-10, red 10-20, good 20-100'],
  ['only the first kind of mistake in a passage', [[0, 100, 'OFFSET_LATE', 'PITCH_WRONG']], 'orange 0-100'],
  [
    'slight mistakes close together as a serious one',
    [
      [0, 10, 'ONSET_LATE'],
      [21, 9, 'ONSET_LATE'],
    ],
    'red 0-30, good 30-100',
  ],
  [
    'slight mistakes 12 px apart as two',
    [
      [0, 10, 'ONSET_LATE'],
      [22, 8, 'ONSET_LATE'],
    ],
    'orange 0-10, good 10-22, orange 22-30, good 30-100',
  ],
  ['a short mistake wide enough to be seen', [[50, 1, 'REST_MISSED']], 'good 0-50, orange 50-56, good 56-100'],
])('the timeline shows %s', (_, entries, expected) => {
  const results = entries.map(([start, duration, ...mistakes]) => ({ start, duration, mistakes }));
  // One pixel per second puts the joining limit at 12 s. Late onsets weigh 3 each: a gap of 11
  // joins two into 6, which counts as severe, while a gap of 12 leaves two minor ones.
  const segments = getTimelineSegments(results, 100, 100);
  expect(segments.map(({ left, width, color }) => `${nameByColor[color]} ${left}-${left + width}`).join(', ')).toBe(
    expected,
  );
});
