// Keys by semitones above C, in fifths: the spelling when going up, and when going down.
const UP = [0, 7, 2, -3, 4, -1, 6, 1, -4, 3, -2, 5];
const DOWN = [0, -5, 2, -3, 4, -1, -6, 1, -4, 3, -2, -7];
/** Intervals by distance in fifths, from -12 to 12. */
const INTERVALS = 'd2 d6 d3 d7 d4 d8 d5 m2 m6 m3 m7 P4 P1 P5 M2 M6 M3 M7 A4 A1 A5 A2 A6 A3 A7'.split(' ');

/** Verovio's option for `semitones` from the key `fifths`, spelled as the app names the new key. */
export function transposeOption(fifths: number, semitones: number): string {
  if (!semitones) return '';
  const down = semitones < 0;
  const sign = down ? '-' : '';
  if (Math.abs(semitones) === 12) return `${sign}P8`;
  const target = (((fifths * 7 + semitones) % 12) + 12) % 12;
  const distance = (down ? DOWN : UP)[target]! - fifths;
  const interval = INTERVALS[12 + (down ? -distance : distance)];
  return interval ? sign + interval : String(semitones);
}
