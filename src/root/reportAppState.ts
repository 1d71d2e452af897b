import type { AppStateStatus } from 'react-native';
import { appsFlyerEvent } from '@/modules/analytics/appsFlyerEvent';
import { sendEvents } from '@/modules/analytics/eventBuffer';
import { NavigationService } from '@/modules/navigation/NavigationService';
import { AnalyticsEvents, reportEvent } from '@/reporting';

/** Reports when the user leaves the app or returns. Sends all events on leaving, because the app may be closed then. */
export function reportAppState(state: AppStateStatus) {
  const source = NavigationService.getEventSource();
  if (state === 'inactive') {
    reportEvent(AnalyticsEvents.APP_MINIMIZE, { source });
    void sendEvents();
  }
  if (state === 'active') {
    reportEvent(AnalyticsEvents.APP_MAXIMIZE, { source });
    appsFlyerEvent('appStartBackground');
  }
  if (state === 'background') {
    reportEvent(AnalyticsEvents.END_APP);
    reportEvent(AnalyticsEvents.TEMP_END_APP);
  }
}
