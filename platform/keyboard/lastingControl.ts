import { findControls, lists } from './controls';

const getText = (control: Element) => control.getAttribute('aria-label') ?? control.textContent;

const getDistance = (from: DOMRect, to: DOMRect) => Math.hypot(to.left - from.left, to.top - from.top);

/**
 * Finds a control again for who comes back to it. Its list may have been drawn anew meanwhile, or have given its box to
 * another entry. Where the entry is gone, it is the one of these controls that stands nearest to its place.
 */
export function rememberControl(control: HTMLElement) {
  const [text, place] = [getText(control), control.getBoundingClientRect()];
  return (controls: HTMLElement[]): HTMLElement | undefined => {
    const isThere = findControls(control)[0] === control;
    if (isThere && getText(control) === text) return control;
    const twins = controls.filter((other) => getText(other) === text);
    // In a list its box may hold another entry by now, at another place.
    if (isThere && !twins.length && !control.closest(lists)) return control;
    const candidates = twins.length ? twins : controls;
    const distances = candidates.map((other) => getDistance(place, other.getBoundingClientRect()));
    return candidates[distances.indexOf(Math.min(...distances))];
  };
}
