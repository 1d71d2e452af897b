/** Runs work that can wait. Safari doesn't tell when it has nothing to do: there a short pause stands in. */
export function whenIdle(work: () => void) {
  if ('requestIdleCallback' in globalThis) requestIdleCallback(work);
  else setTimeout(work, 200);
}
