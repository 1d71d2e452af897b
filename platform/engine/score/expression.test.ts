/*
 * Checks the loudness and short notes read from small MusicXML bars, which string helpers put
 * together and `readExpression` parses.
 */
import { expect, test } from 'vitest';
import { placeKey, readExpression, velocityAt } from './expression';

const note = (marks = '') => `<note><duration>1</duration><staff>1</staff>${marks}</note>`;
const mark = (name: string) => `<dynamics><${name}/></dynamics>`;
const wedge = (type: string) => `<wedge number="1" type="${type}"/>`;
const velocities = (...bars: string[]) => {
  const { dynamics } = readExpression(
    bars.map((bar) => `<measure number="1"><divisions>1</divisions>${bar}</measure>`).join(''),
  );
  // Samples four quarters even in a bar with one note, so a mark has to hold past the last note.
  return bars.flatMap((_, measure) => [0, 1, 2, 3].map((quarter) => velocityAt(dynamics, measure, quarter)));
};

// With p (54) leading to f (94), the three notes after the first rise by 40 / 4 = 10 each. Without
// a mark at the end, the goal is 80 - 14 = 66, with 73 halfway.
test.each([
  [
    'a mark holds until the next',
    [note() + mark('p') + note() + note() + note(), mark('f') + note()],
    [80, 54, 54, 54, 94, 94, 94, 94],
  ],
  [
    'a hairpin leads to the loudness at its end',
    [mark('p') + wedge('crescendo') + note() + note() + note() + note(), wedge('stop') + mark('f') + note()],
    [54, 64, 74, 84, 94, 94, 94, 94],
  ],
  [
    'a hairpin without one changes by a step',
    [wedge('diminuendo') + note() + note() + wedge('stop') + note() + note()],
    [80, 73, 66, 66],
  ],
])('%s', (_, bars, expected) => {
  expect(velocities(...bars)).toEqual(expected);
});

test('short notes are known by staff and place', () => {
  const second =
    '<note><duration>1</duration><staff>2</staff><notations><articulations><staccato/></articulations></notations></note>';
  // The backup returns from quarter 2 to 1, where a note of the first staff also begins.
  const { staccato } = readExpression(
    `<measure number="1"><divisions>1</divisions>${note()}${note()}<backup><duration>1</duration></backup>${second}</measure>`,
  );
  expect([...staccato]).toEqual([placeKey(1, 0, 1)]);
});
