/** Reads the bars of a part, with the position of each note and mark in quarters from the start of the bar. */

import { checkLimit } from './scoreLimits';
import { findAllAtPath, findChild, parseNumber, getChildNumber, getChildText, type XmlElement } from './xml';

/** A note or a rest. */
export interface WrittenNote {
  /** Also the id of its element in the drawing. */
  id: string;
  element: XmlElement;
  /** Index of the bar. */
  barIndex: number;
  quarter: number;
  /** In quarters: the `<duration>` or, without one, the drawn length. 0 for a grace note. */
  length: number;
  /** Index of the staff within the part. */
  staff: number;
  voice: string;
  /** Sounding pitch as a MIDI key, or undefined for a rest. */
  pitch?: number;
  /** Whether the note forms a chord with the previous one. */
  isInChord: boolean;
  isGrace: boolean;
  startsTie: boolean;
  endsTie: boolean;
}

/** A `<direction>`, `<sound>` or `<harmony>` element. */
export interface WrittenMark {
  element: XmlElement;
  quarter: number;
  /** Divisions per quarter, the unit of the element's `<offset>`. */
  divisions: number;
}

export interface WrittenBar {
  element: XmlElement;
  notes: WrittenNote[];
  marks: WrittenMark[];
  /** Length in quarters, including rests at the end. In a pickup, leaves out rests that last for a full bar. */
  length: number;
  /** Length in quarters up to the end of the last note, without rests. */
  soundingLength: number;
  /** Divisions per quarter. */
  divisions: number;
}

/** Positions that differ by less than this many quarters count as the same. */
export const QUARTER_TOLERANCE = 1e-3;
/** Maximum quarters in a note or `<forward>`. Longer ones could keep Verovio and the metronome busy forever. */
const MAX_LENGTH = 256;
/** MIDI key for drum notes if the part doesn't specify any. */
const SNARE = 38;
const SEMITONES: Partial<Record<string, number>> = { C: 0, D: 2, E: 4, F: 5, G: 7, A: 9, B: 11 };

/** Note types, starting with the longest, which lasts 32 quarters. Each is half as long as the previous one. */
export const NOTE_TYPES = 'maxima long breve whole half quarter eighth 16th 32nd 64th 128th 256th 512th 1024th'.split(
  ' ',
);

export function noteTypeToQuarters(type: string, dots: number): number | undefined {
  const index = NOTE_TYPES.indexOf(type);
  return index < 0 ? undefined : 2 ** (5 - index) * (2 - 2 ** -dots);
}

/** Returns a note's length in quarters by its drawn type and dots. Ignores tuplets. */
export const getWrittenNoteLength = (note: XmlElement) =>
  noteTypeToQuarters(getChildText(note, 'type'), findAllAtPath(note, 'dot').length);

/** Reads the bars of one part. Read them in order, because some attributes also apply to the bars after them. */
export class BarReader {
  private divisions = 1;
  /** Semitones from the written to the sounding pitch, for single staves and for all others. */
  private transposition = { staves: new Map<number, number>(), others: 0 };
  private noteCount = 0;
  private readonly drumKeys: Map<string | undefined, number>;

  /** `listEntry` is the part's entry in the part list. */
  constructor(
    private readonly partId: string,
    listEntry: XmlElement,
  ) {
    this.drumKeys = new Map(
      findAllAtPath(listEntry, 'midi-instrument').flatMap((instrument) => {
        const key = getChildNumber(instrument, 'midi-unpitched');
        return key ? [[instrument.attributes['id'], key - 1]] : [];
      }),
    );
  }

  /** Ignores rests for the whole bar if they last for at least `restLimit` quarters. */
  read(measure: XmlElement, index: number, restLimit: number): WrittenBar {
    const bar: Omit<WrittenBar, 'divisions'> = { element: measure, notes: [], marks: [], length: 0, soundingLength: 0 };
    let quarter = 0;
    for (const element of measure.children) {
      const { name } = element;
      const start = quarter;
      if (name === 'note') {
        const note = this.readNote(element, index, quarter, bar.notes.at(-1));
        bar.notes.push(note);
        if (!note.isInChord) quarter += note.length;
        if (note.pitch !== undefined) bar.soundingLength = Math.max(bar.soundingLength, note.quarter + note.length);
      } else if (name === 'backup') quarter = Math.max(0, quarter - this.readQuarters(element));
      else if (name === 'forward') quarter += this.readDuration(element);
      else if (name === 'attributes') this.readAttributes(element);
      else if (name === 'direction' || name === 'sound' || name === 'harmony')
        bar.marks.push({ element, quarter, divisions: this.divisions });
      if (quarter > start && (start || quarter < restLimit - QUARTER_TOLERANCE))
        bar.length = Math.max(bar.length, quarter);
    }
    checkLimit(4 * MAX_LENGTH, bar.length);
    return { ...bar, divisions: this.divisions };
  }

