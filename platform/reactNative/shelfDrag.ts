/** Lets the mouse drag horizontal lists, as a finger does, because the mouse wheel only scrolls vertically. */

const shelves = '[data-shelf], [data-list="horizontal"]';

/** Movement in px before a press counts as a drag. */
const slop = 6;

function swallowNextClick() {
  const swallow = (event: Event) => event.stopPropagation();
  window.addEventListener('click', swallow, { capture: true, once: true });
  // If the drag ends outside the window, no click follows, so stop waiting for it.
  setTimeout(() => window.removeEventListener('click', swallow, { capture: true }));
}

function followDrag(shelf: Element, start: PointerEvent) {
  const scrolledTo = shelf.scrollLeft;
  const listeners = new AbortController();
  let isDragging = false;

  function move({ clientX, clientY }: PointerEvent) {
    const [aside, down] = [clientX - start.clientX, clientY - start.clientY];
    isDragging ||= Math.abs(aside) > Math.max(slop, Math.abs(down));
    if (!isDragging) return;
    getSelection()?.removeAllRanges();
    shelf.scrollLeft = scrolledTo - aside;
  }
  function release() {
    listeners.abort();
    if (isDragging) swallowNextClick();
  }

  const options = { capture: true, signal: listeners.signal };
  window.addEventListener('pointermove', move, options);
  window.addEventListener('pointerup', release, options);
  window.addEventListener('pointercancel', release, options);
}

export function enableMouseDragOnShelves() {
  window.addEventListener('pointerdown', (event) => {
    const shelf = event.pointerType === 'mouse' && event.button === 0 && (event.target as Element).closest(shelves);
    if (shelf && shelf.scrollWidth > shelf.clientWidth) followDrag(shelf, event);
  });
}
