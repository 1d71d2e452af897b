/** In ms: what one tab has stored reaches the others a moment later, and the next to work relies on it. */
const STORING_TIME = 100;

/** Runs work that only one tab may do at a time; the others wait for their turn. */
export async function runInOneTab<Result>(name: string, work: () => Promise<Result>): Promise<Result> {
  const locks = globalThis.navigator?.locks as LockManager | undefined;
  // A browser that is told to keep nothing refuses locks too; its tabs share nothing.
  const isAllowed = await locks?.query().catch(() => undefined);
  if (!locks || !isAllowed) return work();
  return new Promise((resolve, reject) => {
    const workAlone = async () => {
      await work().then(resolve, reject);
      await new Promise((goOn) => setTimeout(goOn, STORING_TIME));
    };
    locks.request(name, workAlone).catch(reject);
  });
}
