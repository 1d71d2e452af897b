import type { Mistake } from '@platform';
import type { AutogradeDetailedResult } from '@/modules/autograde/autogradeStoreChunk';
import { brandColors } from '@/ui';

/** A colored segment of the timeline. Its position and width are in px. */
export interface Segment {
  left: number;
  width: number;
  color: string;
}

const weightByMistake: Record<Mistake, number> = {
  PITCH_WRONG: 10,
  NOTE_MISSED: 8,
  REST_MISSED: 5,
  ONSET_LATE: 3,
  ONSET_EARLY: 3,
  OFFSET_EARLY: 2,
  OFFSET_LATE: 1,
};
const severeWeight = 6;
const severeColor = 'rgb(255, 53, 66)';
const minorColor = 'rgb(255, 147, 24)';
/** Gap in px below which mistakes are joined, and minimum width in px of a segment with mistakes. */
const joinDistance = 12;
const minWidth = 6;

/** Groups notes with mistakes if they are close together. A group's weight is the sum of each note's worst mistake. */
function joinMistakes(results: AutogradeDetailedResult[], maxGap: number) {
  const groups: { start: number; end: number; weight: number }[] = [];
  for (const { start, duration, mistakes } of results) {
    const weight = mistakes[0] ? weightByMistake[mistakes[0]] : 0;
    const lastGroup = groups.at(-1);
    if (lastGroup && start - lastGroup.end < maxGap)
      Object.assign(lastGroup, { end: start + duration, weight: lastGroup.weight + weight });
    else groups.push({ start, end: start + duration, weight });
  }
  return groups;
}

/** Fills the gaps before, between and after the mistakes with segments for what was played well. */
function fillGaps(mistakeSegments: Segment[], timelineWidth: number): Segment[] {
  const fillGap = (left: number, right: number) =>
    right > left ? [{ left, width: right - left, color: brandColors.contentPrimary }] : [];
  const gapStarts = [0, ...mistakeSegments.map(({ left, width }) => left + width)];
  return gapStarts.flatMap((gapStart, index) => {
    const nextSegment = mistakeSegments[index];
    return nextSegment ? [...fillGap(gapStart, nextSegment.left), nextSegment] : fillGap(gapStart, timelineWidth);
  });
}

export function getTimelineSegments(results: AutogradeDetailedResult[], duration: number, timelineWidth: number) {
  const pxPerSecond = timelineWidth / duration;
  const mistakeSegments = joinMistakes(results, joinDistance / pxPerSecond).map(({ start, end, weight }) => ({
    left: start * pxPerSecond,
    width: Math.max(minWidth, (end - start) * pxPerSecond),
    color: weight >= severeWeight ? severeColor : minorColor,
  }));
  return fillGaps(mistakeSegments, timelineWidth);
}
