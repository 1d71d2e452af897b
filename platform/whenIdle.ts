/** Swipes that follow each other closely are one. */
const rest = 400;
/** A page may scroll by itself. */
const patience = 10_000;

/** Runs work that would make a list stutter, once nothing scrolls any more. */
export function whenScrollingStops(work: () => void) {
  const options = { capture: true, passive: true };
  const latest = setTimeout(finish, patience);
  let next = setTimeout(finish, rest);

  function wait() {
    clearTimeout(next);
    next = setTimeout(finish, rest);
  }
  function finish() {
    removeEventListener('scroll', wait, options);
    clearTimeout(latest);
    clearTimeout(next);
    work();
  }
  addEventListener('scroll', wait, options);
}

/** Runs work that can wait. Safari doesn't tell when it has nothing to do: there a short pause stands in. */
export function whenIdle(work: () => void) {
  if ('requestIdleCallback' in globalThis) requestIdleCallback(work);
  else setTimeout(work, 200);
}
