import type { AppStateStatus } from 'react-native';
import { appsFlyerEvent } from '@/modules/analytics/appsFlyerEvent';
import { sendEvents } from '@/modules/analytics/eventBuffer';
import { NavigationService } from '@/modules/navigation/NavigationService';
import { AnalyticsEvents, reportEvent } from '@/reporting';

/** Tells that the user has left the app or come back. What was collected goes out before the app may be gone. */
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
