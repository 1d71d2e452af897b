/** Adds missing note types, dots and tuplets. Verovio spaces and aligns notes by these, not by their durations. */

import {
  getWrittenNoteLength,
  QUARTER_TOLERANCE,
  NOTE_TYPES,
  noteTypeToQuarters,
  type WrittenNote,
} from '../score/writtenBars';
import { findAllAtPath, findChild, createXmlElement, getChildNumber, type XmlElement } from '../score/xml';

/** Returns the elements of a bar's notes, completed with note values and tuplets. */
export function addNoteValues(notes: WrittenNote[], barLength: number): Map<WrittenNote, XmlElement> {
  const elementByNote = new Map(notes.map((note) => [note, withValue(note, barLength)]));
  for (const [first, last] of findUnmarkedTuplets(elementByNote)) {
    const addTupletBoundary = (note: WrittenNote, type: string) => {
      if (getTupletBoundaries(note.element).includes(type)) return;
      const tuplet = createXmlElement('tuplet', [], { type, bracket: 'no', 'show-number': 'none' });
      elementByNote.set(note, addToNote(elementByNote.get(note)!, createXmlElement('notations', [tuplet])));
    };
    addTupletBoundary(first, 'start');
    addTupletBoundary(last, 'stop');
  }
  return elementByNote;
}

/** Adds elements to a note. Merges its `<notations>`, because Verovio only reads the first. */
export function addToNote(note: XmlElement, ...addedElements: XmlElement[]): XmlElement {
  const children = [...note.children, ...addedElements];
  const notations = children.filter(({ name }) => name === 'notations').flatMap((element) => element.children);
  const otherChildren = children.filter(({ name }) => name !== 'notations');
  return {
    ...note,
    children: notations.length ? [...otherChildren, createXmlElement('notations', notations)] : otherChildren,
  };
}

const TRIPLET = createXmlElement('time-modification', [
  createXmlElement('actual-notes', 3),
  createXmlElement('normal-notes', 2),
]);

function withValue({ element, length, pitch, isGrace }: WrittenNote, barLength: number): XmlElement {
  const writtenLength = getWrittenNoteLength(element);
  if (isGrace) return writtenLength ? element : addToNote(element, createXmlElement('type', 'eighth'));
  const isFullBarRest = pitch === undefined && Math.abs(length - barLength) < QUARTER_TOLERANCE;
  if (isFullBarRest && (!writtenLength || writtenLength === 4)) {
    const children = element.children.map((child) =>
      child.name === 'rest' ? { ...child, attributes: { measure: 'yes' } } : child,
    );
    return { ...element, children };
  }
  const ratio = getTupletRatio(element);
  const needsTripletRatio =
    !ratio &&
    (writtenLength
      ? Math.abs(writtenLength / length - 1.5) < 0.02
      : isPlainLength(length * 3) && !isPlainLength(length));
  const missingElements =
    writtenLength || !length ? [] : createTypeAndDots(length * (ratio ?? (needsTripletRatio ? 1.5 : 1)));
  return needsTripletRatio || missingElements.length
    ? addToNote(element, ...missingElements, ...(needsTripletRatio ? [TRIPLET] : []))
    : element;
}

/** Returns the longest note type that fits into a number of quarters, and its dots. */
function createTypeAndDots(quarters: number): XmlElement[] {
  const fits = (type: string, dots: number) => noteTypeToQuarters(type, dots)! < quarters * 1.02;
  const type = NOTE_TYPES.find((candidate) => fits(candidate, 0)) ?? NOTE_TYPES.at(-1)!;
  return [
    createXmlElement('type', type),
    ...[1, 2].filter((dots) => fits(type, dots)).map(() => createXmlElement('dot')),
  ];
}

/** Returns how many notes of a tuplet are played in the time of one normal note: 1.5 for a triplet. */
function getTupletRatio(note: XmlElement): number | undefined {
  const timeModification = findChild(note, 'time-modification');
  const ratio =
    (getChildNumber(timeModification, 'actual-notes') ?? 1) / (getChildNumber(timeModification, 'normal-notes') ?? 1);
  return ratio > 0 && ratio !== 1 && Number.isFinite(ratio) ? ratio : undefined;
}

/** Whether a length is a whole number of 128th notes. */
const isPlainLength = (quarters: number) => Math.abs(quarters * 32 - Math.round(quarters * 32)) < 0.01;

const getTupletBoundaries = (note: XmlElement) =>
  findAllAtPath(note, 'notations', 'tuplet').map(({ attributes }) => attributes['type']);

/** Returns the first and last note of each unmarked tuplet, which ends when its notes add up to a plain length. */
function findUnmarkedTuplets(elementByNote: Map<WrittenNote, XmlElement>): [WrittenNote, WrittenNote][] {
  const tuplets: [WrittenNote, WrittenNote][] = [];
  let openTuplet: { notes: [WrittenNote, WrittenNote]; ratio: number; quarters: number } | undefined;
  let [markedDepth, voice] = [0, ''];
  for (const [note, element] of elementByNote) {
    if (note.isGrace || note.isInChord) continue;
    if (note.voice !== voice) [markedDepth, voice, openTuplet] = [0, note.voice, undefined];
    const tupletBoundaries = getTupletBoundaries(element);
    const ratio = markedDepth || tupletBoundaries.includes('start') ? undefined : getTupletRatio(element);
    for (const type of tupletBoundaries) markedDepth = Math.max(0, markedDepth + (type === 'start' ? 1 : -1));
    if (ratio !== openTuplet?.ratio) openTuplet = undefined;
    // The two notes of a tremolo also have a ratio, but aren't a tuplet.
    if (!ratio || (ratio === 2 && findAllAtPath(element, 'notations', 'ornaments', 'tremolo').length)) continue;
    if (!openTuplet) tuplets.push((openTuplet = { notes: [note, note], ratio, quarters: 0 }).notes);
    openTuplet.notes[1] = note;
    openTuplet.quarters += (getWrittenNoteLength(element) ?? 0) / ratio;
    const isBeamOpen = findAllAtPath(element, 'beam').some(({ text }) => text === 'begin' || text === 'continue');
    const startsWithBeam = findAllAtPath(openTuplet.notes[0].element, 'beam')[0]?.text === 'begin';
    if (tupletBoundaries.length || (isPlainLength(openTuplet.quarters) && !(isBeamOpen && startsWithBeam)))
      openTuplet = undefined;
  }
  return tuplets;
}
