/*
 * Sends events to the attribution service under its own event names, with common fields taken from
 * the analytics store. `appsFlyerEvent` starts the work and returns at once, so callers can't wait
 * for the event or learn that it failed.
 */
import { NativeMD5 } from '@platform';
import { AppsFlyer, getUnifiedId } from '@/core';
import { getStoreValue } from '@/store';
import { analyticsStoreChunk } from './analyticsStoreChunk';
import { appSource, getTimeZoneOffset } from './eventFields';

const eventNames = {
  appStart: 'af_app_start',
  appStartBackground: 'af_app_background_start',
  clickAd: 'af_ad_click',
  completeRegistration: 'af_complete_registration',
  login: 'af_login',
  openedFromPush: 'af_opened_from_push_notification',
  pushSubscribe: 'push_subscribe',
  pushUnsubscribe: 'push_unsubscribe',
  showAd: 'af_ad_view',
};

const { getAb, getNavigation, getProfile } = analyticsStoreChunk.props;

async function logEvent(name: keyof typeof eventNames, params: object) {
  // The fields are evaluated in order. The time is taken before the wait for the device id, but
  // the screen, session and user are read after it. `params` comes last so that the caller's
  // values win.
  const eventValues = {
    client_name: appSource,
    datetime_client: Date.now(),
    datetime_client_offset: getTimeZoneOffset(),
    device_id: await NativeMD5.getClientId(),
    screen: getStoreValue(getNavigation).currentScreenName,
    session_id: getStoreValue(getAb).sessionId,
    unified_id: getUnifiedId(),
    user_id: getStoreValue(getProfile).userId,
    ...params,
  };
  // The empty callbacks discard the SDK's result. The `catch` in `appsFlyerEvent` handles errors
  // thrown while the event is being prepared or passed on.
  AppsFlyer.logEvent(
    eventNames[name],
    eventValues,
    () => {},
    () => {},
  );
}

/** Reports an event to the attribution service. Ignores errors. */
export const appsFlyerEvent = (name: keyof typeof eventNames, params: object = {}) =>
  void logEvent(name, params).catch(() => {});
