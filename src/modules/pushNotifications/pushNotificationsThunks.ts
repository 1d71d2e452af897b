import { fcm, platform, wait } from '@/core';
import { addEvent } from '@/modules/analytics/eventBuffer';
import { AppsFlyerService } from '@/modules/links/AppsFlyerService';
import { AnalyticsEvents, reportEvent } from '@/reporting';
import { createStateOutsideStore } from '@/store';
import type { Thunk } from '@/store';
import { getAnalyticParams } from './getAnalyticParams';
import { getMessageAttributes, type PushMessage } from './pushMessage';
import { type LocalNotificationRequest, pushNotificationService } from './pushNotificationService';
import { pushNotificationsStorage as storage } from './pushNotificationsStorage';

const { PUSH_CLICKED, PUSH_DELIVERED, PUSH_PERMISSION_ACCEPTED, PUSH_PERMISSION_DENIED, PUSH_PERMISSION_UNDEFINED } =
  AnalyticsEvents;

/** Wraps a step in a thunk that ignores errors, as notifications are never critical. */
const ignoreErrors =
  (callback: () => Promise<void>): Thunk<Promise<void>> =>
  () =>
    callback().catch(() => {});

/** Delay in ms before a push token is sent, so that startup comes first. */
const tokenDelay = platform.isAndroid ? 15_000 : 0;
const state = createStateOutsideStore('device', () => ({
  pendingToken: undefined as string | undefined,
}));
const getPushToken = () => state.pendingToken ?? (storage.get('sentToken', '') || undefined);

async function sendToken(token: string) {
  if (!token || token === getPushToken()) return;
  state.pendingToken = token;
  try {
    await wait(tokenDelay);
    if (state.pendingToken !== token) return;
    await pushNotificationService.sendPushToken(token);
    storage.set('sentToken', token);
  } finally {
    if (state.pendingToken === token) state.pendingToken = undefined;
  }
}

/** Reports an event about a push notification, if it's from a campaign. */
function reportPush(eventTitle: string, message: PushMessage) {
  if (getMessageAttributes(message).campaign_id)
    addEvent(eventTitle, { ...getAnalyticParams(message, getPushToken()), event: eventTitle });
}

async function requestPermission() {
  const isAllowed = await pushNotificationService.requestPermission();
  if (isAllowed !== storage.get('notificationPermissions')) {
    reportEvent(isAllowed ? PUSH_PERMISSION_ACCEPTED : PUSH_PERMISSION_DENIED, { push_token: getPushToken() });
    storage.set('notificationPermissions', isAllowed);
  }
  return isAllowed;
}

export const pushNotificationsThunks = {
  setLocalPushNotifications: (request: LocalNotificationRequest) =>
    ignoreErrors(async () => pushNotificationService.setLocalPushNotifications(request)),

  /** Requests the permission if necessary. Resolves to whether notifications are allowed. */
  checkPushPermissionsThunk: (): Thunk<Promise<boolean>> => () => requestPermission().catch(() => false),

  /** Called at startup. Requests the permission only if it was granted before, so that no dialog appears. */
  checkAndRegisterNewToken: () =>
    ignoreErrors(async () => {
      const status = await fcm().hasPermission();
      if (status === -1) reportEvent(PUSH_PERMISSION_UNDEFINED);
      else if (status === 0) reportEvent(PUSH_PERMISSION_DENIED);
      else await pushNotificationService.requestPermission();
    }),

  onRegister: (newToken: string | null) =>
    ignoreErrors(async () => {
      const token = newToken || (platform.isAndroid ? await fcm().getToken() : '');
      reportEvent(PUSH_PERMISSION_ACCEPTED, { push_token: token });
      await sendToken(token);
    }),

  onBackgroundNotification: (message: PushMessage) => ignoreErrors(async () => reportPush(PUSH_DELIVERED, message)),

  /** Shows the push notification of a campaign, which the phone doesn't do while the app is open. */
  onForegroundNotification: (message: PushMessage) =>
    ignoreErrors(async () => {
      reportPush(PUSH_DELIVERED, message);
      const { campaign_id, title = '', message: text = '' } = getMessageAttributes(message);
      if (!campaign_id) return;
      pushNotificationService.setLocalPushNotifications({
        id: message.id ?? '',
        notificationTime: new Date(),
        title,
        message: text,
        userInfo: message.data,
      });
    }),

  onNotificationClick: (message: PushMessage) =>
    ignoreErrors(async () => {
      reportPush(PUSH_CLICKED, message);
      const { url } = getMessageAttributes(message);
      if (url) AppsFlyerService.handleDeeplink(url);
    }),
};
