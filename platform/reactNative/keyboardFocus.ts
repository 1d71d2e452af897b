/**
 * How a keyboard gets about. A list may have no end, so Tab stops at one of its entries only and the arrow keys lead
 * to the others. In a dialog Tab goes round.
 */
import { isTextField } from './textFields';

const lists = '[data-list], [data-shelf]';
/** The boxes that the list library puts its entries in, and what stands in a sideways scroll view. */
const entries = '[data-list] [style*="contain:"], [data-shelf] > * > *';
const choices = '[role=radiogroup], [role=tablist], [role=toolbar], [role=group]:has(> [role=radio])';
const controls = 'a[href], button, input, select, textarea, iframe, [tabindex]';

/** The library parks the entries that it doesn't need far beyond the page. */
const isParked = ({ top, left }: DOMRect) => Math.min(top, left) < -1_000_000;

const findControls = (area: Element) =>
  [area, ...area.querySelectorAll(controls)].filter(
    (element): element is HTMLElement =>
      element instanceof HTMLElement &&
      element.tabIndex >= 0 &&
      !element.matches(':disabled, [inert] *') &&
      element.getClientRects().length > 0,
  );

function overlap(first: DOMRect, second: DOMRect) {
  const across = Math.min(first.right, second.right) - Math.max(first.left, second.left);
  const down = Math.min(first.bottom, second.bottom) - Math.max(first.top, second.top);
  return { across, down };
}

function isInView(entry: Element, list: Element) {
  const { across, down } = overlap(entry.getBoundingClientRect(), list.getBoundingClientRect());
  return across > 0 && down > 0;
}

const lastUsed = new WeakMap<Element, Element>();

/** The controls of all entries but the one that the user is at, was at last, or sees first. */
function findPassedOver(list: Element) {
  const isShortRow = list.matches('[data-shelf]') && list.scrollWidth <= list.clientWidth;
  if (isShortRow) return [];
  const all = [...list.querySelectorAll(entries)].filter(
    (entry) => entry.closest(lists) === list && findControls(entry).length > 0,
  );
  const drawn = all.filter((entry) => !isParked(entry.getBoundingClientRect()));
  // In a list of shelves each shelf is a stop.
  if (drawn.some((entry) => entry.querySelector(lists))) {
    return all.filter((entry) => !drawn.includes(entry)).flatMap(findControls);
  }
  const seen = drawn.filter((entry) => isInView(entry, list));
  const stop =
    drawn.find((entry) => entry.contains(document.activeElement)) ??
    seen.find((entry) => entry === lastUsed.get(list)) ??
    seen[0] ??
    drawn[0];
  if (stop) lastUsed.set(list, stop);
  return all.filter((entry) => entry !== stop).flatMap(findControls);
}

/** Only until the browser has moved the focus: between presses, scrolling pays nothing for it. */
function hideFromTab(control: HTMLElement) {
  const { tabIndex } = control;
  control.tabIndex = -1;
  return () => void (control.tabIndex = tabIndex);
}

let hidden: (() => void)[] = [];

function restore() {
  for (const show of hidden) show();
  hidden = [];
}

function pressTab(event: KeyboardEvent) {
  restore();
  hidden = [...new Set([...document.querySelectorAll(lists)].flatMap(findPassedOver))].map(hideFromTab);
  setTimeout(restore);

  const dialog = (event.target as Element).closest('[aria-modal=true], dialog');
  const stops = dialog ? findControls(dialog) : [];
  if (event.shiftKey) stops.reverse();
  if (event.target !== stops.at(-1) && event.target !== dialog) return;
  event.preventDefault();
  stops[0]?.focus();
}

const directions: Record<string, { x: number; y: number }> = {
  ArrowLeft: { x: -1, y: 0 },
  ArrowRight: { x: 1, y: 0 },
  ArrowUp: { x: 0, y: -1 },
  ArrowDown: { x: 0, y: 1 },
};

/** How far one box lies from another in a direction; what stands in line with it counts as nearer. */
function getDistance(from: DOMRect, to: DOMRect, { x, y }: { x: number; y: number }) {
  const { across, down } = overlap(from, to);
  const ahead = x * (to.left - from.left) + y * (to.top - from.top);
  const isBeside = x ? down > 0 && across < to.width / 2 : down < Math.min(from.height, to.height) / 2;
  if (ahead <= 0 || !isBeside || isParked(to)) return Infinity;
  return x ? ahead : ahead + Math.abs(to.left - from.left) / 100 + (across > 0 ? 0 : from.height);
}

function pressArrow(event: KeyboardEvent, direction: { x: number; y: number }) {
  const from = event.target as HTMLElement;
  if (isTextField(from) || from.matches('select, input, [role=slider]')) return;
  const area = (direction.y && from.closest('[data-list=vertical]')) || from.closest(`${lists}, ${choices}`);
  if (!area) return;

  const box = from.getBoundingClientRect();
  const [nearest] = findControls(area)
    .map((control) => ({ control, distance: getDistance(box, control.getBoundingClientRect(), direction) }))
    .filter(({ distance }) => distance < Infinity)
    .sort((a, b) => a.distance - b.distance);
  if (!nearest) return;
  event.preventDefault();
  nearest.control.focus({ preventScroll: true });
  nearest.control.scrollIntoView({ block: 'nearest', inline: 'nearest' });
}

export function guideKeyboardFocus() {
  const isPlain = (event: KeyboardEvent) => !(event.altKey || event.ctrlKey || event.metaKey || event.defaultPrevented);
  // On the way down: text fields keep the key to themselves on its way up.
  window.addEventListener('keydown', (event) => event.key === 'Tab' && isPlain(event) && pressTab(event), true);
  window.addEventListener('keydown', (event) => {
    const direction = directions[event.key];
    if (direction && isPlain(event)) pressArrow(event, direction);
  });
}
