/** Finds multi-bar rests. Verovio draws them in all parts, so a rest only counts if all visible parts have it. */

import type { WrittenPart } from '../score/score';
import { findAllAtPath, parseNumber } from '../score/xml';

/** Maps the first bar of each rest to its length. Each marked bar starts a new rest, so that its mark can be drawn. */
export function findLongRests(parts: WrittenPart[], markedBarIndexes: Set<number>): Map<number, number> {
  const restLengthByBar = new Map<number, number>();
  let [restStart, restEnd] = [0, 0];
  for (let barIndex = 0; barIndex < parts[0]!.bars.length; barIndex++) {
    if (barIndex >= restEnd) [restStart, restEnd] = [barIndex, barIndex + getCommonRestLength(barIndex, parts)];
    else if (markedBarIndexes.has(barIndex)) restStart = barIndex;
    else restLengthByBar.set(restStart, barIndex - restStart + 1);
  }
  return restLengthByBar;
}

function getCommonRestLength(barIndex: number, parts: WrittenPart[]): number {
  const restLengths = parts.map(({ bars }) => {
    const [rest] = findAllAtPath(bars[barIndex]!.element, 'attributes', 'measure-style', 'multiple-rest');
    const restLength = parseNumber(rest?.text) ?? 0;
    const restBars = bars.slice(barIndex, barIndex + restLength);
    const isSilent = restBars.every(({ notes }) => notes.every(({ pitch }) => pitch === undefined));
    return isSilent && restBars.length === restLength ? restLength : 0;
  });
  return new Set(restLengths).size === 1 ? restLengths[0]! : 0;
}
