/*
 * Renders nothing, and asks for the permission in an effect. The answer is reported, then stored,
 * which changes the status and runs the effect again. That run stops at the check unless the
 * status is still "not-determined".
 */
import { useEffect } from 'react';
import { requestTrackingPermission } from '@platform';
import { AnalyticsEvents, reportEvent } from '@/reporting';
import { ignoreResultIfUserLeft, store, useValues } from '@/store';
import { analyticsStoreChunk } from './analyticsStoreChunk';

async function requestPermission() {
  const status: string = await requestTrackingPermission();
  // Only these two answers count as a shown dialog. Another status, such as "unavailable", is
  // reported by the last event alone.
  if (status === 'denied' || status === 'authorized') reportEvent(AnalyticsEvents.TOUR_INSTALL_TRANSPARENCY_MODAL_SHOW);
  if (status === 'denied') reportEvent(AnalyticsEvents.TOUR_INSTALL_TRANSPARENCY_ASK_NO_TRACK);
  if (status === 'authorized') reportEvent(AnalyticsEvents.TOUR_INSTALL_TRANSPARENCY_ALLOW_CLICK);
  reportEvent(AnalyticsEvents.TRANSPARENCY_MODAL, { ui: status });
  return status;
}

/** Asks for permission to track the user, unless they have already answered. AppsFlyer waits for the answer. */
export function AppTransparencyModal() {
  const [status] = useValues([analyticsStoreChunk.props.getTrackingTransparencyStatus]);

  useEffect(() => {
    if (status && status !== 'not-determined') return;
    // A failure leaves the stored status as it was, so the next mount asks again.
    void ignoreResultIfUserLeft(requestPermission()).then(
      (newStatus) => store.dispatch(analyticsStoreChunk.actions.setTrackingTransparencyStatus(newStatus)),
      () => {},
    );
  }, [status]);

  return null;
}
