/** Positions on the sheet, which is the element that contains all pages of a view. */

import type { BarPage } from './notation';

/** Converts a position on a page to one on the sheet. */
export function toSheetPosition<T extends { top: number; bottom: number; x?: number }>(
  position: T,
  slot: HTMLElement,
): T {
  const x = position.x === undefined ? {} : { x: position.x + slot.offsetLeft };
  return { ...position, ...x, top: position.top + slot.offsetTop, bottom: position.bottom + slot.offsetTop };
}

export function findNearestPosition<T extends { top: number; bottom: number }>(
  positions: T[],
  point: { x: number; y: number },
  getHorizontalDistance: (position: T, x: number) => number,
) {
  let minDistance = Infinity;
  let nearest: T | undefined;
  for (const position of positions) {
    const distance =
      Math.max(position.top - point.y, point.y - position.bottom, 0) * 4 + getHorizontalDistance(position, point.x);
    if (distance < minDistance) [minDistance, nearest] = [distance, position];
  }
  return nearest;
}

/**
 * Returns the page of a written bar. If the bar is never played, returns the page of the next one that is, or the last
 * page.
 */
export const findPageOfBar = (barPages: BarPage[], barIndex: number, pageCount: number): number =>
  barPages.find(({ index }) => index >= barIndex)?.page ?? pageCount;

/** Returns the first bar of the next page or, if `step` is negative, approximately that of the previous one. */
export function findBarOnAdjacentPage(barPages: BarPage[], step: number): number {
  const visibleBarIndexes = barPages.filter(({ page }) => page).map(({ index }) => index);
  const [firstIndex, lastIndex] = [Math.min(...visibleBarIndexes), Math.max(...visibleBarIndexes)];
  const nextIndex = barPages.some(({ index }) => index > lastIndex) ? lastIndex + 1 : firstIndex;
  // It's better to show some bars twice than to skip any.
  return step > 0 ? nextIndex : Math.max(0, firstIndex - Math.ceil((lastIndex - firstIndex + 1) * 0.8));
}
