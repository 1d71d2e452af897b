import { expect, test } from 'vitest';
import { readScore } from '../score/score';
import { createMeterXml, createNoteXml, createScoreXml } from '../score/testScores';
import { getBeats } from './beats';
import { createTimeline } from './performance';

const REPEAT_START = '<barline location="left"><repeat direction="forward"/></barline>';
const REPEAT = '<barline><repeat direction="backward"/></barline>';
const createBarXml = (quarters: number) => createNoteXml('C4', quarters * 12);

test.each<[string, string[], string]>([
  [
    'the pickup of a jig completes the last bar before the repeat',
    [createMeterXml(6, 8) + createBarXml(0.5), createBarXml(3), createBarXml(2.5) + REPEAT],
    '0.5! 2 3.5! 5 6.5! 8 9.5! 11',
  ],
  [
    'a repeat sign divides a bar',
    [createMeterXml(3, 4) + createBarXml(3), createBarXml(2) + REPEAT, createBarXml(1), createBarXml(3)],
    '0! 1 2 3! 4 5! 6 7 8! 9 10 11! 12 13',
  ],
  [
    'a pickup is repeated after a full bar',
    [createMeterXml(6, 8) + createBarXml(0.5), createBarXml(3) + REPEAT],
    '0.5! 2 4! 5.5',
  ],
  [
    'a pickup follows a change of meter',
    [createMeterXml(3, 4) + createBarXml(3), createMeterXml(6, 8) + createBarXml(0.5), createBarXml(3)],
    '0! 1 2 3.5! 5',
  ],
  [
    'a pickup only completes the previous bar the first time',
    [
      createMeterXml(6, 8) + createBarXml(3),
      createBarXml(2.5),
      REPEAT_START + createBarXml(0.5),
      createBarXml(3) + REPEAT,
    ],
    '0! 1.5 3! 4.5 6! 7.5 9.5! 11',
  ],
  [
    'a pickup only completes the previous bar when it is repeated',
    [
      createMeterXml(6, 8) + createBarXml(3),
      REPEAT_START + createBarXml(0.5),
      createBarXml(3),
      createBarXml(2.5) + REPEAT,
    ],
    '0! 1.5 3.5! 5 6.5! 8 9.5! 11 12.5! 14',
  ],
])('the metronome stays in step if %s', (_, bars, expected) => {
  const score = readScore(createScoreXml(bars));
  // At the default tempo, a quarter lasts half a second.
  const beats = getBeats(createTimeline(score), score.info.meters).map(
    ({ sec, isDownbeat }) => `${sec * 2}${isDownbeat ? '!' : ''}`,
  );
  expect(beats.join(' ')).toBe(expected);
});
