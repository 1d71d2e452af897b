/** Colors and functions that all generated pictures share. */

import { brandColors } from '../brandColors';

export const pastelColors = ['#E4E0FF', '#D3F5EC', '#FFE9C4', '#FFE0DA', '#DDE9FA', '#F1E3F7'];
export const strongColors = [
  brandColors.violet,
  '#2FA88C',
  '#E08A2B',
  '#E2705F',
  '#2E68C0',
  '#8A4FA3',
  brandColors.ink,
];

/** Returns a function that picks random entries from lists. The same text always leads to the same choices. */
export function createSeededPicker(text: string) {
  let state = Array.from(text).reduce(
    (sum, character) => Math.imul(sum ^ character.codePointAt(0)!, 16_777_619),
    2_166_136_261,
  );
  return <T>(list: readonly T[]): T => {
    state = Math.imul(state ^ (state >>> 15), 2_246_822_507);
    state = Math.imul(state ^ (state >>> 13), 3_266_489_909) + 1;
    return list[(state >>> 16) % list.length]!;
  };
}

export const svg = (width: number, height: number, content: string) =>
  `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 ${width} ${height}" width="${width}" height="${height}">${content}</svg>`;
