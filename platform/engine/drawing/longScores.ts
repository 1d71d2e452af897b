import type { Score } from '../score/score';

/** Minimum size of a long score, in bars times staves. */
const LONG_SCORE_SIZE = 600;

/** Whether laying out the whole score takes noticeably long. */
export const isLongScore = (barCount: number, staffCount: number) => barCount * staffCount >= LONG_SCORE_SIZE;

/** Counts the staves of the visible parts. If `visibleParts` is empty, all parts are visible. */
export function countStaves({ parts }: Score, visibleParts: number[]): number {
  const shownParts = parts.filter((_, id) => !visibleParts.length || visibleParts.includes(id));
  const staffCounts = shownParts.map(({ bars }) => Math.max(0, ...bars[0]!.notes.map(({ staff }) => staff)) + 1);
  return staffCounts.reduce((sum, count) => sum + count, 0) || 1;
}
