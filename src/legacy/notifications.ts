/*
 * Keeps the legacy toast, the user's notification settings and the device's push and reminder data
 * in one slice. Its fields are declared in three groups, which are merged for the initial state
 * but passed separately to `getOwnersByKey`, so the group that a field is declared in decides its
 * owner. Changes go through actions of the reducer, and selectors read the result through
 * `getSlice`. `changeNotificationSetting` combines both: it reads the list of settings, reports
 * the change and dispatches a new list.
 */
import { AnalyticsEvents, reportEvent } from '@/reporting';
import { getOwnersByKey, type RootState, type Thunk } from '@/store';
import { createLegacyReducer, createSliceSelector } from './legacyReducer';

/** Content of the legacy toast, which is visible while it has a title or a text. */
export interface AlertNotification {
  title: string | null;
  text: string | null;
  actionTitle: string | null;
  /**
   * A function held in the state, so a toast can't be serialized to JSON without losing its
   * action.
   */
  actionAlert: (() => void) | null;
  /** Time in ms until the toast disappears by itself. If not set, it stays until it's closed or replaced. */
  expiresIn?: number;
  /** By default, the toast is at the bottom. */
  position?: 'top';
}

export interface NotificationSetting {
  name: string;
  value: boolean;
}

/**
 * Null only until the first toast action. Hiding a toast later stores an object with an empty
 * title and text, so a check for null isn't enough to tell whether one is visible.
 */
const screen = { alertNotification: null as AlertNotification | null };

const user = {
  notificationSettings: [] as NotificationSetting[],
  notificationModalState: { ACTIVITY: true, COMMENT: true, MY_SCORES: true, PROFILE: true },
};

const device = {
  fcmToken: null as string | null,
  /** Whether push notifications are allowed. Null until the user has been asked in this session. */
  notificationSubscribeStatus: null as boolean | null,
  dailyReminderTime: null as string | null,
  weeklyHubUpdateReminderState: null as boolean | null,
  notificationsUpdateDate: null as string | number | null,
};

/**
 * Field names must be unique across the groups, since a later spread would overwrite the value of
 * an earlier one.
 */
const initialState = { ...screen, ...user, ...device };
type ModalName = keyof (typeof initialState)['notificationModalState'];

export const NotificationsReducer = createLegacyReducer(getOwnersByKey({ screen, user, device }), initialState, {
  // Builds the whole toast anew, so nothing of the previous one is left over. With only the title
  // "Saved", the text becomes '' and `expiresIn` stays undefined, so that toast has no time limit.
  // The defaults replace undefined but not null: a title of null stays null.
  CHANGE_ALERT_NOTIFICATIONS: (
    _,
    { title = '', text = '', actionTitle = '', actionAlert = null, expiresIn, position }: Partial<AlertNotification>,
  ) => ({ alertNotification: { title, text, actionTitle, actionAlert, expiresIn, position } }),
  CHANGE_FCM_TOKEN: ['fcmToken'],
  SAVE_NOTIFICATION_SETTINGS: ['notificationSettings'],
  // Can only switch a flag off; no action of this reducer sets it back to true. The other flags
  // are copied because the returned object replaces the nested one: for COMMENT, the result has
  // COMMENT false and the other three as they were.
  CHANGE_NOTIFICATION_MODAL_STATE: (
    { notificationModalState },
    { notificationModalName }: { notificationModalName: ModalName },
  ) => ({ notificationModalState: { ...notificationModalState, [notificationModalName]: false } }),
  CHANGE_NOTIFICATION_SUBSCRIBE_STATUS: ['notificationSubscribeStatus'],
  CHANGE_DAILY_REMINDER_TIME: ['dailyReminderTime'],
  CHANGE_WEEKLY_HUB_UPDATE_REMINDER_STATE: ['weeklyHubUpdateReminderState'],
  SET_UPDATE_NOTIFICATIONS_DATE: ['notificationsUpdateDate'],
});

/** Shows the legacy toast, or hides it if there is neither a title nor a text. */
export const changeAlertNotification = (
  title?: string | null,
  text?: string,
  actionTitle?: string,
  actionAlert?: (() => void) | null,
  expiresIn?: number,
  position?: 'top',
) =>
  NotificationsReducer.action('CHANGE_ALERT_NOTIFICATIONS', {
    title,
    text,
    actionTitle,
    actionAlert,
    expiresIn,
    position,
  });
export const changeFcmToken = NotificationsReducer.createSetter('CHANGE_FCM_TOKEN');
export const saveNotificationSettings = NotificationsReducer.createSetter('SAVE_NOTIFICATION_SETTINGS');
export const changeNotificationModalState = (notificationModalName: ModalName) =>
  NotificationsReducer.action('CHANGE_NOTIFICATION_MODAL_STATE', { notificationModalName });
export const changeNotificationSubscribeStatus = NotificationsReducer.createSetter(
  'CHANGE_NOTIFICATION_SUBSCRIBE_STATUS',
);
export const changeWeeklyHubUpdateReminderState = NotificationsReducer.createSetter(
  'CHANGE_WEEKLY_HUB_UPDATE_REMINDER_STATE',
);
export const setUpdateNotificationsDate = NotificationsReducer.createSetter('SET_UPDATE_NOTIFICATIONS_DATE');

const getSlice = createSliceSelector('notifications', initialState);
export const getAlertNotification = (state: RootState) => getSlice(state).alertNotification;
export const getFcmToken = (state: RootState) => getSlice(state).fcmToken;
export const getStateNotificationSettings = (state: RootState) => getSlice(state).notificationSettings;
export const getNotificationModalState = (state: RootState) => getSlice(state).notificationModalState;
export const getNotificationModalStatusByName = (state: RootState, name: ModalName) =>
  getSlice(state).notificationModalState[name];
export const getNotificationSubscribeStatus = (state: RootState) => getSlice(state).notificationSubscribeStatus;
export const getWeeklyHubUpdateReminderState = (state: RootState) => getSlice(state).weeklyHubUpdateReminderState;
/**
 * Only tells whether a date is stored, not how recent it is. Null, 0 and an empty string all count
 * as not updated.
 */
export const hasOldLocalNotificationsUpdated = (state: RootState) => Boolean(getSlice(state).notificationsUpdateDate);

/** Toggles a setting and reports it. */
export const changeNotificationSetting =
  (settingName: string): Thunk =>
  (dispatch, getState) => {
    // The list is read before the dispatch and mapped to a new one, without changing the entries
    // in the store. Turning "b" in a: true, b: false gives a: true, b: true. A name that isn't in
    // the list leaves the values as they are, but is still reported.
    const settings = getStateNotificationSettings(getState());
    reportEvent(AnalyticsEvents.PUSH_CHANGE, { setting: settingName });
    dispatch(
      saveNotificationSettings(
        settings.map((entry) => (entry.name === settingName ? { ...entry, value: !entry.value } : entry)),
      ),
    );
  };
