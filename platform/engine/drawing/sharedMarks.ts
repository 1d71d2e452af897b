/**
 * Merges marks that apply to all parts. A tempo is drawn once, above the top staff, even if the file repeats it in
 * every part or puts it below. If some parts are hidden, their shared marks are still drawn.
 */

import { findChild, createXmlElement, type XmlElement } from '../score/xml';
import { isJump, type PlacedMark, getMarkContent } from './markPositions';

const SHARED_SIGNS = new Set(['rehearsal', 'segno', 'coda']);
/** Words that mean a tempo. Many files don't mark them as a tempo. */
const WHOLE_WORDS = 'tempo|mosso|rit|grave|vite|vif|retenu|cédez|faster';
const WORD_STARTS =
  'accel|adagi|allarg|allegr|andant|anim|langsam|larg|lebhaft|lent|mäßig|moderat|prestis|presto|rall|ritard|riten|rubat|schnell|slent|slow|stringend|vivac|zurückhalt';
const TEMPO_WORDS = new RegExp(`(^|[^\\p{L}])(${WHOLE_WORDS}|(${WORD_STARTS})\\p{L}*)(?!\\p{L})`, 'iu');

/** Returns the marks of each drawn part. The top part also gets all tempos, and the shared marks of hidden parts. */
export function mergeSharedMarks(drawnMarks: PlacedMark[][], hiddenMarks: PlacedMark[][]): PlacedMark[][] {
  const knownMarkKeys = new Set<string>();
  const addIfNew = (mark: PlacedMark) => {
    const markKey = getMarkKey(mark);
    return !knownMarkKeys.has(markKey) && !!knownMarkKeys.add(markKey);
  };
  const marksByPart = drawnMarks.map((marks) =>
    marks.filter((mark) => !isTempo(mark) && (!isShared(mark) || addIfNew(mark))),
  );
  const sharedMarks = [
    ...drawnMarks.flat().filter(isTempo),
    ...hiddenMarks.flat().filter((mark) => isTempo(mark) || isShared(mark)),
  ];
  const topStaffMarks = sharedMarks.filter(addIfNew).map(moveAboveTopStaff);
  return marksByPart.map((marks, partIndex) => (partIndex ? marks : [...topStaffMarks, ...marks]));
}

const isTempo = (mark: PlacedMark) =>
  getMarkContent(mark.element).some(
    ({ name, text }) =>
      name === 'metronome' ||
      (name === 'words' && (!!findChild(mark.element, 'sound')?.attributes['tempo'] || TEMPO_WORDS.test(text))),
  );

const isShared = ({ element, written }: PlacedMark) =>
  isJump(written) || getMarkContent(element).some(({ name }) => SHARED_SIGNS.has(name));

/** Returns a key that is the same for copies of a mark in other parts. */
const getMarkKey = (mark: PlacedMark) =>
  `${mark.barIndex} ${getMarkContent(mark.element).map(getElementKey).join(' ')}`;

const getElementKey = ({ name, text, children }: XmlElement): string =>
  children.length ? children.map(getElementKey).join(' ') : text.trim().toLowerCase() || name;

function moveAboveTopStaff({ element, ...position }: PlacedMark): PlacedMark {
  const children = element.children.filter(({ name }) => name !== 'staff' && name !== 'voice');
  return { ...position, element: createXmlElement('direction', children, { placement: 'above' }) };
}
