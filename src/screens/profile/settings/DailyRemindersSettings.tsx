import { useEffect, useLayoutEffect, useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { TimeField } from '@platform';
import { useReadTracker, useSubmit } from '@/api';
import { fcm, openLink, formatTimeOfDay } from '@/core';
import { getNotificationSubscribeStatus } from '@/legacy/notifications';
import { translate } from '@/locale';
import { appsFlyerEvent } from '@/modules/analytics/appsFlyerEvent';
import { profileStoreChunk } from '@/modules/profile/profileStoreChunk';
import { changeDailyReminderTimeAction, requestAndManagePermission } from '@/modules/pushNotifications/reminderThunks';
import { AnalyticsEvents, reportEvent, sendMessage } from '@/reporting';
import { getStoreValue, useActions, useValues } from '@/store';
import { presentAlert } from '@/ui';
import { SwitchRow } from './SwitchRow';

const appSettingsUrl = 'app-settings:';

async function showAlertNotificationsForbidden() {
  const buttonId = await presentAlert({
    title: 'push_notifications.forbidden_alert.title',
    message: 'push_notifications.forbidden_alert.subtitle',
    buttons: [
      { id: 'cancel', style: 'cancel', text: 'push_notifications.forbidden_alert.answers.not_now' },
      { id: 'settings', text: 'push_notifications.forbidden_alert.answers.settings' },
    ],
  });
  if (buttonId !== 'settings') return;
  reportEvent(AnalyticsEvents.DAILY_REMINDERS_PROFILE_GO_TO_APP_SETTINGS);
  try {
    await openLink(appSettingsUrl);
  } catch (error) {
    sendMessage('cannotOpenAppSetings', error);
  }
}

const permissionStatuses = { denied: 0, granted: 1 };
const getPermissionStatus = () =>
  fcm()
    .hasPermission()
    .catch(() => permissionStatuses.denied);

/**
 * Returns whether notifications are allowed, or null if this session hasn't asked the user yet. If there is a reminder
 * from an earlier session and the permission is still granted, returns true without asking.
 */
function usePermission(hasReminder: boolean) {
  const [isGranted] = useValues([getNotificationSubscribeStatus]);
  const [wasGranted, setWasGranted] = useState<true | null>(null);
  useEffect(() => {
    if (hasReminder)
      void getPermissionStatus().then((status) => setWasGranted(status === permissionStatuses.granted || null));
  }, [hasReminder]);
  return isGranted ?? wasGranted;
}

/** Turns the reminder on and off, and sets its time of day. */
export function DailyRemindersSettings() {
  const [savedTime] = useValues([profileStoreChunk.props.getDailyReminderTime]);
  const hasPermission = usePermission(!!savedTime);
  const isReminderOn = !!savedTime && !!hasPermission;
  const { setReminderTime, requestPermission } = useActions({
    setReminderTime: changeDailyReminderTimeAction,
    requestPermission: requestAndManagePermission,
  });
  const [time, setTime] = useState(() => (savedTime ? new Date(savedTime) : new Date()));
  // The user can still change the time while the permission is being requested.
  const latestTime = useRef(time);
  useLayoutEffect(() => void (latestTime.current = time));
  const requests = useReadTracker();

  function turnOffNotification() {
    setReminderTime(null);
    reportEvent(AnalyticsEvents.DAILY_REMINDERS_PROFILE_TURN, { value: 'off' });
    appsFlyerEvent('pushUnsubscribe');
  }

  /** Turns on the reminder for the current time of day, and returns that time. */
  function turnOnNotification() {
    const now = new Date();
    setReminderTime(now);
    reportEvent(AnalyticsEvents.DAILY_REMINDERS_PROFILE_TURN, { value: 'on', initialTime: formatTimeOfDay(now) });
    appsFlyerEvent('pushSubscribe');
    return now;
  }

  function reschedule(newTime: Date) {
    setReminderTime(newTime);
    reportEvent(AnalyticsEvents.DAILY_REMINDERS_PROFILE_CHANGE_TIME, { time: formatTimeOfDay(newTime) });
  }

  const [requestAndTurnOn, isRequesting] = useSubmit(() =>
    requests.runLatest(async (isCurrent) => {
      await requestPermission();
      if (!isCurrent()) return;
      if (getStoreValue(getNotificationSubscribeStatus)) {
        turnOnNotification();
        // Report two changes of the time, as analytics expects when the user has just granted the permission.
        reschedule(latestTime.current);
        reschedule(latestTime.current);
      } else {
        reportEvent(AnalyticsEvents.DAILY_REMINDERS_PROFILE_PUSH_FORBIDDEN);
        void showAlertNotificationsForbidden();
      }
    }),
  );

  async function onTurnNotifications() {
    if (isReminderOn) turnOffNotification();
    else if (hasPermission) setTime(turnOnNotification());
    // Even after a refusal, ask again unless notifications are blocked. The user may have only closed the dialog.
    else if (hasPermission === null || (await getPermissionStatus()) !== permissionStatuses.denied) requestAndTurnOn();
    else void showAlertNotificationsForbidden();
  }

  function changeTime(newTime: Date) {
    setTime(newTime);
    if (hasPermission) reschedule(newTime);
  }

  return (
    <View style={styles.page}>
      <SwitchRow
        text={translate('my_profile.daily_reminder_settings_description')}
        value={isReminderOn || isRequesting}
        onValueChange={() => void onTurnNotifications()}
      />
      <TimeField value={time} onChange={changeTime} />
    </View>
  );
}

const styles = StyleSheet.create({ page: { gap: 24, marginTop: 4 } });
