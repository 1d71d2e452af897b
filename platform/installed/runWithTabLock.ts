/** Delay in ms before the next tab may start. The values that this tab has stored take a moment to reach it. */
const STORAGE_DELAY = 100;

/**
 * Runs work that only one tab may do at a time. Other tabs wait for their turn, but at most `maxWait` ms: phones can
 * suspend a tab in the background while it works.
 */
export async function runWithTabLock<Result>(
  name: string,
  work: () => Promise<Result>,
  maxWait?: number,
): Promise<Result> {
  const locks = globalThis.navigator?.locks as LockManager | undefined;
  // If a browser isn't allowed to store data, it rejects locks, too. Its tabs share no data then, so no lock is needed.
  const canLock = await locks?.query().catch(() => undefined);
  if (!locks || !canLock) return work();
  return new Promise((resolve, reject) => {
    const runExclusively = async () => {
      await work().then(resolve, reject);
      await new Promise((done) => setTimeout(done, STORAGE_DELAY));
    };
    const signal = maxWait === undefined ? undefined : AbortSignal.timeout?.(maxWait);
    locks.request(name, { signal }, runExclusively).catch(runExclusively);
  });
}
