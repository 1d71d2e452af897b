/** The spelling of a score in another key. Keys are counted in fifths: -7 has seven flats, 7 seven sharps. */

import type { ScoreInfo } from '../score/scoreInfo';

// Keys by semitones above C: the spelling when going up, and when going down.
const UP = [0, 7, 2, -3, 4, -1, 6, 1, -4, 3, -2, 5];
const DOWN = [0, -5, 2, -3, 4, -1, -6, 1, -4, 3, -2, -7];
/** Intervals by distance in fifths, from -12 to 12. */
const INTERVALS = 'd2 d6 d3 d7 d4 d8 d5 m2 m6 m3 m7 P4 P1 P5 M2 M6 M3 M7 A4 A1 A5 A2 A6 A3 A7'.split(' ');
const MOST_SIGNS = 7;
const OCTAVE = 12;

interface Transposition {
  /** Verovio's option. */
  interval: string;
  /** By so many fifths every key moves. */
  fifths: number;
}

/** Spelled as the app names the new key, unless another key of the score would then have more signs than there are. */
export function transpositionBy(semitones: number, { key, keys }: Pick<ScoreInfo, 'key' | 'keys'>): Transposition {
  if (!semitones) return { interval: '', fifths: 0 };
  const isDown = semitones < 0;
  const sign = isDown ? '-' : '';
  if (Math.abs(semitones) === OCTAVE) return { interval: `${sign}P8`, fifths: 0 };
  const target = (((key * 7 + semitones) % 12) + 12) % 12;
  const usual = (isDown ? DOWN : UP)[target]! - key;
  const spellings = [usual, usual - 12, usual + 12].flatMap((fifths) => {
    const interval = INTERVALS[12 + (isDown ? -fifths : fifths)];
    const signs = Math.max(MOST_SIGNS, ...keys.map((each) => Math.abs(each + fifths)));
    return interval ? { interval: sign + interval, fifths, signs } : [];
  });
  return spellings.reduce((best, other) => (other.signs < best.signs ? other : best));
}

/** For each transposition from an octave down to an octave up. */
export const transposedKeys = (info: ScoreInfo) =>
  Array.from({ length: 2 * OCTAVE + 1 }, (_, i) => info.key + transpositionBy(i - OCTAVE, info).fifths);
