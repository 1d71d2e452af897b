/**
 * Calls `giveUp` if a transfer receives no data for `limit` ms. Call `hear` whenever some arrives, and `end` after the
 * transfer. A slow transfer can take any time.
 */
export function createIdleTimeout(limit: number | undefined, giveUp: () => void) {
  let timer: ReturnType<typeof setTimeout> | undefined;
  const end = () => clearTimeout(timer);
  function hear() {
    end();
    if (limit) timer = setTimeout(listenOnceMore, limit * 0.9);
  }
  /** Waits a little longer, because after a device wakes up, timers run before data that has already arrived. */
  const listenOnceMore = () => void (timer = setTimeout(giveUp, limit! * 0.1));
  hear();
  return { hear, end };
}
