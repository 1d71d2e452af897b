import type { Score } from '../score/score';

/** Minimum size of a long score, in bars times staves. */
const LONG = 600;

/** Whether laying out the whole score takes noticeably long. */
export const isLongScore = (barCount: number, staves: number) => barCount * staves >= LONG;

/** Counts the staves of the visible parts. If `visibleParts` is empty, all parts are visible. */
export function countStaves({ parts }: Score, visibleParts: number[]): number {
  const drawn = parts.filter((_, id) => !visibleParts.length || visibleParts.includes(id));
  const staves = drawn.map(({ bars }) => Math.max(0, ...bars[0]!.notes.map(({ staff }) => staff)) + 1);
  return staves.reduce((sum, count) => sum + count, 0) || 1;
}
