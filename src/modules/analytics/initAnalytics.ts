import { apiEndpoints, getApi, type ServerValues } from '@/api';
import { createStateOutsideStore } from '@/store';
import { analyticsServices } from './analyticsServices';
import { analytics } from './collector/analytics';
import { analyticsLogger } from './collector/context';
import { transport } from './collector/transport';
import type { CollectorSettings } from './collectorSettings';

const state = createStateOutsideStore('device', () => ({
  testEnabled: false,
}));

/** Whether to send copies of some events through `collector/`. The service turns this test on and off. */
export const getIsAnalyticsTestEnabled = () => state.testEnabled;

async function loadSettings() {
  let settings: CollectorSettings | undefined;
  try {
    settings = (await analyticsServices.getTracker('device')).rt_analytics;
    const { serviceSettings } = await getApi().get<ServerValues>({
      url: apiEndpoints.commonHello,
      owner: 'device',
      needs: [],
    });
    state.testEnabled = !!serviceSettings?.externalServices?.mobile?.['test.analytics'];
  } catch {
    analyticsLogger.error('Cant load analytics settings');
  }
  return settings;
}

async function setUp() {
  const settings = await loadSettings();
  if (settings?.enabled === false) {
    analytics.disableTracking();
    return;
  }
  if (settings) transport.setOptions(settings);
  transport.flush();
  analytics.initialize();
}

/** Sets up `collector/` in the background. Its events are held back until that's done. */
export const initAnalytics = () => void setUp().then(() => analyticsLogger.log('Analytics has been initialized'));
