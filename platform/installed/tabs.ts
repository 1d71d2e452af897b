/** Runs work that only one tab may do at a time; the others wait for their turn. */
export async function inOneTab<Result>(name: string, work: () => Promise<Result>): Promise<Result> {
  const locks = globalThis.navigator?.locks as LockManager | undefined;
  // A browser that is told to keep nothing refuses locks too; its tabs share nothing.
  const isAllowed = await locks?.query().catch(() => undefined);
  return locks && isAllowed ? locks.request(name, work) : work();
}
