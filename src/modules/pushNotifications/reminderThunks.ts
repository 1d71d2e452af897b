import { PushNotification } from '@platform';
import {
  changeNotificationSubscribeStatus,
  changeWeeklyHubUpdateReminderState,
  getWeeklyHubUpdateReminderState,
} from '@/legacy/notifications';
import { translate } from '@/locale';
import { profileStoreChunk } from '@/modules/profile/profileStoreChunk';
import type { Thunk } from '@/store';
import { NotificationIds } from './pushNotificationService';
import { pushNotificationsThunks } from './pushNotificationsThunks';

const { setLocalPushNotifications, checkPushPermissionsThunk } = pushNotificationsThunks;

const saturday = 6;

/** At 19:00, never today. */
function nextSaturday() {
  const date = new Date();
  date.setDate(date.getDate() + (saturday - date.getDay() || 7));
  date.setHours(19, 0, 0, 0);
  return date;
}

type Period = 'day' | 'week';

/** What the keys of each reminder's texts begin with. */
const texts = { day: 'daily_reminders', week: 'hub_new_for_you.reminders' } as const satisfies Record<Period, string>;

const remind = (notificationTime: Date | null, repeatType: Period) =>
  setLocalPushNotifications({
    id: NotificationIds.DailyReminder,
    notificationTime,
    title: translate(`${texts[repeatType]}.title`),
    message: translate(`${texts[repeatType]}.message`),
    repeatType,
  });

/** There is one reminder for the whole device, daily or weekly: the switches show what is really scheduled. */
export const loadScheduledReminder = (): Thunk => (dispatch) =>
  PushNotification.getScheduledLocalNotifications((scheduled) => {
    const reminder = scheduled.find(({ id }) => id === String(NotificationIds.DailyReminder));
    const dailyTime = reminder?.repeatType === 'day' ? reminder.start : null;
    dispatch(profileStoreChunk.actions.setDailyReminderTime(dailyTime));
    dispatch(changeWeeklyHubUpdateReminderState(reminder?.repeatType === 'week'));
  });

/** Reminds the user every day at this time of day, from the next time on, or no more. */
export const changeDailyReminderTimeAction =
  (time: Date | null): Thunk =>
  (dispatch) => {
    void dispatch(remind(time, 'day'));
    dispatch(loadScheduledReminder());
  };

export const setWeeklyHubUpdateReminder =
  (isOn: boolean): Thunk =>
  (dispatch) => {
    void dispatch(remind(isOn ? nextSaturday() : null, 'week'));
    dispatch(loadScheduledReminder());
  };

export const turnWeeklyHubUpdateReminder = (): Thunk => (dispatch, getState) =>
  dispatch(setWeeklyHubUpdateReminder(!getWeeklyHubUpdateReminderState(getState())));

/** Asks the user whether the app may notify, and keeps the answer for this run. */
export const requestAndManagePermission = (): Thunk<Promise<void>> => async (dispatch) => {
  dispatch(changeNotificationSubscribeStatus(await dispatch(checkPushPermissionsThunk())));
};
