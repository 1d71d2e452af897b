/** A clef's sign and line. `octaves` is how much higher than written the notes sound. */
export type Clef = [sign: 'G' | 'F' | 'C', line: number, octaves?: number];

/**
 * Describes an instrument apart from any piece; a `Part` is one of these plus its staves. Pitches
 * stay as they sound up to the MusicXML writer, which moves them by `higher`. The `octaves` of a
 * clef move nothing there, so a guitar's notes are written out at their sounding pitch.
 */
export type Instrument = {
  /**
   * Also tells parts apart: `numberDuplicateParts` adds a number to equal names, and leaves an
   * empty name as it is.
   */
  name: string;
  /**
   * Gets the same number as `name` when an instrument occurs twice, as in "Vln. 2".
   */
  short: string;
  /** Name of the instrument in the catalog, which clients translate. */
  key: string;
  /** General MIDI program, counted from 1. */
  program: number;
  /** One for each staff. */
  clefs: Clef[];
  /** Lowest and highest notes, as they sound. */
  range: [low: string, high: string];
  /** How much higher the notes are written than they sound. */
  higher?: [steps: number, semitones: number];
  /** Whether the instrument can play several notes at once. */
  hasChords?: true;
  /**
   * Puts the part on MIDI channel 10 and leaves its key signature empty. Timpani don't set it,
   * since they are tuned to real pitches.
   */
  isDrum?: true;
};

/**
 * These arrays are shared by many rows, so changing one in place would change the clef of each
 * instrument that uses it.
 */
const G: Clef = ['G', 2];
const F: Clef = ['F', 4];
const C: Clef = ['C', 3];
/**
 * One step and two semitones up: a sounding B♭3 is written as C4.
 */
const inBFlat: [number, number] = [1, 2];
/**
 * A fifth up: a sounding F3 is written as C4.
 */
const inF: [number, number] = [4, 7];

/**
 * A row without a `key` gets one from its own name; recorders and voices set it because several
 * rows share one catalog entry. In `higher`, an octave counts as 7 steps and 12 semitones, so the
 * tenor saxophone's [8, 14] is [1, 2] plus an octave. `satisfies` checks the rows but keeps their
 * exact names for `InstrumentName`.
 */