  private readQuarters(element: XmlElement): number {
    return Math.max(0, (getChildNumber(element, 'duration') ?? 0) / this.divisions);
  }

  private readDuration(element: XmlElement): number {
    const quarters = this.readQuarters(element);
    if (quarters > MAX_LENGTH) throw new Error('longer than a note can be');
    return quarters;
  }

  private readAttributes(attributes: XmlElement) {
    const divisions = getChildNumber(attributes, 'divisions') ?? 0;
    if (divisions > 0) this.divisions = divisions;
    for (const transpose of findAllAtPath(attributes, 'transpose')) {
      const semitones =
        (getChildNumber(transpose, 'chromatic') ?? 0) + 12 * (getChildNumber(transpose, 'octave-change') ?? 0);
      const staffNumber = parseNumber(transpose.attributes['number']);
      if (staffNumber) this.transposition.staves.set(staffNumber - 1, semitones);
      else this.transposition = { staves: new Map(), others: semitones };
    }
  }

  private readNote(element: XmlElement, barIndex: number, quarter: number, previousNote?: WrittenNote): WrittenNote {
    const previousChordNote = findChild(element, 'chord') && previousNote;
    const isGrace = !!findChild(element, 'grace');
    const staff = (getChildNumber(element, 'staff') ?? 1) - 1;
    // `<tie>` is meant for the sound and `<tied>` for the drawing, but some programs only write one of them.
    const tieTypes = [...findAllAtPath(element, 'tie'), ...findAllAtPath(element, 'notations', 'tied')].map(
      (tie) => tie.attributes['type'],
    );
    const length = findChild(element, 'duration') ? this.readDuration(element) : (getWrittenNoteLength(element) ?? 0);
    return {
      id: `${this.partId}n${this.noteCount++}`,
      element,
      barIndex,
      quarter: previousChordNote ? previousChordNote.quarter : quarter,
      length: isGrace ? 0 : length,
      staff,
      voice: getChildText(element, 'voice') || (previousChordNote?.voice ?? '1'),
      pitch: this.getPitch(element, staff),
      isInChord: !!previousChordNote,
      isGrace,
      startsTie: tieTypes.includes('start'),
      endsTie: tieTypes.includes('stop'),
    };
  }

  private getPitch(note: XmlElement, staff: number): number | undefined {
    const pitchElement = findChild(note, 'pitch');
    if (!pitchElement) return findChild(note, 'unpitched') && this.getDrumKey(note);
    const writtenPitch =
      12 * ((getChildNumber(pitchElement, 'octave') ?? 4) + 1) +
      (SEMITONES[getChildText(pitchElement, 'step')] ?? 0) +
      (getChildNumber(pitchElement, 'alter') ?? 0);
    return Math.round(writtenPitch + (this.transposition.staves.get(staff) ?? this.transposition.others));
  }

  private getDrumKey(note: XmlElement): number {
    const instrumentId = findChild(note, 'instrument')?.attributes['id'];
    return this.drumKeys.get(instrumentId) ?? this.drumKeys.values().next().value ?? SNARE;
  }
}

/** Returns where a mark is drawn, in quarters from the start of its bar. This can be outside the bar. */
export const getDrawnMarkPosition = ({ element, quarter, divisions }: WrittenMark) =>
  quarter + (getChildNumber(element, 'offset') ?? 0) / divisions;

/** Returns where in its bar a mark takes effect. Ignores an `<offset>` that only moves the drawing. */
export function getEffectiveMarkPosition({ element, quarter, divisions }: WrittenMark, barLength: number): number {
  const soundOffsetElement = findChild(element.name === 'sound' ? element : findChild(element, 'sound'), 'offset');
  const offsetElement =
    soundOffsetElement ?? findAllAtPath(element, 'offset').find(({ attributes }) => attributes['sound'] === 'yes');
  return Math.max(0, Math.min(barLength, quarter + (parseNumber(offsetElement?.text) ?? 0) / divisions));
}

/** Returns the attributes of a mark's `<sound>` element, such as `tempo`. */
export const getSoundAttributes = ({ element }: WrittenMark) =>
  (element.name === 'sound' ? element : findChild(element, 'sound'))?.attributes;
