import { PermissionsAndroid } from 'react-native';
import { PushNotification } from '@platform';
import { apiEndpoints, getApi } from '@/api';
import { device, platform } from '@/core';
import { translate } from '@/locale';

/** Channel of all notifications that the app creates itself, such as reminders. */
export const pushNotificationChannel = { channelId: 'channelId', channelName: 'channelName' };

export const NotificationIds = {
  /** Id of the reminder. There is only one at a time, daily or weekly. */
  DailyReminder: 20200520,
  Demo: 20210310,
} as const;

export interface LocalNotificationRequest {
  id: number | string;
  /** When to show the notification. If not set, a scheduled one with the same id is canceled. */
  notificationTime?: Date | null;
  title: string;
  message: string;
  repeatType?: 'day' | 'week' | 'minute';
  userInfo?: Record<string, unknown>;
}

/** First Android API level on which the user must allow notifications. */
const firstLevelWithPermission = 33;

const checkPermission = () => new Promise<{ alert: boolean }>((resolve) => PushNotification.checkPermissions(resolve));

export const pushNotificationService = {
  checkPermission,

  async requestPermission() {
    if (platform.isIos) return (await PushNotification.requestPermissions()).alert;
    if (device.apiVersion < firstLevelWithPermission) return (await checkPermission()).alert;
    const result = await PermissionsAndroid.request('android.permission.POST_NOTIFICATIONS', {
      title: translate('screen_notifications.allow'),
      message: translate('screen_notifications.description'),
      buttonPositive: translate('actions.okay'),
    });
    return result === PermissionsAndroid.RESULTS.GRANTED;
  },

  channelExists(exists: boolean) {
    if (!exists) PushNotification.createChannel(pushNotificationChannel);
  },

  sendPushToken: (push_token: string) =>
    getApi().post({ url: apiEndpoints.pushTokenEndpoint, owner: 'device', payload: { push_token } }),

  setLocalPushNotifications({ id, notificationTime, title, message, repeatType, userInfo }: LocalNotificationRequest) {
    if (!notificationTime) {
      PushNotification.cancelLocalNotification(String(id));
      return;
    }
    PushNotification.localNotificationSchedule({
      id,
      userInfo: { id: String(id), ...userInfo },
      title,
      message,
      repeatType,
      date: notificationTime,
      ignoreInForeground: false,
      visibility: 'public',
      allowWhileIdle: true,
      playSound: true,
      channelId: pushNotificationChannel.channelId,
    });
  },
};
