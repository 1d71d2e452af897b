import { useEffect, useRef, useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { TimeWheel } from '@platform';
import { openLink } from '@/core';
import { getNotificationSubscribeStatus } from '@/legacy/notifications';
import { translate } from '@/locale';
import { appsFlyerEvent } from '@/modules/analytics/appsFlyerEvent';
import { profileStoreChunk } from '@/modules/profile/profileStoreChunk';
import { Switcher } from '@/modules/profile/Switcher';
import { changeDailyReminderTimeAction, requestAndManagePermission } from '@/modules/pushNotifications/reminderThunks';
import { AnalyticsEvents, reportEvent, sendMessage } from '@/reporting';
import { getStoreValue, useActions, useValues } from '@/store';
import { colors, presentAlert } from '@/ui';

const phoneSettings = 'app-settings:';

/** "07:05" */
const getTimeText = (time: Date) => time.toTimeString().slice(0, 5);

async function showNotificationsForbidden() {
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

/** Turns the reminder on and off. It comes at the time that the page shows. */
export function DailyRemindersSettings() {
  const [keptTime, isAllowed] = useValues([
    profileStoreChunk.props.getDailyReminderTime,
    getNotificationSubscribeStatus,
  ]);
  const { remind, askPermission } = useActions({
    remind: changeDailyReminderTimeAction,
    askPermission: requestAndManagePermission,
  });
  const [time, setTime] = useState(() => (keptTime ? new Date(keptTime) : new Date()));
  const [isAsking, setIsAsking] = useState(false);
  const isLeft = useRef(false);
  useEffect(() => () => void (isLeft.current = true), []);

  // The permission is unknown until somebody asks in this run, but a reminder of an earlier run comes all the same.
  const isOn = !!keptTime && isAllowed !== false;

  function turnOff() {
    remind(null);
    reportEvent(AnalyticsEvents.DAILY_REMINDERS_PROFILE_TURN, { value: 'off' });
    appsFlyerEvent('pushUnsubscribe');
  }

  async function turnOn() {
    setIsAsking(true);
    await askPermission();
    if (isLeft.current) return;
    setIsAsking(false);
    if (getStoreValue(getNotificationSubscribeStatus)) {
      remind(time);
      reportEvent(AnalyticsEvents.DAILY_REMINDERS_PROFILE_TURN, { value: 'on', initialTime: getTimeText(time) });
      appsFlyerEvent('pushSubscribe');
    } else {
      if (isAllowed !== false) reportEvent(AnalyticsEvents.DAILY_REMINDERS_PROFILE_PUSH_FORBIDDEN);
      void showNotificationsForbidden();
    }
  }

  function turn(isTurnedOn: boolean) {
    if (isAsking) return;
    if (isTurnedOn) void turnOn();
    else turnOff();
  }

  function changeTime(changed: Date) {
    if (isAsking) return;
    setTime(changed);
    if (!isOn && !isAllowed) return;
    remind(changed);
    reportEvent(AnalyticsEvents.DAILY_REMINDERS_PROFILE_CHANGE_TIME, { time: getTimeText(changed) });
  }

  const label = translate('my_profile.daily_reminder_settings_description');
  return (
    <>
      <View style={styles.row}>
        <Text style={styles.label}>{label}</Text>
        <Switcher aria-label={label} value={isOn || isAsking} onValueChange={turn} />
      </View>
      <TimeWheel value={time} onChange={changeTime} />
    </>
  );
}

const styles = StyleSheet.create({
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    gap: 12,
    marginTop: 28,
    marginBottom: 24,
    paddingHorizontal: 20,
  },
  label: { flex: 1, color: colors.text900, fontSize: 14, lineHeight: 20 },
});
