/** Positions on the sheet, which is the element that contains all pages of a view. */

import type { BarPage } from './notation';

/** Converts a position on a page to one on the sheet. */
export function toSheetPosition<T extends { top: number; bottom: number; x?: number }>(place: T, slot: HTMLElement): T {
  const x = place.x === undefined ? {} : { x: place.x + slot.offsetLeft };
  return { ...place, ...x, top: place.top + slot.offsetTop, bottom: place.bottom + slot.offsetTop };
}

export function findNearestPlace<T extends { top: number; bottom: number }>(
  places: T[],
  point: { x: number; y: number },
  across: (place: T, x: number) => number,
) {
  let least = Infinity;
  let found: T | undefined;
  for (const place of places) {
    const distance = Math.max(place.top - point.y, point.y - place.bottom, 0) * 4 + across(place, point.x);
    if (distance < least) [least, found] = [distance, place];
  }
  return found;
}

/** Returns the first bar of the next page or, if `step` is negative, approximately that of the previous one. */
export function findBarOnAdjacentPage(barPages: BarPage[], step: number): number {
  const inView = barPages.filter(({ page }) => page).map(({ index }) => index);
  const [first, last] = [Math.min(...inView), Math.max(...inView)];
  const next = barPages.some(({ index }) => index > last) ? last + 1 : first;
  // It's better to show some bars twice than to skip any.
  return step > 0 ? next : Math.max(0, first - Math.ceil((last - first + 1) * 0.8));
}
