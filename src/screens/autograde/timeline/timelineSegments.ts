import type { Mistake } from '@platform';
import type { AutogradeDetailedResult } from '@/modules/autograde/autogradeStoreChunk';
import { brandColors } from '@/ui';

/** A colored segment of the bar. Its position and width are in px. */
export interface Segment {
  left: number;
  width: number;
  color: string;
}

const weights: Record<Mistake, number> = {
  PITCH_WRONG: 10,
  NOTE_MISSED: 8,
  REST_MISSED: 5,
  ONSET_LATE: 3,
  ONSET_EARLY: 3,
  OFFSET_EARLY: 2,
  OFFSET_LATE: 1,
};
const graveWeight = 6;
const grave = 'rgb(255, 53, 66)';
const slight = 'rgb(255, 147, 24)';
/** Gap in px below which mistakes are joined, and minimum width in px of a segment with mistakes. */
const joinDistance = 12;
const leastWidth = 6;

/** Groups notes with mistakes if they are close together. A group's weight is the sum of each note's worst mistake. */
function joinMistakes(results: AutogradeDetailedResult[], longestGap: number) {
  const runs: { start: number; end: number; weight: number }[] = [];
  for (const { start, duration, mistakes } of results) {
    const weight = mistakes[0] ? weights[mistakes[0]] : 0;
    const last = runs.at(-1);
    if (last && start - last.end < longestGap)
      Object.assign(last, { end: start + duration, weight: last.weight + weight });
    else runs.push({ start, end: start + duration, weight });
  }
  return runs;
}

/** Fills the gaps before, between and after the blocks with segments for what was played well. */
function fillGaps(blocks: Segment[], barWidth: number): Segment[] {
  const filler = (left: number, right: number) =>
    right > left ? [{ left, width: right - left, color: brandColors.contentPrimary }] : [];
  const ends = [0, ...blocks.map(({ left, width }) => left + width)];
  return ends.flatMap((end, index) => {
    const next = blocks[index];
    return next ? [...filler(end, next.left), next] : filler(end, barWidth);
  });
}

export function getTimelineSegments(results: AutogradeDetailedResult[], duration: number, barWidth: number) {
  const scale = barWidth / duration;
  const blocks = joinMistakes(results, joinDistance / scale).map(({ start, end, weight }) => ({
    left: start * scale,
    width: Math.max(leastWidth, (end - start) * scale),
    color: weight >= graveWeight ? grave : slight,
  }));
  return fillGaps(blocks, barWidth);
}
