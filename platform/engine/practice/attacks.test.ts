import { expect, test } from 'vitest';
import { delayBetween } from './attacks';

const clicks = [0, 0.4, 0.8, 1.2, 1.6, 2, 2.4, 2.8];

test.each([
  ['clicks that come out of a loudspeaker', clicks.map((click, i) => click + 0.12 + (i % 3) / 100), 0.13],
  ['clicks that a cough covers half-way', [...clicks.slice(0, 5).map((click) => click + 0.2), 2.03, 2.75], 0.2],
  ['a cough, while the clicks are in the headphones', [1.33, 1.41], undefined],
  ['somebody who plays meanwhile', [0.1, 0.35, 0.6, 0.85, 1.1, 1.35, 1.6, 1.85, 2.1, 2.35, 2.6, 2.85], undefined],
])('the delay of %s', (_, heard, delay) => {
  const found = delayBetween(clicks, heard);
  if (delay === undefined) expect(found).toBeUndefined();
  else expect(found).toBeCloseTo(delay, 2);
});
