type PinchHandler = (factor: number, x: number, y: number) => void;

/**
 * Calls back when the user pinches with two fingers, or turns the wheel while pressing Ctrl. Browsers also report
 * pinching on a touchpad as Ctrl and wheel. Returns a cleanup function.
 */
function listenToPinch(element: HTMLElement, onPinch: PinchHandler) {
  let lastDistance = 0;

  function handleTouch(event: TouchEvent) {
    const [firstTouch, secondTouch] = event.touches;
    if (!firstTouch || !secondTouch) return;
    if (event.cancelable) event.preventDefault();
    const distance = Math.hypot(firstTouch.clientX - secondTouch.clientX, firstTouch.clientY - secondTouch.clientY);
    const [x, y] = [(firstTouch.clientX + secondTouch.clientX) / 2, (firstTouch.clientY + secondTouch.clientY) / 2];
    if (event.type === 'touchmove') onPinch(distance / lastDistance, x, y);
    lastDistance = distance;
  }

  function handleWheel(event: WheelEvent) {
    if (!event.ctrlKey) return;
    event.preventDefault();
    onPinch(Math.exp(-event.deltaY / 200), event.clientX, event.clientY);
  }

  const controller = new AbortController();
  const options = { signal: controller.signal, passive: false };
  element.addEventListener('touchstart', handleTouch, options);
  element.addEventListener('touchmove', handleTouch, options);
  element.addEventListener('wheel', handleWheel, options);
  return () => controller.abort();
}

/**
 * Lets the user zoom the content of a scroll view by pinching. The content must take its size from the CSS variable
 * `--zoom`. Returns a cleanup function.
 */
export function enablePinchZoom(view: HTMLElement, minZoom: number, maxZoom: number) {
  let zoom = 1;
  return listenToPinch(view, (factor, x, y) => {
    const previousZoom = zoom;
    zoom = Math.min(maxZoom, Math.max(minZoom, zoom * factor));
    const zoomRatio = zoom / previousZoom;
    const { left, top } = view.getBoundingClientRect();
    const [offsetX, offsetY] = [x - left, y - top];
    const [scrollX, scrollY] = [
      (view.scrollLeft + offsetX) * zoomRatio - offsetX,
      (view.scrollTop + offsetY) * zoomRatio - offsetY,
    ];
    view.style.setProperty('--zoom', String(zoom));
    // Turn off snapping while zoomed in, so that the user can move around on a page.
    view.style.scrollSnapType = zoom > 1 ? 'none' : '';
    view.scrollTo(scrollX, scrollY);
  });
}
