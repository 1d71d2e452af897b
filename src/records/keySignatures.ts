/** The 15 key signatures. `key` is the number of sharps, or of flats if negative. `value` names major and minor key. */
export const transposeDefaultValues = [
  { key: -7, keysig: '7 flats', value: 'C♭, a♭' },
  { key: -6, keysig: '6 flats', value: 'G♭, e♭' },
  { key: -5, keysig: '5 flats', value: 'D♭, b♭' },
  { key: -4, keysig: '4 flats', value: 'A♭, f' },
  { key: -3, keysig: '3 flats', value: 'E♭, c' },
  { key: -2, keysig: '2 flats', value: 'B♭, g' },
  { key: -1, keysig: '1 flat', value: 'F, d' },
  { key: 0, keysig: 'natural', value: 'C, a' },
  { key: 1, keysig: '1 sharp', value: 'G, e' },
  { key: 2, keysig: '2 sharps', value: 'D, b' },
  { key: 3, keysig: '3 sharps', value: 'A, f♯' },
  { key: 4, keysig: '4 sharps', value: 'E, c♯' },
  { key: 5, keysig: '5 sharps', value: 'B, g♯' },
  { key: 6, keysig: '6 sharps', value: 'F♯, d♯' },
  { key: 7, keysig: '7 sharps', value: 'C♯, a♯' },
];
