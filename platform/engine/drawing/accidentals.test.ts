import { expect, test } from 'vitest';
import { readScore } from '../score/score';
import { note, createScoreXml } from '../score/testScores';
import { findMissingAccidentals } from './accidentals';

const key = (content: string) => `<attributes><key>${content}</key></attributes>`;
const [F, SHARP, B] = [note('F4', 12), note('F#4', 12), note('B4', 12)];
const tied = (type: string) => note('F#4', 12, `<tie type="${type}"/>`);

test.each<[string, string[], string]>([
  ['holds to the end of its bar', [SHARP + SHARP + F, F + SHARP], 'sharp - natural - sharp'],
  ['holds in its octave', [SHARP + note('F#5', 12)], 'sharp sharp'],
  ['follows the key', [key('<fifths>1</fifths>') + SHARP + B, key('<fifths>-1</fifths>') + B + F], '- - natural -'],
  ['is not doubled', [note('F#4', 12, '<accidental>sharp</accidental>') + SHARP], '- -'],
  ['is not repeated behind a tie', [tied('start'), tied('stop') + SHARP], 'sharp - sharp'],
  [
    'goes to the earlier of two voices',
    [`${B}${SHARP}<backup><duration>24</duration></backup>${note('F#4', 24, '<voice>2</voice>')}`],
    '- - sharp',
  ],
  ['is not guessed in an unusual key', [key('<key-step>F</key-step><key-alter>1</key-alter>') + SHARP], '-'],
])('a missing accidental %s', (_, written, expected) => {
  const { bars } = readScore(createScoreXml(written)).parts[0]!;
  const missing = findMissingAccidentals(bars);
  expect(bars.flatMap(({ notes }) => notes.map((each) => missing.get(each)?.text ?? '-')).join(' ')).toBe(expected);
});
