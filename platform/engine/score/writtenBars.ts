/** A part's bars, and where in them each note and mark stands. Times are quarters from the start of the bar. */

import { findAll, findChild, parseNumber, getChildNumber, getChildText, type XmlElement } from './xml';

/** A note or a rest. */
export interface WrittenNote {
  /** The drawing knows it by the same one. */
  id: string;
  source: XmlElement;
  /** The index of its bar. */
  bar: number;
  quarter: number;
  /** As `<duration>` has it, whatever is drawn; 0 for a grace note. */
  length: number;
  /** From 0. */
  staff: number;
  voice: string;
  /** The MIDI key that sounds; none for a rest. */
  pitch?: number;
  /** It begins with the note before it. */
  isInChord: boolean;
  isGrace: boolean;
  startsTie: boolean;
  endsTie: boolean;
}

/** A `<direction>`, `<sound>` or `<harmony>`. */
export interface WrittenMark {
  source: XmlElement;
  quarter: number;
  /** Of a quarter: the unit of its `<offset>`. */
  divisions: number;
}

export interface WrittenBar {
  source: XmlElement;
  notes: WrittenNote[];
  marks: WrittenMark[];
  /** As far as its voices reach, with their rests. */
  length: number;
  /** As far as its notes do. */
  sounding: number;
  /** Of a quarter. */
  divisions: number;
}

/** Quarters: what is closer is the same place. */
export const QUARTER_TOLERANCE = 1e-3;
/** Quarters; a longer note or step would have the metronome count and Verovio draw for ever. */
const LONGEST = 256;
/** What a drum plays that doesn't tell its name. */
const SNARE = 38;
const SEMITONES: Partial<Record<string, number>> = { C: 0, D: 2, E: 4, F: 5, G: 7, A: 9, B: 11 };

/** Note types from the longest, of 32 quarters, on: each is half the one before. */
export const NOTE_TYPES = 'maxima long breve whole half quarter eighth 16th 32nd 64th 128th 256th 512th 1024th'.split(
  ' ',
);

export function noteTypeToQuarters(type: string, dots: number): number | undefined {
  const index = NOTE_TYPES.indexOf(type);
  return index < 0 ? undefined : 2 ** (5 - index) * (2 - 2 ** -dots);
}

/** The value that a note is drawn with. */
export const getWrittenLength = (note: XmlElement) =>
  noteTypeToQuarters(getChildText(note, 'type'), findAll(note, 'dot').length);

/** Reads the bars of one part in their order: some of what they say holds for those behind them. */
export class BarReader {
  private divisions = 1;
  /** Semitones from what is written to what sounds: for single staves, and for all others. */
  private transposed = { staves: new Map<number, number>(), others: 0 };
  private count = 0;
  private readonly drumKeys: Map<string | undefined, number>;

  /** `head` is the part's entry in the list of parts. */
  constructor(
    private readonly partId: string,
    head: XmlElement,
  ) {
    this.drumKeys = new Map(
      findAll(head, 'midi-instrument').flatMap((instrument) => {
        const key = getChildNumber(instrument, 'midi-unpitched');
        return key ? [[instrument.attributes['id'], key - 1]] : [];
      }),
    );
  }

  read(measure: XmlElement, index: number): WrittenBar {
    const bar: Omit<WrittenBar, 'divisions'> = { source: measure, notes: [], marks: [], length: 0, sounding: 0 };
    let quarter = 0;
    for (const source of measure.children) {
      const { name } = source;
      if (name === 'note') {
        const note = this.readNote(source, index, quarter, bar.notes.at(-1));
        bar.notes.push(note);
        if (!note.isInChord) quarter += note.length;
        if (note.pitch !== undefined) bar.sounding = Math.max(bar.sounding, note.quarter + note.length);
      } else if (name === 'backup') quarter = Math.max(0, quarter - this.quarters(source));
      else if (name === 'forward') quarter += this.duration(source);
      else if (name === 'attributes') this.readAttributes(source);
      else if (name === 'direction' || name === 'sound' || name === 'harmony')
        bar.marks.push({ source, quarter, divisions: this.divisions });
      bar.length = Math.max(bar.length, quarter);
    }
    if (bar.length > 4 * LONGEST) throw new Error('more than a bar can hold');
    return { ...bar, divisions: this.divisions };
  }

