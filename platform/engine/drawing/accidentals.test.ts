/*
 * Checks which accidentals are added to scores that lack them. Each case builds bars from MusicXML
 * and compares the result for every note.
 */
import { expect, test } from 'vitest';
import { readScore } from '../score/score';
import { createNoteXml, createScoreXml } from '../score/testScores';
import { findMissingAccidentals } from './accidentals';

const createKeyXml = (content: string) => `<attributes><key>${content}</key></attributes>`;
/**
 * Each note lasts 12 units, so a backup of 24 returns to the start of a bar with two notes.
 */
const [F, F_SHARP, B] = [createNoteXml('F4', 12), createNoteXml('F#4', 12), createNoteXml('B4', 12)];
const createTiedNoteXml = (type: string) => createNoteXml('F#4', 12, `<tie type="${type}"/>`);

// Each row has a name, the XML of the bars and the expected accidental for each note, with "-" for
// none. With one flat, B is flat by the key, so a plain B needs a natural.
test.each<[string, string[], string]>([
  [
    'repeats an accidental in the next bar, but not in the same one',
    [F_SHARP + F_SHARP + F, F + F_SHARP],
    'sharp - natural - sharp',
  ],
  ['adds a sharp in each octave', [F_SHARP + createNoteXml('F#5', 12)], 'sharp sharp'],
  [
    'takes the key signature into account',
    [createKeyXml('<fifths>1</fifths>') + F_SHARP + B, createKeyXml('<fifths>-1</fifths>') + B + F],
    '- - natural -',
  ],
  [
    'adds no accidental that the file already has',
    [createNoteXml('F#4', 12, '<accidental>sharp</accidental>') + F_SHARP],
    '- -',
  ],
  [
    'skips the second of two tied notes, but not the note after it',
    [createTiedNoteXml('start'), createTiedNoteXml('stop') + F_SHARP],
    'sharp - sharp',
  ],
  [
    'marks the earlier note if two voices share a pitch',
    [`${B}${F_SHARP}<backup><duration>24</duration></backup>${createNoteXml('F#4', 24, '<voice>2</voice>')}`],
    '- - sharp',
  ],
  [
    'skips notes in a non-traditional key',
    [createKeyXml('<key-step>F</key-step><key-alter>1</key-alter>') + F_SHARP],
    '-',
  ],
])('findMissingAccidentals %s', (_, barsXml, expected) => {
  const { bars } = readScore(createScoreXml(barsXml)).parts[0]!;
  const missingAccidentals = findMissingAccidentals(bars);
  // Lists the notes in file order, not by time. The second voice's F sharp therefore comes last,
  // although it sounds first and gets the sharp.
  expect(bars.flatMap(({ notes }) => notes.map((note) => missingAccidentals.get(note)?.text ?? '-')).join(' ')).toBe(
    expected,
  );
});
