import { performanceTracer } from '@platform';
import { reportEvent } from '@/reporting';

/** Longer than this the app wasn't starting but waiting. */
const longestMeasure = 30_000;

/** Measures of the start, taken by the device from before the first script on. */
export const PerformanceTracerHelper = {
  startTrace: (name: string) => performanceTracer.startTrace(name),
  getTraces: () => performanceTracer.getTraces(),

  async stopTrace(name: string, isOldInstall = false) {
    const value = await performanceTracer.stopTrace(name);
    try {
      const suffix = isOldInstall ? '_OLD' : '';
      reportEvent('Dev: stopTrace', { name: `${name}${suffix} - ${value}` });
      if (value < longestMeasure) reportEvent(name === 'APP_START' ? name + suffix : name, { value });
    } catch (error) {
      reportEvent('Dev: stop trace failed', { error });
    }
  },
};
