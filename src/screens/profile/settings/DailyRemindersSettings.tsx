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

const phoneSettings = 'app-settings:';

async function showAlertNotificationsForbidden() {
  const answer = await presentAlert({
    title: 'push_notifications.forbidden_alert.title',
    message: 'push_notifications.forbidden_alert.subtitle',
    buttons: [
      { id: 'cancel', style: 'cancel', text: 'push_notifications.forbidden_alert.answers.not_now' },
      { id: 'settings', text: 'push_notifications.forbidden_alert.answers.settings' },
    ],
  });
  if (answer !== 'settings') return;
  reportEvent(AnalyticsEvents.DAILY_REMINDERS_PROFILE_GO_TO_APP_SETTINGS);
  try {
    await openLink(phoneSettings);
  } catch (error) {
    sendMessage('cannotOpenAppSetings', error);
  }
}

const statuses = { refused: 0, granted: 1 };
const readStatus = () =>
  fcm()
    .hasPermission()
    .catch(() => statuses.refused);

/**
 * Returns whether notifications are allowed, or null if this session hasn't asked the user yet. If there is a reminder
 * from an earlier session and the permission is still granted, returns true without asking.
 */
function usePermission(hasReminder: boolean) {
  const [answer] = useValues([getNotificationSubscribeStatus]);
  const [wasGranted, setWasGranted] = useState<true | null>(null);
  useEffect(() => {
    if (hasReminder) void readStatus().then((status) => setWasGranted(status === statuses.granted || null));
  }, [hasReminder]);
  return answer ?? wasGranted;
}

/** Turns the reminder on and off, and sets its time of day. */
export function DailyRemindersSettings() {
  const [keptTime] = useValues([profileStoreChunk.props.getDailyReminderTime]);
  const isAllowed = usePermission(!!keptTime);
  const isOn = !!keptTime && !!isAllowed;
  const { remind, askPermission } = useActions({
    remind: changeDailyReminderTimeAction,
    askPermission: requestAndManagePermission,
  });
  const [time, setTime] = useState(() => (keptTime ? new Date(keptTime) : new Date()));
  // The user can still change the time while the permission is being requested.
  const newestTime = useRef(time);
  useLayoutEffect(() => void (newestTime.current = time));
  const reads = useReadTracker();

  function turnOffNotification() {
    remind(null);
    reportEvent(AnalyticsEvents.DAILY_REMINDERS_PROFILE_TURN, { value: 'off' });
    appsFlyerEvent('pushUnsubscribe');
  }

  /** Turns on the reminder for the current time of day, and returns that time. */
  function turnOnNotification() {
    const now = new Date();
    remind(now);
    reportEvent(AnalyticsEvents.DAILY_REMINDERS_PROFILE_TURN, { value: 'on', initialTime: formatTimeOfDay(now) });
    appsFlyerEvent('pushSubscribe');
    return now;
  }

  function moveTo(chosen: Date) {
    remind(chosen);
    reportEvent(AnalyticsEvents.DAILY_REMINDERS_PROFILE_CHANGE_TIME, { time: formatTimeOfDay(chosen) });
  }

  const [askAndTurnOn, isAsking] = useSubmit(() =>
    reads.newest(async (isWanted) => {
      await askPermission();
      if (!isWanted()) return;
      if (getStoreValue(getNotificationSubscribeStatus)) {
        turnOnNotification();
        // Report two changes of the time, as analytics expects when the user has just granted the permission.
        moveTo(newestTime.current);
        moveTo(newestTime.current);
      } else {
        reportEvent(AnalyticsEvents.DAILY_REMINDERS_PROFILE_PUSH_FORBIDDEN);
        void showAlertNotificationsForbidden();
      }
    }),
  );

  async function onTurnNotifications() {
    if (isOn) turnOffNotification();
    else if (isAllowed) setTime(turnOnNotification());
    // Even after a refusal, ask again unless notifications are blocked. The user may have only closed the dialog.
    else if (isAllowed === null || (await readStatus()) !== statuses.refused) askAndTurnOn();
    else void showAlertNotificationsForbidden();
  }

  function changeTime(chosen: Date) {
    setTime(chosen);
    if (isAllowed) moveTo(chosen);
  }

  const text = translate('my_profile.daily_reminder_settings_description');
  return (
    <View style={styles.page}>
      <SwitchRow text={text} value={isOn || isAsking} onValueChange={() => void onTurnNotifications()} />
      <TimeField value={time} onChange={changeTime} />
    </View>
  );
}

const styles = StyleSheet.create({ page: { gap: 24, marginTop: 4 } });
