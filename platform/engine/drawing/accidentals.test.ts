import { expect, test } from 'vitest';
import { readScore } from '../score/score';
import { note, createScoreXml } from '../score/testScores';
import { findMissingAccidentals } from './accidentals';

const key = (content: string) => `<attributes><key>${content}</key></attributes>`;
const [F, SHARP, B] = [note('F4', 12), note('F#4', 12), note('B4', 12)];
const tied = (type: string) => note('F#4', 12, `<tie type="${type}"/>`);

test.each<[string, string[], string]>([
  [
    'repeats an accidental in the next bar, but not in the same one',
    [SHARP + SHARP + F, F + SHARP],
    'sharp - natural - sharp',
  ],
  ['adds a sharp in each octave', [SHARP + note('F#5', 12)], 'sharp sharp'],
  [
    'takes the key signature into account',
    [key('<fifths>1</fifths>') + SHARP + B, key('<fifths>-1</fifths>') + B + F],
    '- - natural -',
  ],
  ['adds no accidental that the file already has', [note('F#4', 12, '<accidental>sharp</accidental>') + SHARP], '- -'],
  [
    'skips the second of two tied notes, but not the note after it',
    [tied('start'), tied('stop') + SHARP],
    'sharp - sharp',
  ],
  [
    'marks the earlier note if two voices share a pitch',
    [`${B}${SHARP}<backup><duration>24</duration></backup>${note('F#4', 24, '<voice>2</voice>')}`],
    '- - sharp',
  ],
  ['skips non-traditional keys', [key('<key-step>F</key-step><key-alter>1</key-alter>') + SHARP], '-'],
])('findMissingAccidentals %s', (_, written, expected) => {
  const { bars } = readScore(createScoreXml(written)).parts[0]!;
  const missing = findMissingAccidentals(bars);
  expect(bars.flatMap(({ notes }) => notes.map((each) => missing.get(each)?.text ?? '-')).join(' ')).toBe(expected);
});
