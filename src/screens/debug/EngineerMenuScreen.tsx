/*
 * Builds a scrolling menu of text rows: some only report a fact about the app, others run an
 * action when tapped. The text comes from store values read with useValues, from key-value
 * storages read during render, and from facts that useInstallationInfo loads after the first
 * render. Taps go to thunks and store actions bound with useActions, to navigation, or straight to
 * storage and platform calls. Writing to storage does not redraw a row by itself, which is why
 * GlobalSwitch keeps a copy of its setting in state.
 */
import { useState } from 'react';
import { ScrollView, StyleSheet } from 'react-native';
import { CrashClient, PushNotification } from '@platform';
import { apiStoreChunk } from '@/api';
import { device, fcm, platform } from '@/core';
import { debugStoreChunk } from '@/modules/debug/debugStoreChunk';
import { marketingStorage } from '@/modules/marketing/marketingStorage';
import { useAppNavigation } from '@/modules/navigation/navigationHooks';
import { Screen } from '@/modules/navigation/screenNames';
import { useNavHeader } from '@/modules/navigation/useNavHeader';
import { pushNotificationsStorage } from '@/modules/pushNotifications/pushNotificationsStorage';
import { reviewAppStoreChunk } from '@/modules/reviewApp/reviewAppStoreChunk';
import { rzn } from '@/modules/score/rzn';
import { scoreStoreChunk } from '@/modules/score/scoreStoreChunk';
import { globalStorage, useActions, useValues } from '@/store';
import { AppText, colors, CommonTouchable, copyText, okay, presentAlert } from '@/ui';
import { engineerThunks, restartCoachMarks } from './engineerThunks';
import { useInstallationInfo } from './useInstallationInfo';

interface MenuItemProps {
  text: string;
  onPress?: () => void;
  isSmall?: boolean;
}

/**
 * Without `onPress` the row is plain text that can be selected by hand. With it, the same label is
 * wrapped in a touchable and can no longer be selected.
 */
function MenuItem({ text, onPress, isSmall }: MenuItemProps) {
  const label = (
    <AppText font={isSmall ? 'f10w500vf' : 'f15w400vf'} textAlign="center" selectable={!onPress} rawText={text} />
  );
  if (!onPress) return label;
  return (
    <CommonTouchable onPress={onPress} style={styles.button}>
      {label}
    </CommonTouchable>
  );
}

/** Button that toggles a stored setting of the device. */
function GlobalSwitch({ label, storageKey }: { label: string; storageKey: string }) {
  // The initializer runs on the first render only, so storage is not read again on each redraw. A
  // key that was never set counts as off, because `!!` turns a missing value into false.
  const [isOn, setIsOn] = useState(() => !!globalStorage.get(storageKey));
  const toggle = () => {
    // Both writes are needed: storage keeps the setting after this component is gone, while the
    // state redraws the label.
    globalStorage.set(storageKey, !isOn);
    setIsOn(!isOn);
  };
  return <MenuItem text={`${label}: ${isOn}`} onPress={toggle} />;
}

/**
 * Shows a prompt until the first tap. Each tap fetches the token again, shows it and copies it, so
 * a changed token replaces the old one. If fetching fails, the row keeps its text, and the empty
 * catch prevents an unhandled rejection.
 */
function FcmToken() {
  const [token, setToken] = useState<string>();
  async function copyToken() {
    const newToken = await fcm().getToken();
    setToken(newToken);
    copyText(newToken, 'FCM token was copied to Clipboard!');
  }
  return <MenuItem text={token ?? 'Get FCM token'} onPress={() => void copyToken().catch(() => {})} />;
}

/**
 * The client ID is loaded after the first render, so its line ends empty until then. The copied
 * text is exactly the text shown, including the line break.
 */
function DeviceIds({ clientId = '' }: { clientId?: string }) {
  const idsText = `Device ID: ${device.uniqueId}\nClient ID: ${clientId}`;
  const copyIds = () => copyText(idsText, 'Device ID and Client ID were copied to Clipboard!');
  return <MenuItem text={idsText} onPress={copyIds} isSmall />;
}

/**
 * The list arrives in a callback, so the alert opens only once it has been delivered.
 */
const showScheduledNotifications = () =>
  PushNotification.getScheduledLocalNotifications(
    (notifications) => void presentAlert({ rawMessage: JSON.stringify(notifications), buttons: [okay] }),
  );

/**
 * A flag that was never set counts as false, so the first tap stores true.
 */
const toggleTourInstall = () => marketingStorage.set('tourInstallshown', !marketingStorage.get('tourInstallshown'));

const clearGlobalStorage = () => globalStorage.clear();

/**
 * The fallback keeps the row from printing "undefined" while no token has been stored.
 */
const getPushToken = () => (pushNotificationsStorage.get('sentToken') as string | undefined) ?? '';

/**
 * The offset is device time minus server time in milliseconds. With an offset of 60000 and a
 * device clock at 12:01:00 UTC, the server line shows 12:00:00. The clock is read once so that
 * both lines describe the same moment, and both use UTC so that they can be compared directly.
 */
function formatClocks(offset: number) {
  const now = Date.now();
  return `Server time: ${new Date(now - offset).toUTCString()}\nDevice time: ${new Date(now).toUTCString()}`;
}

/**
 * Null and 0 both give an empty text, so an unset time does not appear as a date around 1970.
 */
const formatLocalTime = (time: number | null) => (time ? new Date(time).toLocaleString() : '');

