import { expect, test } from 'vitest';
import { sampleScore } from './sampleScore';
import { scoreInfo } from './scoreInfo';

test.each([
  ['4', '4', [{ measure: 0, beat: 1, length: 4 }]],
  ['6', '8', [{ measure: 0, beat: 1.5, length: 3 }]],
  ['1000000000', '4', []],
  ['4', '1000000000', []],
  ['4', '0', []],
])('the beats of %s/%s', (beats, type, meters) => {
  const time = `<beats>${beats}</beats><beat-type>${type}</beat-type>`;
  expect(scoreInfo(sampleScore({ bars: 2 }).replace('<beats>4</beats><beat-type>4</beat-type>', time)).meters).toEqual(
    meters,
  );
});
