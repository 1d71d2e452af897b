import { performanceTracer } from '@platform';
import { reportEvent } from '@/reporting';

/** Longest startup time in ms that counts. Above it, the app was waiting, for example after a push had started it. */
const maxStartupTime = 30_000;

/** Measures how long the app takes to start, including the time before its first script runs. */
export const PerformanceTracerHelper = {
  startTrace: (name: string) => performanceTracer.startTrace(name),
  getTraces: () => performanceTracer.getTraces(),

  async stopTrace(name: string, isOldInstall = false) {
    const duration = await performanceTracer.stopTrace(name);
    try {
      const suffix = isOldInstall ? '_OLD' : '';
      reportEvent('Dev: stopTrace', { name: `${name}${suffix} - ${duration}` });
      if (duration < maxStartupTime) reportEvent(name === 'APP_START' ? name + suffix : name, { value: duration });
    } catch (error) {
      reportEvent('Dev: stop trace failed', { error });
    }
  },
};
