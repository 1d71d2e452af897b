/**
 * Merges marks that apply to all parts. A tempo is drawn once, above the top staff, even if the file repeats it in
 * every part or puts it below. If some parts are hidden, their shared marks are still drawn.
 */

import { findChild, createXmlElement, type XmlElement } from '../score/xml';
import { isJump, type PlacedMark, getSignsInMark } from './markPositions';

const SIGNS = new Set(['rehearsal', 'segno', 'coda']);
/** Words that mean a tempo. Many files don't mark them as a tempo. */
const WHOLE = 'tempo|mosso|rit|grave|vite|vif|retenu|cédez|faster';
const BEGINNINGS =
  'accel|adagi|allarg|allegr|andant|anim|langsam|larg|lebhaft|lent|mäßig|moderat|prestis|presto|rall|ritard|riten|rubat|schnell|slent|slow|stringend|vivac|zurückhalt';
const TEMPO_WORDS = new RegExp(`(^|[^\\p{L}])(${WHOLE}|(${BEGINNINGS})\\p{L}*)(?!\\p{L})`, 'iu');

/** Returns the marks of each drawn part. The top part also gets all tempos, and the shared marks of hidden parts. */
export function mergeSharedMarks(drawn: PlacedMark[][], hidden: PlacedMark[][]): PlacedMark[][] {
  const known = new Set<string>();
  const isNew = (mark: PlacedMark) => {
    const wording = wordingOf(mark);
    return !known.has(wording) && !!known.add(wording);
  };
  const own = drawn.map((marks) => marks.filter((mark) => !isTempo(mark) && (!holdsForAll(mark) || isNew(mark))));
  const others = [
    ...drawn.flat().filter(isTempo),
    ...hidden.flat().filter((mark) => isTempo(mark) || holdsForAll(mark)),
  ];
  const above = others.filter(isNew).map(aboveTopStaff);
  return own.map((marks, part) => (part ? marks : [...above, ...marks]));
}

const isTempo = (mark: PlacedMark) =>
  getSignsInMark(mark.source).some(
    ({ name, text }) =>
      name === 'metronome' ||
      (name === 'words' && (!!findChild(mark.source, 'sound')?.attributes['tempo'] || TEMPO_WORDS.test(text))),
  );

const holdsForAll = ({ source, written }: PlacedMark) =>
  isJump(written) || getSignsInMark(source).some(({ name }) => SIGNS.has(name));

/** Returns a key that is the same for copies of a mark in other parts. */
const wordingOf = (mark: PlacedMark) => `${mark.bar} ${getSignsInMark(mark.source).map(textIn).join(' ')}`;

const textIn = ({ name, text, children }: XmlElement): string =>
  children.length ? children.map(textIn).join(' ') : text.trim().toLowerCase() || name;

function aboveTopStaff({ source, ...place }: PlacedMark): PlacedMark {
  const children = source.children.filter(({ name }) => name !== 'staff' && name !== 'voice');
  return { ...place, source: createXmlElement('direction', children, { placement: 'above' }) };
}
