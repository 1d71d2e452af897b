/** A part's bars, and where in them each note and mark stands. Times are quarters from the start of the bar. */

import { all, child, numberIn, numberOf, textOf, type XmlElement } from './xml';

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
export const NEAR = 1e-3;
/** Quarters; a longer note or step would have the metronome count and Verovio draw for ever. */
const LONGEST = 256;
/** What a drum plays that doesn't tell its name. */
const SNARE = 38;
const SEMITONES: Partial<Record<string, number>> = { C: 0, D: 2, E: 4, F: 5, G: 7, A: 9, B: 11 };

/** Note types from the longest, of 32 quarters, on: each is half the one before. */
export const NOTE_TYPES = 'maxima long breve whole half quarter eighth 16th 32nd 64th 128th 256th 512th 1024th'.split(
  ' ',
);

export function quartersOf(type: string, dots: number): number | undefined {
  const index = NOTE_TYPES.indexOf(type);
  return index < 0 ? undefined : 2 ** (5 - index) * (2 - 2 ** -dots);
}

/** The value that a note is drawn with. */
export const drawnQuarters = (note: XmlElement) => quartersOf(textOf(note, 'type'), all(note, 'dot').length);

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
      all(head, 'midi-instrument').flatMap((instrument) => {
        const key = numberOf(instrument, 'midi-unpitched');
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
    return Math.max(0, (numberOf(source, 'duration') ?? 0) / this.divisions);
  }

  private duration(source: XmlElement): number {
    const quarters = this.quarters(source);
    if (quarters > LONGEST) throw new Error('longer than a note can be');
    return quarters;
  }

  private readAttributes(attributes: XmlElement) {
    const divisions = numberOf(attributes, 'divisions') ?? 0;
    if (divisions > 0) this.divisions = divisions;
    for (const transpose of all(attributes, 'transpose')) {
      const semitones = (numberOf(transpose, 'chromatic') ?? 0) + 12 * (numberOf(transpose, 'octave-change') ?? 0);
      const staff = numberIn(transpose.attributes['number']);
      if (staff) this.transposed.staves.set(staff - 1, semitones);
      else this.transposed = { staves: new Map(), others: semitones };
    }
  }

  private readNote(source: XmlElement, bar: number, quarter: number, before?: WrittenNote): WrittenNote {
    const leader = child(source, 'chord') && before;
    const isGrace = !!child(source, 'grace');
    const staff = (numberOf(source, 'staff') ?? 1) - 1;
    // One is meant for the sound and the other for the drawing, but programs write either alone.
    const ties = [...all(source, 'tie'), ...all(source, 'notations', 'tied')].map((tie) => tie.attributes['type']);
    const length = child(source, 'duration') ? this.duration(source) : (drawnQuarters(source) ?? 0);
    return {
      id: `${this.partId}n${this.count++}`,
      source,
      bar,
      quarter: leader ? leader.quarter : quarter,
      length: isGrace ? 0 : length,
      staff,
      voice: textOf(source, 'voice') || (leader?.voice ?? '1'),
      pitch: this.pitchOf(source, staff),
      isInChord: !!leader,
      isGrace,
      startsTie: ties.includes('start'),
      endsTie: ties.includes('stop'),
    };
  }

  private pitchOf(note: XmlElement, staff: number): number | undefined {
    const pitch = child(note, 'pitch');
    if (!pitch) return child(note, 'unpitched') && this.drumOf(note);
    const written =
      12 * ((numberOf(pitch, 'octave') ?? 4) + 1) +
      (SEMITONES[textOf(pitch, 'step')] ?? 0) +
      (numberOf(pitch, 'alter') ?? 0);
    return Math.round(written + (this.transposed.staves.get(staff) ?? this.transposed.others));
  }

  private drumOf(note: XmlElement): number {
    const instrument = child(note, 'instrument')?.attributes['id'];
    return this.drumKeys.get(instrument) ?? this.drumKeys.values().next().value ?? SNARE;
  }
}

/** Where a mark is drawn, which may be beyond its bar. */
export const drawnQuarter = ({ source, quarter, divisions }: WrittenMark) =>
  quarter + (numberOf(source, 'offset') ?? 0) / divisions;

/** Where a mark takes effect. Its `<offset>` moves only the drawing unless it says otherwise, and never out of the bar. */
export function soundingQuarter({ source, quarter, divisions }: WrittenMark, barLength: number): number {
  const own = child(source.name === 'sound' ? source : child(source, 'sound'), 'offset');
  const offset = own ?? all(source, 'offset').find(({ attributes }) => attributes['sound'] === 'yes');
  return Math.max(0, Math.min(barLength, quarter + (numberIn(offset?.text) ?? 0) / divisions));
}

/** What a mark tells those who play it back. */
export const soundOf = ({ source }: WrittenMark) =>
  (source.name === 'sound' ? source : child(source, 'sound'))?.attributes;