const rows = {
  'piano': { name: 'Piano', short: 'Pno.', program: 1, clefs: [G, F], range: ['A0', 'C8'], hasChords: true },
  'organ': { name: 'Organ', short: 'Org.', program: 20, clefs: [G, F], range: ['C2', 'C7'], hasChords: true },
  'harpsichord': { name: 'Harpsichord', short: 'Hpsd.', program: 7, clefs: [G, F], range: ['F1', 'F6'], hasChords: true },
  'accordion': { name: 'Accordion', short: 'Acc.', program: 22, clefs: [G, F], range: ['C2', 'A6'], hasChords: true },
  'synthesizer': { name: 'Synthesizer', short: 'Syn.', program: 82, clefs: [G, F], range: ['C1', 'C7'], hasChords: true },
  'harp': { name: 'Harp', short: 'Hp.', program: 47, clefs: [G, F], range: ['C1', 'G7'], hasChords: true },
  'guitar': { name: 'Guitar', short: 'Gtr.', program: 25, clefs: [['G', 2, -1]], range: ['E2', 'B5'], hasChords: true },
  'bass': { name: 'Bass Guitar', short: 'Bass', program: 34, clefs: [['F', 4, -1]], range: ['E1', 'G4'] },
  'violin': { name: 'Violin', short: 'Vln.', program: 41, clefs: [G], range: ['G3', 'E7'] },
  'viola': { name: 'Viola', short: 'Vla.', program: 42, clefs: [C], range: ['C3', 'E6'] },
  'cello': { name: 'Violoncello', short: 'Vc.', program: 43, clefs: [F], range: ['C2', 'A5'] },
  'contrabass': { name: 'Double Bass', short: 'Db.', program: 44, clefs: [['F', 4, -1]], range: ['E1', 'G4'] },
  'piccolo': { name: 'Piccolo', short: 'Picc.', program: 73, clefs: [['G', 2, 1]], range: ['D5', 'C8'] },
  'flute': { name: 'Flute', short: 'Fl.', program: 74, clefs: [G], range: ['C4', 'D7'] },
  'oboe': { name: 'Oboe', short: 'Ob.', program: 69, clefs: [G], range: ['Bb3', 'A6'] },
  'english horn': { name: 'English Horn', short: 'E. Hn.', program: 70, clefs: [G], range: ['E3', 'C6'], higher: inF },
  'clarinet': { name: 'Clarinet in B♭', short: 'Cl.', program: 72, clefs: [G], range: ['D3', 'Bb6'], higher: inBFlat },
  'bassoon': { name: 'Bassoon', short: 'Bsn.', program: 71, clefs: [F], range: ['Bb1', 'Eb5'] },
  'soprano saxophone': { name: 'Soprano Saxophone', short: 'S. Sax.', program: 65, clefs: [G], range: ['Ab3', 'Eb6'], higher: inBFlat },
  'alto saxophone': { name: 'Alto Saxophone', short: 'A. Sax.', program: 66, clefs: [G], range: ['Db3', 'Ab5'], higher: [5, 9] },
  'tenor saxophone': { name: 'Tenor Saxophone', short: 'T. Sax.', program: 67, clefs: [G], range: ['Ab2', 'Eb5'], higher: [8, 14] },
  'baritone saxophone': { name: 'Baritone Saxophone', short: 'B. Sax.', program: 68, clefs: [G], range: ['Db2', 'Ab4'], higher: [12, 21] },
  'trumpet': { name: 'Trumpet in B♭', short: 'Tpt.', program: 57, clefs: [G], range: ['E3', 'Bb5'], higher: inBFlat },
  'french horn': { name: 'Horn in F', short: 'Hn.', program: 61, clefs: [G], range: ['F2', 'F5'], higher: inF },
  'trombone': { name: 'Trombone', short: 'Tbn.', program: 58, clefs: [F], range: ['E2', 'Bb4'] },
  'tuba': { name: 'Tuba', short: 'Tba.', program: 59, clefs: [F], range: ['D1', 'F4'] },
  'soprano recorder': { name: 'Soprano Recorder', short: 'S. Rec.', key: 'recorder', program: 75, clefs: [['G', 2, 1]], range: ['C5', 'D7'] },
  'alto recorder': { name: 'Alto Recorder', short: 'A. Rec.', key: 'recorder', program: 75, clefs: [G], range: ['F4', 'G6'] },
  'tenor recorder': { name: 'Tenor Recorder', short: 'T. Rec.', key: 'recorder', program: 75, clefs: [G], range: ['C4', 'D6'] },
  'bass recorder': { name: 'Bass Recorder', short: 'B. Rec.', key: 'recorder', program: 75, clefs: [['F', 4, 1]], range: ['F3', 'G5'] },
  'voice': { name: 'Voice', short: 'V.', program: 53, clefs: [G], range: ['A3', 'F5'] },
  'upper voices': { name: 'Soprano, Alto', short: 'S. A.', key: 'voice', program: 53, clefs: [G], range: ['F3', 'A5'] },
  'lower voices': { name: 'Tenor, Bass', short: 'T. B.', key: 'voice', program: 53, clefs: [F], range: ['E2', 'A4'] },
  'timpani': { name: 'Timpani', short: 'Timp.', program: 48, clefs: [F], range: ['D2', 'C4'] },
  'percussion': { name: 'Drums', short: 'Dr.', program: 1, clefs: [['F', 4, -1]], range: ['B1', 'A3'], isDrum: true },
  /** For testing that clients can handle a part without a name. */
  'unnamed': { name: '', short: '', key: '', program: 71, clefs: [F], range: ['C2', 'E5'] },
} satisfies Record<string, Omit<Instrument, 'key'> & { key?: string }>;

/**
 * A union of the row names. Annotating `rows` as a `Record<string, …>` would widen this to plain
 * `string`, and misspelled names would then compile.
 */
export type InstrumentName = keyof typeof rows;

/**
 * Narrows a name from a piece's text, so that `readPiece` can pass it to `instrument` without a
 * cast and report other names as unknown.
 */
export const isInstrument = (name: string): name is InstrumentName => name in rows;

/**
 * The row is spread last, so its own `key` wins, even the empty one of 'unnamed'. Otherwise
 * 'english horn' gives "english.horn"; replacing one space is enough because no row name has two.
 * The copy is shallow: `clefs` and `range` still belong to the table.
 */
export function instrument(name: InstrumentName): Instrument {
  return { key: name.replace(' ', '.'), ...rows[name] };
}
