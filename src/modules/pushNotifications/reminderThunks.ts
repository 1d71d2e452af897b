import { PushNotification } from '@platform';
import {
  changeNotificationSubscribeStatus,
  changeWeeklyHubUpdateReminderState,
  getWeeklyHubUpdateReminderState,
} from '@/legacy/notifications';
import { translate } from '@/locale';
import { profileStoreChunk } from '@/modules/profile/profileStoreChunk';
import { getErrorIfNotStored, store, type Thunk } from '@/store';
import { alertOnceIfNotStored } from '@/system';
import { NotificationIds } from './pushNotificationService';
import { pushNotificationsThunks } from './pushNotificationsThunks';

const { setLocalPushNotifications, checkPushPermissionsThunk } = pushNotificationsThunks;

const saturday = 6;

/** Returns the next Saturday at 19:00. On a Saturday, that's in a week. */
function getNextSaturday() {
  const date = new Date();
  date.setDate(date.getDate() + (saturday - date.getDay() || 7));
  date.setHours(19, 0, 0, 0);
  return date;
}

type Period = 'day' | 'week';

/**
 * Prefixes of the translation keys for the daily and the weekly reminder. A reminder that is already set keeps its
 * text, because the device stores it.
 */
const keyPrefixes = { day: 'daily_reminders', week: 'hub_new_for_you.reminders' } as const satisfies Record<
  Period,
  string
>;

function scheduleReminder(notificationTime: Date | null, repeatType: Period) {
  void store.dispatch(
    setLocalPushNotifications({
      id: NotificationIds.DailyReminder,
      notificationTime,
      title: translate(`${keyPrefixes[repeatType]}.title`),
      message: translate(`${keyPrefixes[repeatType]}.message`),
      repeatType,
    }),
  );
  if (notificationTime) void alertOnceIfNotStored(getErrorIfNotStored(profileStoreChunk.getStorageKey()));
}

/** Updates the reminder settings to match the scheduled reminder. The device has at most one, daily or weekly. */
export const loadScheduledReminder = () =>
  PushNotification.getScheduledLocalNotifications((notifications) => {
    const reminder = notifications.find(({ id }) => id === String(NotificationIds.DailyReminder));
    const dailyReminderTime = reminder?.repeatType === 'day' ? reminder.start : null;
    store.dispatch(profileStoreChunk.actions.setDailyReminderTime(dailyReminderTime));
    store.dispatch(changeWeeklyHubUpdateReminderState(reminder?.repeatType === 'week'));
  });

/** Schedules a daily reminder at this time of day. Null cancels the reminder, even a weekly one. */
export const changeDailyReminderTimeAction =
  (time: Date | null): Thunk =>
  () => {
    scheduleReminder(time, 'day');
    loadScheduledReminder();
  };

export const setWeeklyHubUpdateReminder =
  (isOn: boolean): Thunk =>
  () => {
    scheduleReminder(isOn ? getNextSaturday() : null, 'week');
    loadScheduledReminder();
  };

export const turnWeeklyHubUpdateReminder = (): Thunk => (dispatch, getState) =>
  dispatch(setWeeklyHubUpdateReminder(!getWeeklyHubUpdateReminderState(getState())));

/** Requests the notification permission, and remembers the answer until the app closes. */
export const requestAndManagePermission = (): Thunk<Promise<void>> => async (dispatch) => {
  dispatch(changeNotificationSubscribeStatus(await dispatch(checkPushPermissionsThunk())));
};
