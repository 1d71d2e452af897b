/**
 * Gives a transfer up in which nothing has come for so many ms: neither the answer nor, later, the next piece of it. One
 * that is only slow, or long, goes on.
 */
export function createIdleTimeout(limit: number | undefined, giveUp: () => void) {
  let timer: ReturnType<typeof setTimeout> | undefined;
  const end = () => clearTimeout(timer);
  function hear() {
    end();
    if (limit) timer = setTimeout(listenOnceMore, limit * 0.9);
  }
  /** A device that has slept hears first that the time is over, and only then what has come meanwhile. */
  const listenOnceMore = () => void (timer = setTimeout(giveUp, limit! * 0.1));
  hear();
  return { hear, end };
}
