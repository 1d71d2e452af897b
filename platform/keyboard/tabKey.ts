import { findControls, isParked, lists, overlap } from './controls';

/** The boxes that the list library puts its entries in, and what stands in a sideways scroll view. */
const entries = '[data-list] [style*="contain:"], [data-shelf] > * > *';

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

/** A list may have no end, so Tab stops at one of its entries only. In a dialog it goes round. */
export function pressTab(event: KeyboardEvent) {
  restore();
  hidden = [...new Set([...document.querySelectorAll(lists)].flatMap(findPassedOver))].map(hideFromTab);
  setTimeout(restore);

  const target = event.target as Element;
  // Such a field has several stops within.
  if (target.matches('input[type=time], input[type=date]')) return;
  const dialog = target.closest('[aria-modal=true], dialog');
  const stops = dialog ? findControls(dialog) : [];
  if (event.shiftKey) stops.reverse();
  if (target !== stops.at(-1) && target !== dialog) return;
  event.preventDefault();
  stops[0]?.focus();
}
