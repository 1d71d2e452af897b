/**
 * Marks that hold for all parts. A tempo stands once, above the top staff, though files repeat it in every part or put it
 * below; and a part shown alone keeps what stands above another.
 */

import { soundOf } from '../score/writtenBars';
import { element, type XmlElement } from '../score/xml';
import { isJump, type PlacedMark, signsIn } from './markPlaces';

const SIGNS = new Set(['rehearsal', 'segno', 'coda']);
/** Files tell only of some words that they are a tempo. */
const WHOLE = 'tempo|mosso|rit|grave|moderato|vite|vif|retenu|cédez|slower|faster';
const BEGINNINGS =
  'accel|adagi|allarg|allegr|andant|anim|langsam|larg|lent|mäßig|prestis|presto|rall|ritard|riten|rubat|schnell|slent|stringend|vivac|zurückhalt';
const TEMPO_WORDS = new RegExp(`(?<!\\p{L})(${WHOLE}|(${BEGINNINGS})\\p{L}*)(?!\\p{L})`, 'iu');

/** The marks of each drawn part, with what they need from the others. */
export function withMarksForAll(drawn: PlacedMark[][], hidden: PlacedMark[][]): PlacedMark[][] {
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
  signsIn(mark.source).some(
    ({ name }) => name === 'metronome' || (name === 'words' && !!soundOf(mark.written)?.['tempo']),
  );

const holdsForAll = ({ source, written }: PlacedMark) =>
  isJump(written) ||
  signsIn(source).some(({ name, text }) => SIGNS.has(name) || (name === 'words' && TEMPO_WORDS.test(text)));

/** Equal for the same mark in another part. */
const wordingOf = (mark: PlacedMark) => `${mark.bar} ${signsIn(mark.source).map(textIn).join(' ')}`;

const textIn = ({ name, text, children }: XmlElement): string =>
  children.length ? children.map(textIn).join(' ') : text.trim().toLowerCase() || name;

function aboveTopStaff({ source, ...place }: PlacedMark): PlacedMark {
  const children = source.children.filter(({ name }) => name !== 'staff' && name !== 'voice');
  return { ...place, source: element('direction', children, { placement: 'above' }) };
}
