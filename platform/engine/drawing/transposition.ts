/** The names of keys when a score is transposed. Keys are counted in fifths: -7 has seven flats, 7 seven sharps. */

import type { ScoreInfo } from '../score/scoreInfo';

// Keys by semitones above C: the spelling when going up, and when going down.
const UP = [0, 7, 2, -3, 4, -1, 6, 1, -4, 3, -2, 5];
const DOWN = [0, -5, 2, -3, 4, -1, -6, 1, -4, 3, -2, -7];
const MOST_SIGNS = 7;
const OCTAVE = 12;

/**
 * Gives the new key for each key of a score. It is spelled as the app names the first one, or all of it the other way when
 * another key would have more signs than there are; where neither is possible, single keys change sides.
 */
export function createKeyTransposer(
  semitones: number,
  { key, keys }: Pick<ScoreInfo, 'key' | 'keys'>,
): (fifths: number) => number {
  if (semitones % OCTAVE === 0) return (fifths) => fifths;
  const target = (((key * 7 + semitones) % OCTAVE) + OCTAVE) % OCTAVE;
  const usual = (semitones < 0 ? DOWN : UP)[target]! - key;
  const fits = (distance: number) => keys.every((each) => Math.abs(each + distance) <= MOST_SIGNS);
  const distance = [usual, usual - OCTAVE, usual + OCTAVE].find(fits) ?? usual;
  return (fifths) => {
    const moved = fifths + distance;
    return Math.abs(moved) <= MOST_SIGNS ? moved : moved - Math.sign(moved) * OCTAVE;
  };
}

/** For each transposition from an octave down to an octave up. */
export const getTransposedKeys = (info: ScoreInfo) =>
  Array.from({ length: 2 * OCTAVE + 1 }, (_, i) => createKeyTransposer(i - OCTAVE, info)(info.key));
