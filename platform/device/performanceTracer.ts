/** Start time of each trace in ms. "SCRIPT_READY" and "APP_START" begin when the page is requested. */
const startTimes = new Map([
  ['SCRIPT_READY', 0],
  ['APP_START', 0],
]);
const durations = new Map<string, number>();

const getBundleSize = () =>
  performance
    .getEntriesByType('resource')
    .filter(({ name }) => /\.m?js$/.test(new URL(name, 'file:').pathname))
    .reduce((sum, entry) => sum + ((entry as PerformanceResourceTiming).decodedBodySize ?? 0), 0);

export const performanceTracer = {
  startTrace: async (name: string) => void startTimes.set(name, performance.now()),
  /** Resolves to the duration in ms. */
  async stopTrace(name: string) {
    const startTime = startTimes.get(name);
    if (startTime === undefined) throw new Error(`No trace "${name}" was started`);
    const duration = Math.round(performance.now() - startTime);
    durations.set(name, duration);
    return duration;
  },
  /**
   * Resolves to the size of all scripts in bytes and the duration of each stopped trace in ms. The size must be the
   * first entry, because the app only reads that one.
   */
  getTraces: async (): Promise<Record<string, number>> => ({
    BUNDLE_SIZE: getBundleSize(),
    ...Object.fromEntries(durations),
  }),
};
