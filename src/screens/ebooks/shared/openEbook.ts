import { experimentalReportEvent } from '@/modules/analytics/eventReporting';
import type { Ebook } from '@/modules/ebooks/ebookRecord';
import { NavigationService } from '@/modules/navigation/NavigationService';
import { Screen, type ScreenName } from '@/modules/navigation/screenNames';
import { AnalyticsEvents } from '@/reporting';
import { checkConnectionSafely } from '@/system';

/** Opens the details of a songbook, or shows an alert if offline. `originScreen` is the screen with the tapped book. */
export async function openEbook({ id }: Ebook, originScreen: ScreenName) {
  if (!(await checkConnectionSafely())) return;
  experimentalReportEvent(AnalyticsEvents.SONGBOOK_CLICK, { screen: originScreen });
  NavigationService.navigate(Screen.ebookDetailsStack, { id });
}
