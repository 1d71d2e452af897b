/**
 * Marks that hold for all parts. A tempo and its changes stand once, above the top staff, though files repeat them in every
 * part or put them below; and a part shown alone keeps what stands above another.
 */

import { findChild, element, type XmlElement } from '../score/xml';
import { isJump, type PlacedMark, getSignsInMark } from './markPositions';

const SIGNS = new Set(['rehearsal', 'segno', 'coda']);
/** Files tell only of some words that they are a tempo. */
const WHOLE = 'tempo|mosso|rit|grave|vite|vif|retenu|cédez|faster';
const BEGINNINGS =
  'accel|adagi|allarg|allegr|andant|anim|langsam|larg|lebhaft|lent|mäßig|moderat|prestis|presto|rall|ritard|riten|rubat|schnell|slent|slow|stringend|vivac|zurückhalt';
const TEMPO_WORDS = new RegExp(`(^|[^\\p{L}])(${WHOLE}|(${BEGINNINGS})\\p{L}*)(?!\\p{L})`, 'iu');

/** The marks of each drawn part, with what they need from the others. */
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

/** Equal for the same mark in another part. */
const wordingOf = (mark: PlacedMark) => `${mark.bar} ${getSignsInMark(mark.source).map(textIn).join(' ')}`;

const textIn = ({ name, text, children }: XmlElement): string =>
  children.length ? children.map(textIn).join(' ') : text.trim().toLowerCase() || name;

function aboveTopStaff({ source, ...place }: PlacedMark): PlacedMark {
  const children = source.children.filter(({ name }) => name !== 'staff' && name !== 'voice');
  return { ...place, source: element('direction', children, { placement: 'above' }) };
}
