/**
 * Calls `onStall` if a transfer receives no data for `limit` ms. Call `restart` whenever data arrives, and `end` after
 * the transfer. The transfer can take any time, as long as data keeps arriving.
 */
export function createStallTimeout(limit: number | undefined, onStall: () => void) {
  let timer: ReturnType<typeof setTimeout> | undefined;
  const end = () => clearTimeout(timer);
  function restart() {
    end();
    if (limit) timer = setTimeout(startGracePeriod, limit * 0.9);
  }
  /** Waits a little longer. When a device wakes up, timers run before the page gets data that has already arrived. */
  const startGracePeriod = () => void (timer = setTimeout(onStall, limit! * 0.1));
  restart();
  return { restart, end };
}
