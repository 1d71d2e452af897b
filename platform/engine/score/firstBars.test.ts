/*
 * Checks that the first bars are cut at the real end tags, using variants of one score with two
 * parts of three bars.
 */
import { expect, test } from 'vitest';
import { FirstBars } from './firstBars';
import { createNoteXml, createScoreXml } from './testScores';

const createBarsXml = (...names: string[]) => names.map((name) => createNoteXml(name, 12));
const xml = createScoreXml(createBarsXml('C4', 'D4', 'E4'), createBarsXml('F4', 'G4', 'A4'));

// The variants put false end tags before the notes, which would shift the cuts if they counted.
// The invalid XML is in bar 3, which `read(2)` leaves out.
test.each([
  ['a plain score', xml],
  ['a score with line breaks in its end tags', xml.replaceAll(/<\/(measure|part)>/g, '</$1\n>')],
  [
    'a score with end tags in comments and processing instructions',
    xml.replaceAll('<note>', '<!-- </measure></part> --><?hint </measure> ?>$&'),
  ],
  ['a score with end tags in CDATA', xml.replaceAll('<note>', '<words><![CDATA[</measure></part>]]></words>$&')],
  ['a score with invalid XML in a later bar', xml.replace('<step>E', `${'<<'.repeat(999)}$&`)],
])('the first bars of every part are read from %s', (_, scoreXml) => {
  const firstBars = new FirstBars(scoreXml);
  const pitches = firstBars.read(2).parts.map((part) => part.bars.map(({ notes }) => notes[0]!.pitch));
  expect(pitches).toEqual([
    [60, 62],
    [65, 67],
  ]);
  // Counts the bars of the whole text, not just the two that were read.
  expect(firstBars.barCount).toBe(3);
});