/** Shows the values that decide whether the user is asked to review the app. */
function ReviewInfo() {
  // The names must stay in the order of the getters below, since values are matched by position.
  const [totalOpenScoreCount, sessionOpenScoreCount, rateAppCoolDownDate, rateAppRequestedAt] = useValues([
    scoreStoreChunk.props.getOpenScoreCount,
    scoreStoreChunk.props.getOpenScorePerSessionCount,
    reviewAppStoreChunk.props.getDontShowTillDate,
    reviewAppStoreChunk.props.getRequestedReviewAt,
  ]);
  return (
    <>
      <MenuItem text={`Rate App don't show until: ${formatLocalTime(rateAppCoolDownDate)}`} isSmall />
      <MenuItem text={`Rate App requested at: ${formatLocalTime(rateAppRequestedAt)}`} isSmall />
      <MenuItem text={`Opened scores in session: ${sessionOpenScoreCount}, total: ${totalOpenScoreCount}`} isSmall />
    </>
  );
}

/** Menu for engineers and testers, with facts about the app and hidden settings. */
export default function EngineerMenuScreen() {
  useNavHeader('Engineer menu');
  const { navigate } = useAppNavigation();
  // The empty defaults keep "undefined" out of the two soundfont rows while the facts load, or for
  // good if no HQ soundfont is installed. `updateAppVersion` has no default because its row is
  // left out while the value is missing.
  const { clientId, currentSF = '', historySF = '', updateAppVersion } = useInstallationInfo();
  // A toggle row dispatches the opposite of the value it shows, and the changed store value then
  // redraws its label. No timer updates the clocks, so they show the time of the last render.
  const [isDebugEnabled, timestampOffset, isFitModeSwitcherShown] = useValues([
    debugStoreChunk.props.getIsEnabled,
    apiStoreChunk.props.getTimestampOffset,
    scoreStoreChunk.props.getShowFitModeSwitcher,
  ]);
  // Once bound, thunks and plain action creators are called alike. Those passed directly as
  // `onPress` take no parameters; one that needs an argument has to be wrapped in an arrow
  // function.
  const actions = useActions({
    ...engineerThunks,
    setShowFitModeSwitcher: scoreStoreChunk.actions.setShowFitModeSwitcher,
  });

  // The step belongs in the inner `params`, next to `screen`, and not at the top level. The rows
  // below pass 0, or 7 for the notification step.
  const openTour = (step: number) => navigate(Screen.tourInstall, { screen: Screen.tourInstall, params: { step } });

  return (
    <ScrollView style={styles.page} contentContainerStyle={styles.content}>
      <MenuItem text={`RZN: ${rzn.sdk.version}`} />
      <MenuItem text={`HQ SOUNDFONT MD5: ${currentSF}`} />
      <MenuItem text={`History update SF: ${historySF}`} />
      <MenuItem text="A/B Experiments" onPress={() => navigate(Screen.ab)} />
      {updateAppVersion && (
        <MenuItem text={`Update service version - ${updateAppVersion}`} onPress={clearGlobalStorage} />
      )}
      <MenuItem text={`Debug enabled: ${isDebugEnabled}`} onPress={() => actions.setDebugEnabled(!isDebugEnabled)} />
      <MenuItem text="Reset app state and reload app" onPress={actions.resetAppState} />
      <MenuItem text="Turn ON Demo Push Notifications" onPress={() => void actions.turnDemoNotifications(true)} />
      <MenuItem text="Turn OFF Demo Push Notifications" onPress={() => void actions.turnDemoNotifications(false)} />
      <MenuItem text="Show Scheduled Local Push Notifications" onPress={showScheduledNotifications} />
      <MenuItem text="Show tour install" onPress={() => openTour(0)} />
      <MenuItem text="Show tour install (Notification step)" onPress={() => openTour(7)} />
      <MenuItem text="Set coach mark steps Custom" onPress={restartCoachMarks} />
      <MenuItem text="Change to show tourinstall" onPress={toggleTourInstall} />
      <MenuItem text="Reset tour update id" onPress={actions.resetTourUpdateId} />
      <MenuItem text="Show tour update" onPress={() => navigate(Screen.tourUpdate)} />
      <MenuItem text={formatClocks(timestampOffset)} onPress={actions.nullifyServerTime} />
      <MenuItem text="Nullify Review App" onPress={actions.nullifyReviewApp} />
      <FcmToken />
      <DeviceIds clientId={clientId} />
      <GlobalSwitch label="Is show analytics params" storageKey="isShowAnalyticsParams" />
      <GlobalSwitch label="Is hide response logs" storageKey="isHideResponseLogs" />
      <MenuItem text={`memory - ${platform.memory}`} />
      <MenuItem text="Clear Global storage" onPress={clearGlobalStorage} />
      <MenuItem text={`Push token:\n${getPushToken()}`} />
      <MenuItem
        text={`Show score fit mode switcher: ${isFitModeSwitcherShown}`}
        onPress={() => actions.setShowFitModeSwitcher(!isFitModeSwitcherShown)}
      />
      <ReviewInfo />
      <MenuItem text="Crash App" onPress={() => CrashClient.crash()} />
    </ScrollView>
  );
}

/**
 * Only rows with an action use `button`, whose minimum height gives them a comfortable tap target.
 * Plain rows are as tall as their text.
 */
const styles = StyleSheet.create({
  page: { flex: 1, backgroundColor: colors.white },
  content: { gap: 8, padding: 16 },
  button: { minHeight: 44, justifyContent: 'center' },
});
