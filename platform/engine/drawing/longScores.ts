import type { Score } from '../score/score';

/** Bars times staves. */
const LONG = 600;

/** Laying out all of it takes long enough to be felt. */
export const isLongScore = (barCount: number, staves: number) => barCount * staves >= LONG;

/** `visibleParts` are ids of parts, none meaning all. */
export function countStaves({ parts }: Score, visibleParts: number[]): number {
  const drawn = parts.filter((_, id) => !visibleParts.length || visibleParts.includes(id));
  const staves = drawn.map(({ bars }) => Math.max(0, ...bars[0]!.notes.map(({ staff }) => staff)) + 1);
  return staves.reduce((sum, count) => sum + count, 0) || 1;
}
