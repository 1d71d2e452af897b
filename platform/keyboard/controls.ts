const controls = 'a[href], button, input, select, textarea, iframe, [tabindex]';

/** Lists, and scroll views that go sideways. */
export const lists = '[data-list], [data-shelf]';

/** The list library parks the entries that it doesn't need far beyond the page. */
export const isParked = ({ top, left }: DOMRect) => Math.min(top, left) < -1_000_000;

/** What a press or the focus has reached, if Tab could stop there. */
export function findControlAt(target: EventTarget | null) {
  const control = target instanceof Element && target.closest<HTMLElement>(controls);
  return control && control.tabIndex >= 0 ? control : undefined;
}

/** Whatever Tab could stop at, in the page's order. */
export const findControls = (area: Element) =>
  [area, ...area.querySelectorAll(controls)].filter(
    (element): element is HTMLElement =>
      element instanceof HTMLElement &&
      element.tabIndex >= 0 &&
      !element.matches(':disabled, [inert] *') &&
      element.getClientRects().length > 0,
  );

export function overlap(first: DOMRect, second: DOMRect) {
  const across = Math.min(first.right, second.right) - Math.max(first.left, second.left);
  const down = Math.min(first.bottom, second.bottom) - Math.max(first.top, second.top);
  return { across, down };
}
