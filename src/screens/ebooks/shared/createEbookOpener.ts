import { experimentalReportEvent } from '@/modules/analytics/eventReporting';
import type { Ebook } from '@/modules/ebooks/ebookRecord';
import { NavigationService } from '@/modules/navigation/NavigationService';
import { Screen, type ScreenName } from '@/modules/navigation/screenNames';
import { AnalyticsEvents } from '@/reporting';
import { checkConnectionSafely } from '@/system';

/** Returns a function that opens a songbook and reports `screenName` as its origin, or shows an alert if offline. */
export function createEbookOpener(screenName: ScreenName) {
  async function openEbook({ id }: Ebook) {
    if (!(await checkConnectionSafely())) return;
    experimentalReportEvent(AnalyticsEvents.SONGBOOK_CLICK, { screen: screenName });
    NavigationService.navigate(Screen.ebookDetailsStack, { id });
  }
  return (ebook: Ebook) => void openEbook(ebook);
}
