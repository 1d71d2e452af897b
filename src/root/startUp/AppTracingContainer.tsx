import { useEffect } from 'react';
import { PerformanceTracerHelper } from '@/core';
import { reportEvent } from '@/reporting';

async function reportBundleSize() {
  try {
    const [name, value] = Object.entries(await PerformanceTracerHelper.getTraces())[0] ?? [];
    if (name === 'BUNDLE_SIZE' && value) reportEvent(name, { value });
  } catch (error) {
    reportEvent('Dev: bundle size failed', { value: error });
  }
}

/** Reports how long the scripts took to load, and how big they are. */
export function AppTracingContainer() {
  useEffect(() => {
    PerformanceTracerHelper.stopTrace('SCRIPT_READY').catch(() => {});
    void reportBundleSize();
  }, []);
  return null;
}
