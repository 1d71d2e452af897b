/** Harmonizes a melody for several players: decides who plays which note of a chord. */

import { type Harmony, getChordTones } from './chords';
import type { Note, Voice } from './notation';
import { findPitchAtOrAbove, midi, type Pitch } from './pitch';

/** The range in which a player's notes should be, in MIDI numbers. */
export type Register = { low: number; high: number };

const inRegister = (harmony: Harmony, { low, high }: Register): Pitch[] =>
  getChordTones(harmony).flatMap((tone) => {
    const lowest = findPitchAtOrAbove(low, tone);
    const pitches = [0, 1, 2].map((octaves) => ({ ...lowest, octave: lowest.octave + octaves }));
    return pitches.filter((pitch) => midi(pitch) <= high);
  });

/** Returns all ways to pick one entry from each list. */
const combinations = <T>(lists: T[][]): T[][] =>
  lists.reduce<T[][]>((all, list) => all.flatMap((start) => list.map((entry) => [...start, entry])), [[]]);

/** Returns the notes of the melody that sound during a chord, as MIDI numbers. */
function melodyDuring(bar: Note[], { at, length }: Harmony): number[] {
  const sounding = bar.filter((note) => note.at < at + length && note.at + note.length > at);
  return sounding.flatMap(({ pitches }) => pitches.map(midi));
}

const isFifthOrOctave = (a: number, b: number) => [0, 7].includes(Math.abs(a - b) % 12);

/**
 * Finds the notes of the inner voices for each chord, from high to low. Prefers small steps and complete chords, and
 * avoids crossing voices and parallel fifths or octaves.
 */
export function createInnerVoices(
  melody: Voice,
  harmonies: Harmony[][],
  basses: Map<Harmony, Pitch>,
  registers: Register[],
) {
  const found = new Map<Harmony, Pitch[]>();
  let before: number[] | undefined; // melody, inner voices, bass
  melody.forEach((bar, n) => {
    for (const harmony of harmonies[n]!) {
      const sung = melodyDuring(bar, harmony);
      const tones = getChordTones(harmony).map((tone) => midi({ ...tone, octave: 4 }) % 12);
      const bass = midi(basses.get(harmony)!);
      const choices = combinations(registers.map((register) => inRegister(harmony, register)));
      const costOf = (pitches: Pitch[]) =>
        voicingCost({ tones, keys: pitches.map(midi), sung, bass, before, registers });
      const best = choices
        .map((pitches) => ({ pitches, cost: costOf(pitches) }))
        .reduce((a, b) => (b.cost < a.cost ? b : a));
      found.set(harmony, best.pitches);
      before = [sung[0] ?? bass, ...best.pitches.map(midi), bass];
    }
  });
  return found;
}

/**
 * The notes that sound during a chord, as MIDI numbers: `keys` in the inner voices from high to low, `sung` in the
 * melody, and `bass`. `before` has one note of each voice during the previous chord. `tones` are the notes of the chord
 * itself, from 0 (C) to 11 (B).
 */
type Voicing = {
  tones: number[];
  keys: number[];
  sung: number[];
  bass: number;
  before?: number[];
  registers: Register[];
};

function voicingCost({ tones, keys, sung, bass, before, registers }: Voicing): number {
  const all = [sung[0] ?? bass, ...keys, bass];
  return (
    gapsCost(tones, all) +
    keys.reduce(
      (sum, key, i) =>
        sum + placeCost(key, { above: i ? keys[i - 1]! : Math.min(...sung, 200), bass, ...registers[i]! }),
      0,
    ) +
    (before ? movesCost(before, all) : 0)
  );
}

/** Costs of leaving out a chord's root, third, fifth or seventh. */
const MISSING = [2, 14, 2, 6];

function gapsCost(tones: number[], keys: number[]): number {
  return tones.reduce((sum, tone, i) => {
    const times = keys.filter((key) => key % 12 === tone).length;
    const isColour = i % 2 === 1; // third or seventh, which shouldn't be doubled
    return sum + (times ? Number(isColour) * 4 * (times - 1) : MISSING[i]!);
  }, 0);
}

function placeCost(key: number, { above, bass, low, high }: Register & { above: number; bass: number }): number {
  const fromMiddle = Math.abs(key - (low + high) / 2) / 4;
  return fromMiddle + (key > above ? 9 : 0) + (key === above ? 4 : 0) + (key < bass ? 100 : 0) + (key === bass ? 6 : 0);
}

function movesCost(before: number[], keys: number[]): number {
  const moves = keys.map((key, i) => key - before[i]!);
  const inner = moves.slice(1, -1).reduce((sum, move) => sum + Math.abs(move), 0);
  const parallels = keys.flatMap((a, i) =>
    keys.slice(i + 1).filter((b, n) => moves[i] && moves[i] === moves[i + 1 + n] && isFifthOrOctave(a, b)),
  );
  return inner + 10 * parallels.length;
}
