/** "SCRIPT_READY" and "APP_START" run from the moment when the page was asked for. */
const started = new Map([
  ['SCRIPT_READY', 0],
  ['APP_START', 0],
]);
const durations = new Map<string, number>();

const bundleSize = () =>
  performance
    .getEntriesByType('resource')
    .filter(({ name }) => /\.m?js$/.test(new URL(name, 'file:').pathname))
    .reduce((sum, entry) => sum + ((entry as PerformanceResourceTiming).decodedBodySize ?? 0), 0);

export const performanceTracer = {
  startTrace: async (name: string) => void started.set(name, performance.now()),
  /** Its duration in milliseconds. */
  async stopTrace(name: string) {
    const start = started.get(name);
    if (start === undefined) throw new Error(`No trace "${name}" was started`);
    const duration = Math.round(performance.now() - start);
    durations.set(name, duration);
    return duration;
  },
  /** The scripts' size in bytes comes first, then the ended traces. */
  getTraces: async (): Promise<Record<string, number>> => ({
    BUNDLE_SIZE: bundleSize(),
    ...Object.fromEntries(durations),
  }),
};
