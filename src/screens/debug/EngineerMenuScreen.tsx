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

interface LineProps {
  text: string;
  onPress?: () => void;
  isSmall?: boolean;
}

function Line({ text, onPress, isSmall }: LineProps) {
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
  const [isOn, setIsOn] = useState(() => !!globalStorage.get(storageKey));
  const toggle = () => {
    globalStorage.set(storageKey, !isOn);
    setIsOn(!isOn);
  };
  return <Line text={`${label}: ${isOn}`} onPress={toggle} />;
}

function FcmToken() {
  const [token, setToken] = useState<string>();
  async function copyToken() {
    const found = await fcm().getToken();
    setToken(found);
    copyText(found, 'FCM token was copied to Clipboard!');
  }
  return <Line text={token ?? 'Get FCM token'} onPress={() => void copyToken().catch(() => {})} />;
}

function DeviceIds({ clientId = '' }: { clientId?: string }) {
  const ids = `Device ID: ${device.uniqueId}\nClient ID: ${clientId}`;
  const copyIds = () => copyText(ids, 'Device ID and Client ID were copied to Clipboard!');
  return <Line text={ids} onPress={copyIds} isSmall />;
}

const showScheduledNotifications = () =>
  PushNotification.getScheduledLocalNotifications(
    (list) => void presentAlert({ rawMessage: JSON.stringify(list), buttons: [okay] }),
  );

const toggleTourInstall = () => marketingStorage.set('tourInstallshown', !marketingStorage.get('tourInstallshown'));

const clearGlobalStorage = () => globalStorage.clear();

const getPushToken = () => (pushNotificationsStorage.get('sentToken') as string | undefined) ?? '';

function compareClocks(offset: number) {
  const now = Date.now();
  return `Server time: ${new Date(now - offset).toUTCString()}\nDevice time: ${new Date(now).toUTCString()}`;
}

const toLocalText = (time: number | null) => (time ? new Date(time).toLocaleString() : '');

/** Shows the values that decide whether the user is asked to review the app. */
function ReviewFacts() {
  const [totalOpenScoreCount, sessionOpenScoreCount, rateAppCoolDownDate, rateAppRequestedAt] = useValues([
    scoreStoreChunk.props.getOpenScoreCount,
    scoreStoreChunk.props.getOpenScorePerSessionCount,
    reviewAppStoreChunk.props.getDontShowTillDate,
    reviewAppStoreChunk.props.getRequestedReviewAt,
  ]);
  return (
    <>
      <Line text={`Rate App don't show until: ${toLocalText(rateAppCoolDownDate)}`} isSmall />
      <Line text={`Rate App requested at: ${toLocalText(rateAppRequestedAt)}`} isSmall />
      <Line text={`Opened scores in session: ${sessionOpenScoreCount}, total: ${totalOpenScoreCount}`} isSmall />
    </>
  );
}

/** Menu for engineers and testers, with facts about the app and hidden settings. */
export default function EngineerMenuScreen() {
  useNavHeader('Engineer menu');
  const { navigate } = useAppNavigation();
  const { clientId, currentSF = '', historySF = '', updateAppVersion } = useInstallationInfo();
  const [isDebugEnabled, timestampOffset, showFitModeSwitcher] = useValues([
    debugStoreChunk.props.getIsEnabled,
    apiStoreChunk.props.getTimestampOffset,
    scoreStoreChunk.props.getShowFitModeSwitcher,
  ]);
  const actions = useActions({
    ...engineerThunks,
    setShowFitModeSwitcher: scoreStoreChunk.actions.setShowFitModeSwitcher,
  });

  const openTour = (step: number) => navigate(Screen.tourInstall, { screen: Screen.tourInstall, params: { step } });

  return (
    <ScrollView style={styles.page} contentContainerStyle={styles.content}>
      <Line text={`RZN: ${rzn.sdk.version}`} />
      <Line text={`HQ SOUNDFONT MD5: ${currentSF}`} />
      <Line text={`History update SF: ${historySF}`} />
      <Line text="A/B Experiments" onPress={() => navigate(Screen.ab)} />
      {updateAppVersion && <Line text={`Update service version - ${updateAppVersion}`} onPress={clearGlobalStorage} />}
      <Line text={`Debug enabled: ${isDebugEnabled}`} onPress={() => actions.setDebugEnabled(!isDebugEnabled)} />
      <Line text="Reset app state and reload app" onPress={actions.resetAppState} />
      <Line text="Turn ON Demo Push Notifications" onPress={() => void actions.turnDemoNotifications(true)} />
      <Line text="Turn OFF Demo Push Notifications" onPress={() => void actions.turnDemoNotifications(false)} />
      <Line text="Show Scheduled Local Push Notifications" onPress={showScheduledNotifications} />
      <Line text="Show tour install" onPress={() => openTour(0)} />
      <Line text="Show tour install (Notification step)" onPress={() => openTour(7)} />
      <Line text="Set coach mark steps Custom" onPress={restartCoachMarks} />
      <Line text="Change to show tourinstall" onPress={toggleTourInstall} />
      <Line text="Reset tour update id" onPress={actions.resetTourUpdateId} />
      <Line text="Show tour update" onPress={() => navigate(Screen.tourUpdate)} />
      <Line text={compareClocks(timestampOffset)} onPress={actions.nullifyServerTime} />
      <Line text="Nullify Review App" onPress={actions.nullifyReviewApp} />
      <FcmToken />
      <DeviceIds clientId={clientId} />
      <GlobalSwitch label="Is show analytics params" storageKey="isShowAnalyticsParams" />
      <GlobalSwitch label="Is hide response logs" storageKey="isHideResponseLogs" />
      <Line text={`memory - ${platform.memory}`} />
      <Line text="Clear Global storage" onPress={clearGlobalStorage} />
      <Line text={`Push token:\n${getPushToken()}`} />
      <Line
        text={`Show score fit mode switcher: ${showFitModeSwitcher}`}
        onPress={() => actions.setShowFitModeSwitcher(!showFitModeSwitcher)}
      />
      <ReviewFacts />
      <Line text="Crash App" onPress={() => CrashClient.crash()} />
    </ScrollView>
  );
}

const styles = StyleSheet.create({
  page: { flex: 1, backgroundColor: colors.white },
  content: { gap: 8, padding: 16 },
  button: { minHeight: 44, justifyContent: 'center' },
});
