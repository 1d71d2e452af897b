import { useCallback } from 'react';
import { experimentalReportEvent } from '@/modules/analytics/eventReporting';
import type { Ebook } from '@/modules/ebooks/ebookRecord';
import { useAppNavigation } from '@/modules/navigation/navigationHooks';
import { Screen, type ScreenName } from '@/modules/navigation/screenNames';
import { AnalyticsEvents } from '@/reporting';
import { checkConnectionSafely } from '@/system';

/** Returns a function that opens a songbook and reports `screen` as its origin, or shows an alert if offline. */
export function useOpenEbook(screen: ScreenName) {
  const { navigate } = useAppNavigation();
  return useCallback(
    ({ id }: Ebook) => {
      if (!checkConnectionSafely()) return;
      experimentalReportEvent(AnalyticsEvents.SONGBOOK_CLICK, { screen });
      navigate(Screen.ebookDetailsStack, { id });
    },
    [navigate, screen],
  );
}
