/** Returns a function that never runs `callback` twice at once. All calls during a run share the next run. */
export function coalesceCalls(callback: () => Promise<void>): () => Promise<void> {
  let currentRun = Promise.resolve();
  let nextRun: Promise<void> | undefined;
  return () =>
    (nextRun ??= currentRun.then(() => {
      nextRun = undefined;
      const run = callback();
      currentRun = run.catch(() => {});
      return run;
    }));
}
