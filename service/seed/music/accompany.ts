/** Creates accompanying voices from the chords of a piece. */

import { type Harmony, getChordTones } from './chords';
import { getTotalLength, makeNote, type Note, type Piece, type Voice } from './notation';
import { findPitchAtOrAbove, midi, type Pitch } from './pitch';

/**
 * A pattern that an accompaniment repeats in every bar. "B" is the bass, "F" its fifth, "c" the chord, "1" to "4" one
 * note of the chord, counted from below, and "r" a rest. Lengths are written as in `pieces/`. "*" is the duration of
 * the chord.
 */
type Figure = string;
export type Figures = {
  /** For the left hand of a soloist. */
  alone: Figure;
  /** For bass players, and for the left hand of a pianist who accompanies others. */
  bass: Figure;
  /** For the right hand of that pianist, or for the left hand of one who plays the melody in an ensemble. */
  chords: Figure;
  /** For a guitar that accompanies others. */
  plucked: Figure;
  /** For several players, each with a single note of the chord. */
  inner: Figure;
};

const held = { bass: 'B*', chords: 'c*', inner: '1*' };

/** Patterns by style and time signature. Those under '' are for all other time signatures. */
const figures: Record<string, Record<string, Figures>> = {
  easy: {
    '': { ...held, alone: 'B*', plucked: 'B*' },
  },
  song: {
    '2/4': { ...held, chords: '1e 2 3 2', alone: 'Be 1 2 3', plucked: 'Be 1 2 3' },
    '3/4': { ...held, chords: '1e 2 3 2 3 2', alone: 'Be 1 2 3 2 1', plucked: 'Be 1 2 3 2 1' },
    '4/4': { ...held, chords: '1e 2 3 2 1 2 3 2', alone: 'Be 1 2 3 F 1 2 3', plucked: 'Be 1 2 3 F 1 2 3' },
    '6/8': { ...held, chords: '1e 2 3 2 3 2', alone: 'Be 1 2 3 2 1', plucked: 'Be 1 2 3 2 1' },
  },
  hymn: {
    '': { ...held, alone: 'B*', plucked: 'Bq 1 2 3' },
    '6/8': { ...held, alone: 'B*', plucked: 'Be 1 2 3 2 1' },
  },
  waltz: {
    '3/4': { alone: "Bq c' c'", bass: 'B*', chords: "rq c' c'", plucked: "Bq c' c'", inner: "rq 1' 1'" },
  },
  march: {
    '2/4': { alone: "Be c' F c'", bass: 'Bq F', chords: "re c' r c'", plucked: 'Be c F c', inner: "re 1' r 1'" },
    '4/4': { alone: "Bq c' F c'", bass: 'Bq r F r', chords: "rq c' r c'", plucked: 'Bq c F c', inner: "rq 1' r 1'" },
  },
  jig: {
    '6/8': {
      alone: "Bq ce' Fq ce'",
      bass: 'Bq. F',
      chords: "rq ce' rq ce'",
      plucked: 'Bq ce Fq ce',
      inner: "rq 1e' rq 1e'",
    },
  },
  polonaise: {
    '3/4': {
      alone: "Be cs' c' ce' c' c' c'",
      bass: 'Bq r F',
      chords: "re cs' c' ce' c' c' c'",
      plucked: 'Be 1s 2 3e 2 3 2',
      inner: "re 1s' 1' 1e' 1' 1' 1'",
    },
  },
  rock: {
    '4/4': {
      alone: 'Be B B B B B B B',
      bass: 'Be B B B B B B F',
      chords: "rq cq' rq cq'",
      plucked: 'Be 1 2 3 F 1 2 3',
      inner: '1*',
    },
    '3/4': { alone: 'Be B B B B B', bass: 'Be B B B B F', chords: "rq cq' cq'", plucked: 'Be 1 2 3 2 1', inner: '1*' },
    '6/8': { alone: 'Be 1 2 3 2 1', bass: 'Bq. B', chords: 'c*', plucked: 'Be 1 2 3 2 1', inner: '1*' },
    '2/4': { alone: 'Be B B B', bass: 'Be B B B', chords: "re ce' re ce'", plucked: 'Be 1 2 3', inner: '1*' },
  },
};

export function getAccompanimentFigures({ beats, beatType }: Piece, feel: string): Figures {
  const byTime = figures[feel] ?? {};
  const found = byTime[`${beats}/${beatType}`] ?? byTime[''];
  if (!found) throw new Error(`There is no "${feel}" accompaniment for ${beats}/${beatType}`);
  return found;
}

/** Patterns for drums. "B" is the bass drum, and "c" the snare drum. */
export const drumFigures: Record<string, Figure> = {
  '2/4': 'Be cs c Be c',
  '3/4': 'Bq c c',
  '4/4': 'Bq ce c Bq ce c',
  '6/8': 'Bq ce Bq ce',
};

/** A function that returns the notes for one sign of a pattern. `isNew` is true for the first notes of a chord. */
export type NotePicker = (sign: string, harmony: Harmony, isNew: boolean) => Pitch[];

