import { getVisibleParts, type Score } from '../score/score';

/** Minimum size of a long score, in bars times staves. */
const LONG = 600;

/** Whether laying out the whole score takes noticeably long. */
export const isLongScore = (barCount: number, staves: number) => barCount * staves >= LONG;

/** Counts the staves of the visible parts. */
export function countStaves(score: Score, visibleParts: number[]): number {
  const staves = getVisibleParts(score, visibleParts).map(
    ({ bars }) => Math.max(0, ...bars[0]!.notes.map(({ staff }) => staff)) + 1,
  );
  return staves.reduce((sum, count) => sum + count, 0);
}
