/** Returns a function that never runs `work` twice at once. All calls during a run share the next run. */
export function coalesceCalls(work: () => Promise<void>): () => Promise<void> {
  let currentRun = Promise.resolve();
  let nextRun: Promise<void> | undefined;
  return () =>
    (nextRun ??= currentRun.then(() => {
      nextRun = undefined;
      const run = work();
      currentRun = run.catch(() => {});
      return run;
    }));
}
