import { expect, test } from 'vitest';
import { FirstBars } from './firstBars';
import { note, createScoreXml } from './testScores';

const bars = (...names: string[]) => names.map((name) => note(name, 12));
const xml = createScoreXml(bars('C4', 'D4', 'E4'), bars('F4', 'G4', 'A4'));

test.each([
  ['plainly', xml],
  ['with blanks in its tags', xml.replaceAll(/<\/(measure|part)>/g, '</$1\n>')],
  ['with tags in comments', xml.replaceAll('<note>', '<!-- </measure></part> --><?hint </measure> ?>$&')],
  ['with tags in a text', xml.replaceAll('<note>', '<words><![CDATA[</measure></part>]]></words>$&')],
  ['with a flaw further on', xml.replace('<step>E', `${'<<'.repeat(999)}$&`)],
])('the first bars of every part are read of a score written %s', (_, written) => {
  const first = new FirstBars(written);
  const pitches = first.read(2).parts.map((part) => part.bars.map(({ notes }) => notes[0]!.pitch));
  expect(pitches).toEqual([
    [60, 62],
    [65, 67],
  ]);
  expect(first.barCount).toBe(3);
});
