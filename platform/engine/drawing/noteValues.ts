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
  const drawn = new Map(notes.map((note) => [note, withValue(note, barLength)]));
  for (const [first, last] of unmarkedTuplets(drawn)) {
    const mark = (note: WrittenNote, type: string) => {
      if (tupletSigns(note.source).includes(type)) return;
      const tuplet = createXmlElement('tuplet', [], { type, bracket: 'no', 'show-number': 'none' });
      drawn.set(note, addToNote(drawn.get(note)!, createXmlElement('notations', [tuplet])));
    };
    mark(first, 'start');
    mark(last, 'stop');
  }
  return drawn;
}

/** Adds elements to a note. Merges its `<notations>`, because Verovio only reads the first. */
export function addToNote(note: XmlElement, ...more: XmlElement[]): XmlElement {
  const children = [...note.children, ...more];
  const notations = children.filter(({ name }) => name === 'notations').flatMap((each) => each.children);
  const others = children.filter(({ name }) => name !== 'notations');
  return { ...note, children: notations.length ? [...others, createXmlElement('notations', notations)] : others };
}

const TRIPLET = createXmlElement('time-modification', [
  createXmlElement('actual-notes', 3),
  createXmlElement('normal-notes', 2),
]);

function withValue({ source, length, pitch, isGrace }: WrittenNote, barLength: number): XmlElement {
  const value = getWrittenNoteLength(source);
  if (isGrace) return value ? source : addToNote(source, createXmlElement('type', 'eighth'));
  const fillsBar = pitch === undefined && Math.abs(length - barLength) < QUARTER_TOLERANCE;
  if (fillsBar && (!value || value === 4)) {
    const children = source.children.map((each) =>
      each.name === 'rest' ? { ...each, attributes: { measure: 'yes' } } : each,
    );
    return { ...source, children };
  }
  const ratio = ratioOf(source);
  const isTriplet =
    !ratio && length > 0 && (value ? Math.abs(value / length - 1.5) < 0.02 : isPlain(length * 3) && !isPlain(length));
  const missing = value || !length ? [] : spell(length * (ratio ?? (isTriplet ? 1.5 : 1)));
  return isTriplet || missing.length ? addToNote(source, ...missing, ...(isTriplet ? [TRIPLET] : [])) : source;
}

/** Returns the longest note type that fits into a number of quarters, and its dots. */
function spell(quarters: number): XmlElement[] {
  const fits = (type: string, dots: number) => noteTypeToQuarters(type, dots)! < quarters * 1.02;
  const type = NOTE_TYPES.find((each) => fits(each, 0)) ?? NOTE_TYPES.at(-1)!;
  return [
    createXmlElement('type', type),
    ...[1, 2].filter((dots) => fits(type, dots)).map(() => createXmlElement('dot')),
  ];
}

/** Returns how many notes of a tuplet are played in the time of one normal note: 1.5 for a triplet. */
function ratioOf(note: XmlElement): number | undefined {
  const change = findChild(note, 'time-modification');
  const ratio = (getChildNumber(change, 'actual-notes') ?? 1) / (getChildNumber(change, 'normal-notes') ?? 1);
  return ratio > 0 && ratio !== 1 && Number.isFinite(ratio) ? ratio : undefined;
}

/** Whether a length is a whole number of 128th notes. */
const isPlain = (quarters: number) => Math.abs(quarters * 32 - Math.round(quarters * 32)) < 0.01;

const tupletSigns = (note: XmlElement) =>
  findAllAtPath(note, 'notations', 'tuplet').map(({ attributes }) => attributes['type']);

/** Returns the first and last note of each unmarked tuplet, which ends when its notes add up to a plain length. */
function unmarkedTuplets(drawn: Map<WrittenNote, XmlElement>): [WrittenNote, WrittenNote][] {
  const tuplets: [WrittenNote, WrittenNote][] = [];
  let open: { notes: [WrittenNote, WrittenNote]; ratio: number; quarters: number } | undefined;
  let [marked, voice] = [0, ''];
  for (const [note, source] of drawn) {
    if (note.isGrace || note.isInChord) continue;
    if (note.voice !== voice) [marked, voice, open] = [0, note.voice, undefined];
    const signs = tupletSigns(source);
    const ratio = marked || signs.includes('start') ? undefined : ratioOf(source);
    for (const type of signs) marked = Math.max(0, marked + (type === 'start' ? 1 : -1));
    if (ratio !== open?.ratio) open = undefined;
    // The two notes of a tremolo also have a ratio, but aren't a tuplet.
    if (!ratio || (ratio === 2 && findAllAtPath(source, 'notations', 'ornaments', 'tremolo').length)) continue;
    if (!open) tuplets.push((open = { notes: [note, note], ratio, quarters: 0 }).notes);
    open.notes[1] = note;
    open.quarters += (getWrittenNoteLength(source) ?? 0) / ratio;
    const isUnderBeam = findAllAtPath(source, 'beam').some(({ text }) => text === 'begin' || text === 'continue');
    const beganBeam = findAllAtPath(open.notes[0].source, 'beam')[0]?.text === 'begin';
    if (signs.length || (isPlain(open.quarters) && !(isUnderBeam && beganBeam))) open = undefined;
  }
  return tuplets;
}
