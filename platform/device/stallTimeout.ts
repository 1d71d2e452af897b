/**
 * Calls `giveUp` if a transfer receives no data for `limit` ms. Call `hear` whenever data arrives, and `end` after the
 * transfer. The transfer can take any time, as long as data keeps arriving.
 */
export function createStallTimeout(limit: number | undefined, giveUp: () => void) {
  let timer: ReturnType<typeof setTimeout> | undefined;
  const end = () => clearTimeout(timer);
  function hear() {
    end();
    if (limit) timer = setTimeout(listenOnceMore, limit * 0.9);
  }
  /** Waits a little longer. When a device wakes up, timers run before the page gets data that has already arrived. */
  const listenOnceMore = () => void (timer = setTimeout(giveUp, limit! * 0.1));
  hear();
  return { hear, end };
}