  private quarters(source: XmlElement): number {
    return Math.max(0, (getChildNumber(source, 'duration') ?? 0) / this.divisions);
  }

  private duration(source: XmlElement): number {
    const quarters = this.quarters(source);
    if (quarters > LONGEST) throw new Error('longer than a note can be');
    return quarters;
  }

  private readAttributes(attributes: XmlElement) {
    const divisions = getChildNumber(attributes, 'divisions') ?? 0;
    if (divisions > 0) this.divisions = divisions;
    for (const transpose of findAll(attributes, 'transpose')) {
      const semitones =
        (getChildNumber(transpose, 'chromatic') ?? 0) + 12 * (getChildNumber(transpose, 'octave-change') ?? 0);
      const staff = parseNumber(transpose.attributes['number']);
      if (staff) this.transposed.staves.set(staff - 1, semitones);
      else this.transposed = { staves: new Map(), others: semitones };
    }
  }

  private readNote(source: XmlElement, bar: number, quarter: number, before?: WrittenNote): WrittenNote {
    const leader = findChild(source, 'chord') && before;
    const isGrace = !!findChild(source, 'grace');
    const staff = (getChildNumber(source, 'staff') ?? 1) - 1;
    // One is meant for the sound and the other for the drawing, but programs write either alone.
    const ties = [...findAll(source, 'tie'), ...findAll(source, 'notations', 'tied')].map(
      (tie) => tie.attributes['type'],
    );
    const length = findChild(source, 'duration') ? this.duration(source) : (getWrittenLength(source) ?? 0);
    return {
      id: `${this.partId}n${this.count++}`,
      source,
      bar,
      quarter: leader ? leader.quarter : quarter,
      length: isGrace ? 0 : length,
      staff,
      voice: getChildText(source, 'voice') || (leader?.voice ?? '1'),
      pitch: this.pitchOf(source, staff),
      isInChord: !!leader,
      isGrace,
      startsTie: ties.includes('start'),
      endsTie: ties.includes('stop'),
    };
  }

  private pitchOf(note: XmlElement, staff: number): number | undefined {
    const pitch = findChild(note, 'pitch');
    if (!pitch) return findChild(note, 'unpitched') && this.drumOf(note);
    const written =
      12 * ((getChildNumber(pitch, 'octave') ?? 4) + 1) +
      (SEMITONES[getChildText(pitch, 'step')] ?? 0) +
      (getChildNumber(pitch, 'alter') ?? 0);
    return Math.round(written + (this.transposed.staves.get(staff) ?? this.transposed.others));
  }

  private drumOf(note: XmlElement): number {
    const instrument = findChild(note, 'instrument')?.attributes['id'];
    return this.drumKeys.get(instrument) ?? this.drumKeys.values().next().value ?? SNARE;
  }
}

/** Where a mark is drawn, which may be beyond its bar. */
export const getDrawnPosition = ({ source, quarter, divisions }: WrittenMark) =>
  quarter + (getChildNumber(source, 'offset') ?? 0) / divisions;

/** Where a mark takes effect. Its `<offset>` moves only the drawing unless it says otherwise, and never out of the bar. */
export function getSoundingPosition({ source, quarter, divisions }: WrittenMark, barLength: number): number {
  const own = findChild(source.name === 'sound' ? source : findChild(source, 'sound'), 'offset');
  const offset = own ?? findAll(source, 'offset').find(({ attributes }) => attributes['sound'] === 'yes');
  return Math.max(0, Math.min(barLength, quarter + (parseNumber(offset?.text) ?? 0) / divisions));
}

/** What a mark tells those who play it back. */
export const getSoundAttributes = ({ source }: WrittenMark) =>
  (source.name === 'sound' ? source : findChild(source, 'sound'))?.attributes;
