import { useEffect } from 'react';
import { requestTrackingPermission } from '@platform';
import { AnalyticsEvents, reportEvent } from '@/reporting';
import { createSameUserCheck, store, useValues } from '@/store';
import { analyticsStoreChunk } from './analyticsStoreChunk';

async function askForTracking() {
  const answer: string = await requestTrackingPermission();
  if (answer === 'denied' || answer === 'authorized') reportEvent(AnalyticsEvents.TOUR_INSTALL_TRANSPARENCY_MODAL_SHOW);
  if (answer === 'denied') reportEvent(AnalyticsEvents.TOUR_INSTALL_TRANSPARENCY_ASK_NO_TRACK);
  if (answer === 'authorized') reportEvent(AnalyticsEvents.TOUR_INSTALL_TRANSPARENCY_ALLOW_CLICK);
  reportEvent(AnalyticsEvents.TRANSPARENCY_MODAL, { ui: answer });
  return answer;
}

/** Asks for permission to track the user, unless they have already answered. AppsFlyer waits for the answer. */
export function AppTransparencyModal() {
  const [status] = useValues([analyticsStoreChunk.props.getTrackingTransparencyStatus]);

  useEffect(() => {
    if (status && status !== 'not-determined') return;
    const isStillHere = createSameUserCheck();
    void askForTracking().then(
      (answer) => isStillHere() && store.dispatch(analyticsStoreChunk.actions.setTrackingTransparencyStatus(answer)),
      () => {},
    );
  }, [status]);

  return null;
}
