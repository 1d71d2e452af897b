import { useCallback } from 'react';
import { experimentalReportEvent } from '@/modules/analytics/eventReporting';
import type { Ebook } from '@/modules/ebooks/ebookRecord';
import { useAppNavigation } from '@/modules/navigation/navigationHooks';
import { Screen, type ScreenName } from '@/modules/navigation/screenNames';
import { AnalyticsEvents } from '@/reporting';

/** What a tap on a songbook does. Lists that can stand above a details screen "push" one more. */
export function useOpenEbook(screen: ScreenName, way: 'navigate' | 'push') {
  const navigation = useAppNavigation();
  return useCallback(
    ({ id }: Ebook) => {
      experimentalReportEvent(AnalyticsEvents.SONGBOOK_CLICK, { screen });
      navigation[way](Screen.ebookDetailsStack, { id });
    },
    [navigation, screen, way],
  );
}
