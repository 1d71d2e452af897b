import { expect, test } from 'vitest';
import { measureClickDelay } from './attacks';

const clickTimes = [0, 0.4, 0.8, 1.2, 1.6, 2, 2.4, 2.8];

test.each([
  ['measured if they come from a speaker', clickTimes.map((click, i) => click + 0.12 + (i % 3) / 100), 0.13],
  [
    'measured even if a cough covers some of them',
    [...clickTimes.slice(0, 5).map((click) => click + 0.2), 2.03, 2.75],
    0.2,
  ],
  ['undefined if only a cough is recorded', [1.33, 1.41], undefined],
  [
    'undefined if only the user’s playing is recorded',
    [0.1, 0.35, 0.6, 0.85, 1.1, 1.35, 1.6, 1.85, 2.1, 2.35, 2.6, 2.85],
    undefined,
  ],
])('the delay of the calibration clicks is %s', (_, onsets, delay) => {
  const measuredDelay = measureClickDelay(clickTimes, onsets);
  if (delay === undefined) expect(measuredDelay).toBeUndefined();
  else expect(measuredDelay).toBeCloseTo(delay, 2);
});