/** Repeats a pattern throughout the piece, with rests where there are no chords. */
export function createAccompaniment(
  { harmonies = [], parts, beatType }: Piece,
  figure: Figure,
  play: NotePicker,
): Voice {
  const lengths = parts[0]!.staves[0]![0]!.map(getTotalLength);
  const long = longNotes(beatType === 8 ? ['h.', 'q.', 'q', 'e', 's'] : ['w', 'h.', 'h', 'q.', 'q', 'e.', 'e', 's']);
  return lengths.map((length, n) => {
    const chords = harmonies[n]!;
    if (!chords.length) return long([], 0, length);
    const hold = (pitchesOf: (chord: Harmony) => Pitch[]) =>
      chords.flatMap((chord) => long(pitchesOf(chord), chord.at, chord.length));
    if (figure.endsWith('*')) return hold((chord) => play(figure.charAt(0), chord, true));
    if (n === lengths.length - 1) return hold((chord) => lastChord(figure, (sign) => play(sign, chord, true)));
    const notes = playBar(figure, length, chords, play);
    const end = getTotalLength(notes);
    return [...notes, ...long([], end, length - end)];
  });
}

/** Returns the notes to hold for a chord in the last bar: those of the pattern that one hand can reach. */
function lastChord(figure: Figure, play: (sign: string) => Pitch[]): Pitch[] {
  const bass = figure.includes('B') ? play('B') : [];
  const upper = /[c1-4]/.test(figure) ? play('c') : [];
  const byKey = new Map([...bass, ...upper].map((pitch) => [midi(pitch), pitch]));
  const lowest = Math.min(...byKey.keys());
  return [...byKey].filter(([key]) => key <= lowest + 12).map(([, pitch]) => pitch);
}

function playBar(figure: Figure, barLength: number, chords: Harmony[], play: NotePicker): Note[] {
  const notes: Note[] = [];
  let at = 0;
  let lastLength = 'q';
  let playedChord: Harmony | undefined;
  for (const [, sign = '', length = lastLength, marks = ''] of figure.matchAll(/([BFcr1-4])([whqest]\.?)?('?)/g)) {
    lastLength = length;
    const note = makeNote([], length, at, marks);
    if (at + note.length > barLength) break;
    const chord = chords.findLast((candidate) => candidate.at <= at)!;
    const pitches = sign === 'r' ? [] : play(sign, chord, chord !== playedChord);
    if (pitches.length) playedChord = chord;
    notes.push({ ...note, pitches, marks: pitches.length ? marks : '' });
    at += note.length;
  }
  return notes;
}

/** Creates a note or rest of any length. If none of `names` has this length, creates several and ties the notes. */
const longNotes = (names: string[]) => (pitches: Pitch[], start: number, length: number) => {
  const notes: Note[] = [];
  let at = start;
  while (at < start + length) {
    const left = start + length - at;
    const note = names.map((name) => makeNote(pitches, name, at)).find((candidate) => candidate.length <= left);
    if (!note) throw new Error(`There is no note with a length of ${left}`);
    at += note.length;
    notes.push(pitches.length && at < start + length ? { ...note, marks: '~' } : note);
  }
  return notes;
};

/** Creates a bass player. It chooses the octave closest to its previous note, up to `span` semitones above `low`. */
export function createBassNotePicker(low: number, span = 16): NotePicker {
  let last = low + 7;
  return (sign, harmony, isNew) => {
    const [root, , fifth] = getChordTones(harmony);
    const tone = sign === 'F' && !isNew ? fifth! : (harmony.bass ?? root!);
    const lowest = findPitchAtOrAbove(low, tone);
    const above = { ...lowest, octave: lowest.octave + 1 };
    const isNearer = midi(above) <= low + span && Math.abs(midi(above) - last) < Math.abs(midi(lowest) - last);
    const pitch = isNearer ? above : lowest;
    last = midi(pitch);
    return [pitch];
  };
}

/** Returns the three most important notes of a chord, close together above `low`. */
function closeChord(harmony: Harmony, low: number): Pitch[] {
  const tones = getChordTones(harmony);
  const upper = tones.length > 3 ? tones.slice(1) : tones; // the bass already plays the root
  return upper.map((tone) => findPitchAtOrAbove(low, tone)).sort((a, b) => midi(a) - midi(b));
}

export const createChordNotePicker =
  (low: number): NotePicker =>
  (sign, harmony) => {
    const chord = closeChord(harmony, low);
    if (sign === 'c') return chord;
    const pitch = chord[(Number(sign) - 1) % 3]!;
    return [sign === '4' ? { ...pitch, octave: pitch.octave + 1 } : pitch];
  };

/** Creates a player that plays both bass and chords, for one hand on the piano or for a guitar. */
export function createCombinedNotePicker(bassLow: number, chordLow: number): NotePicker {
  const bass = createBassNotePicker(bassLow, chordLow - bassLow);
  const chord = createChordNotePicker(chordLow);
  return (sign, ...rest) => (sign === 'B' || sign === 'F' ? bass : chord)(sign, ...rest);
}
