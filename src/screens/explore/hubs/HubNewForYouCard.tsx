/*
 * Shows two rows: a switch for the weekly reminder and a link to the preferences, with the user's
 * quiz answers as its text. The switch displays the stored reminder state, and a press runs
 * `toggleReminder`, which may ask for permission before it changes that state. Mounting the card
 * also reports that the personal hub was opened.
 */
import { useEffect } from 'react';
import { StyleSheet, View } from 'react-native';
import { useSubmit } from '@/api';
import { openLink } from '@/core';
import { getNotificationSubscribeStatus, getWeeklyHubUpdateReminderState } from '@/legacy/notifications';
import { translate } from '@/locale';
import { NavigationService } from '@/modules/navigation/NavigationService';
import { Screen } from '@/modules/navigation/screenNames';
import { Switcher } from '@/modules/profile/Switcher';
import { requestAndManagePermission, turnWeeklyHubUpdateReminder } from '@/modules/pushNotifications/reminderThunks';
import { quizStoreChunk } from '@/modules/quiz/quizStoreChunk';
import { openPreferencesUpdate } from '@/modules/tour/openPreferencesUpdate';
import { reportEvent } from '@/reporting';
import { getStoreValue, store, useValues } from '@/store';
import { AppText, AssetIcon, brandColors, CommonTouchable, layout } from '@/ui';
import { getTourInstrument } from './useHubs';

/** Turns the weekly reminder on or off. If notifications aren't allowed, opens the system settings instead. */
async function toggleReminder() {
  // Permission matters only for turning the reminder on. If it is already on, this block is
  // skipped and the reminder is turned off without any prompt.
  if (!getStoreValue(getWeeklyHubUpdateReminderState)) {
    await store.dispatch(requestAndManagePermission());
    // The status is read from the store again after the request, because the user may just have
    // answered the prompt.
    if (!getStoreValue(getNotificationSubscribeStatus)) {
      // Don't open the settings if the user has left the screen by now.
      if (NavigationService.isCurrentScreen(Screen.hubMain)) await openLink('app-settings://notification/myapp');
      // Without permission, the reminder stays off, whether or not the settings were opened. The
      // user has to press the switch again after allowing notifications.
      return;
    }
  }
  store.dispatch(turnWeeklyHubUpdateReminder());
}

/**
 * Reads the store at the time of the call instead of subscribing to it. Without quiz answers, the
 * instrument is reported as an empty string, and an unset reminder state as false.
 */
const reportOpening = () =>
  reportEvent('Personal Hub: open', {
    tourInstrument: getTourInstrument() ?? '',
    pushState: getStoreValue(getNotificationSubscribeStatus),
    reminderState: !!getStoreValue(getWeeklyHubUpdateReminderState),
  });

const Texts = ({ title, text }: { title: string; text: string }) => (
  <View style={styles.texts}>
    <AppText font="f17w400vf" rawText={title} />
    <AppText font="f13w400vf" brandColor="contentSecondary" rawText={text} />
  </View>
);

/** Card with the weekly reminder about new scores, and a link to the preferences that select them. */
export function HubNewForYouCard() {
  const [isReminderOn, quizAnswers] = useValues([
    getWeeklyHubUpdateReminderState,
    quizStoreChunk.props.getQuizAnswersNames,
  ]);
  // The value that the switch passes is ignored, since `toggleReminder` takes the current state
  // from the store. The switch therefore moves only when the stored state changes.
  const [toggle] = useSubmit(toggleReminder);
  useEffect(reportOpening, []);

  const reminderTitle = translate('hub_new_for_you.remindersControl.title');
  // Joining an empty list of answers gives an empty string, which is falsy, so the general
  // subtitle appears instead. The answers "Piano" and "Jazz" would give "Piano, Jazz".
  return (
    <View style={styles.card}>
      <View style={styles.row}>
        <Texts title={reminderTitle} text={translate('hub_new_for_you.description')} />
        <Switcher aria-label={reminderTitle} value={!!isReminderOn} onValueChange={() => toggle()} />
      </View>
      <CommonTouchable onPress={() => openPreferencesUpdate(Screen.hubMain)} style={styles.row}>
        <Texts
          title={translate('preferences.main_title')}
          text={quizAnswers.join(', ') || translate('preferences.sub_title')}
        />
        <AssetIcon type="ic_chevron_right" tint={brandColors.contentSecondary} />
      </CommonTouchable>
    </View>
  );
}

const styles = StyleSheet.create({
  card: { marginBottom: 20, marginHorizontal: layout.baseMarginFromEdges },
  row: { flexDirection: 'row', alignItems: 'center', paddingVertical: 12 },
  texts: { flex: 1, gap: 4, marginEnd: 56 },
});
