type Pinch = (factor: number, x: number, y: number) => void;

/**
 * Calls back when the user pinches with two fingers, or turns the wheel while pressing Ctrl. Browsers also report
 * pinching on a touchpad as Ctrl and wheel. Returns a cleanup function.
 */
function followPinch(element: HTMLElement, onPinch: Pinch) {
  let last = 0;

  function touch(event: TouchEvent) {
    const [one, other] = event.touches;
    if (!one || !other) return;
    if (event.cancelable) event.preventDefault();
    const distance = Math.hypot(one.clientX - other.clientX, one.clientY - other.clientY);
    const [x, y] = [(one.clientX + other.clientX) / 2, (one.clientY + other.clientY) / 2];
    if (event.type === 'touchmove') onPinch(distance / last, x, y);
    last = distance;
  }

  function wheel(event: WheelEvent) {
    if (!event.ctrlKey) return;
    event.preventDefault();
    onPinch(Math.exp(-event.deltaY / 200), event.clientX, event.clientY);
  }

  const listeners = new AbortController();
  const options = { signal: listeners.signal, passive: false };
  element.addEventListener('touchstart', touch, options);
  element.addEventListener('touchmove', touch, options);
  element.addEventListener('wheel', wheel, options);
  return () => listeners.abort();
}

/**
 * Lets the user zoom the content of a scroll view by pinching. The content must take its size from the CSS variable
 * `--zoom`. Returns a cleanup function.
 */
export function enablePinchZoom(view: HTMLElement, least: number, most: number) {
  let zoom = 1;
  return followPinch(view, (factor, x, y) => {
    const before = zoom;
    zoom = Math.min(most, Math.max(least, zoom * factor));
    const growth = zoom / before;
    const { left, top } = view.getBoundingClientRect();
    const [toX, toY] = [x - left, y - top];
    const [scrollX, scrollY] = [(view.scrollLeft + toX) * growth - toX, (view.scrollTop + toY) * growth - toY];
    view.style.setProperty('--zoom', String(zoom));
    // Turn off snapping while zoomed in, so that the user can move around on a page.
    view.style.scrollSnapType = zoom > 1 ? 'none' : '';
    view.scrollTo(scrollX, scrollY);
  });
}
