/** Time in ms without scrolling before the work runs. The user may swipe several times in a row. */
const idleDelay = 400;
/** Maximum delay in ms. After that, the work runs even during scrolling, as the page may be scrolling by itself. */
const maxDelay = 10_000;

/** Runs work that would make a list stutter, once scrolling has stopped. */
export function whenScrollingStops(work: () => void) {
  const options = { capture: true, passive: true };
  const deadlineTimer = setTimeout(runWork, maxDelay);
  let idleTimer = setTimeout(runWork, idleDelay);

  function restartTimer() {
    clearTimeout(idleTimer);
    idleTimer = setTimeout(runWork, idleDelay);
  }
  function runWork() {
    removeEventListener('scroll', restartTimer, options);
    clearTimeout(deadlineTimer);
    clearTimeout(idleTimer);
    work();
  }
  addEventListener('scroll', restartTimer, options);
}

/** Runs work when the browser is idle. Safari doesn't report that, so the work runs after a short delay there. */
export function whenIdle(work: () => void) {
  if ('requestIdleCallback' in globalThis) requestIdleCallback(work);
  else setTimeout(work, 200);
}
