/** Keys of a transposed score. They are counted in fifths, from -7 (seven flats) to 7 (seven sharps). */

import type { ScoreInfo } from '../score/scoreInfo';

// Keys by semitones above C, as they are spelled when transposing up or down.
const UP = [0, 7, 2, -3, 4, -1, 6, 1, -4, 3, -2, 5];
const DOWN = [0, -5, 2, -3, 4, -1, -6, 1, -4, 3, -2, -7];
const MAX_SIGNS = 7;
const OCTAVE = 12;

/**
 * Returns a function that transposes the keys of a score. The first key determines the spelling, such as F♯ or G♭
 * major. If another key would then have more than seven signs, all keys are spelled the other way, or only that key if
 * neither spelling works.
 */
export function createKeyTransposer(
  semitones: number,
  { key, keys }: Pick<ScoreInfo, 'key' | 'keys'>,
): (fifths: number) => number {
  if (semitones % OCTAVE === 0) return (fifths) => fifths;
  const semitonesAboveC = (((key * 7 + semitones) % OCTAVE) + OCTAVE) % OCTAVE;
  const defaultDistance = (semitones < 0 ? DOWN : UP)[semitonesAboveC]! - key;
  const fits = (distance: number) => keys.every((fifths) => Math.abs(fifths + distance) <= MAX_SIGNS);
  const distance = [defaultDistance, defaultDistance - OCTAVE, defaultDistance + OCTAVE].find(fits) ?? defaultDistance;
  return (fifths) => {
    const newFifths = fifths + distance;
    return Math.abs(newFifths) <= MAX_SIGNS ? newFifths : newFifths - Math.sign(newFifths) * OCTAVE;
  };
}

/** Returns the key of the score for each transposition from an octave down to an octave up. */
export const getTransposedKeys = (info: ScoreInfo) =>
  Array.from({ length: 2 * OCTAVE + 1 }, (_, i) => createKeyTransposer(i - OCTAVE, info)(info.key));
