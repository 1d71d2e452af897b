/** Lets the mouse drag horizontal lists, as a finger does, because the mouse wheel only scrolls vertically. */

import { dragThreshold } from '../dragThreshold';

const shelfSelector = '[data-shelf], [data-list="horizontal"]';

/**
 * The click that follows a drag would press the item under the mouse. A capturing listener on the
 * window gets it before the elements of the page do.
 */
function swallowNextClick() {
  const swallowClick = (event: Event) => event.stopPropagation();
  window.addEventListener('click', swallowClick, { capture: true, once: true });
  // If the drag ends outside the window, no click follows, so stop waiting for it.
  setTimeout(() => window.removeEventListener('click', swallowClick, { capture: true }));
}

function listenToDrag(shelf: Element, startEvent: PointerEvent) {
  // Moves are measured from this position: starting at 200, a drag from x = 300 to 260 scrolls to
  // 200 + 40 = 240.
  const startScrollLeft = shelf.scrollLeft;
  const controller = new AbortController();
  let isDragging = false;

  function handleMove({ clientX, clientY }: PointerEvent) {
    const [deltaX, deltaY] = [clientX - startEvent.clientX, clientY - startEvent.clientY];
    // A move of 30 px across and 40 px down doesn't start a drag. Once one has started, `||=`
    // keeps it going, even back at the starting point.
    isDragging ||= Math.abs(deltaX) > Math.max(dragThreshold, Math.abs(deltaY));
    if (!isDragging) return;
    getSelection()?.removeAllRanges();
    shelf.scrollLeft = startScrollLeft - deltaX;
  }
  function handleRelease() {
    controller.abort();
    if (isDragging) swallowNextClick();
  }

  // Aborting the controller on release removes all three listeners at once.
  const options = { capture: true, signal: controller.signal };
  window.addEventListener('pointermove', handleMove, options);
  window.addEventListener('pointerup', handleRelease, options);
  window.addEventListener('pointercancel', handleRelease, options);
}

export function enableMouseDragOnShelves() {
  window.addEventListener('pointerdown', (event) => {
    const shelf =
      event.pointerType === 'mouse' && event.button === 0 && (event.target as Element).closest(shelfSelector);
    if (shelf && shelf.scrollWidth > shelf.clientWidth) listenToDrag(shelf, event);
  });
}
