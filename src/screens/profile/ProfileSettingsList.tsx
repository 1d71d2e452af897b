/*
 * Lists the app's settings as rows that are the same for guests and users. The keep-awake row
 * changes its value in place through a switch, while the others open a screen or start a flow
 * elsewhere. Values come from the store, so a row updates when its setting changes, wherever that
 * happens. On mounting, the list also checks once whether settings can be stored at all.
 */
import { useEffect } from 'react';
import { View } from 'react-native';
import { changeScreenKeepAwakeStatus, getScreenKeepAwakeStatus } from '@/legacy/settings';
import { translate } from '@/locale';
import { runWhenSignedIn } from '@/modules/auth/runWhenSignedIn';
import { useAppNavigation } from '@/modules/navigation/navigationHooks';
import { Screen } from '@/modules/navigation/screenNames';
import { Switcher } from '@/modules/profile/Switcher';
import { quizStoreChunk } from '@/modules/quiz/quizStoreChunk';
import { openHQSettings } from '@/modules/score/soundfontThunks';
import { openPreferencesUpdate } from '@/modules/tour/openPreferencesUpdate';
import { AnalyticsEvents, reportEvent } from '@/reporting';
import { getErrorIfNotStored, useActions, useValues } from '@/store';
import { alertOnceIfNotStored } from '@/system';
import { ProfileSectionTitle, ProfileSettingsListItem } from './ProfileSettingsListItem';

/**
 * testID also prefixes the id of the notifications row: "settings" gives "settings notifications".
 */
export function ProfileSettingsList({ testID }: { testID: string }) {
  const { navigate } = useAppNavigation();
  const [isKeepAwakeOn, quizAnswers] = useValues([getScreenKeepAwakeStatus, quizStoreChunk.props.getQuizAnswersNames]);
  const actions = useActions({ changeScreenKeepAwakeStatus, openHQSettings });
  // Some browsers are set to store nothing. Then say so before the user changes a setting.
  useEffect(() => void alertOnceIfNotStored(getErrorIfNotStored('settings')), []);

  // The row hands this function to runWhenSignedIn instead of calling it, so the analytics event
  // and the navigation both wait for that check.
  function openNotificationSettings() {
    reportEvent(AnalyticsEvents.NOTIFICATIONS_SETTINGS_EXPAND);
    navigate(Screen.userSetting, { mode: 'activity_notifications' });
  }

  // Used twice: as the visible title of the row and as the accessible name of the switch, which
  // has no text of its own.
  const stayAwakeTitle = translate('my_profile.stay_awake_switch_title');
  // The preferences row joins the quiz answers, so ['Piano', 'Jazz'] would read "Piano, Jazz". Its
  // fallback uses || because an empty list joins to an empty string, which ?? would keep. The
  // keep-awake row has no onPress, as its switch handles the touch and takes the place of the
  // arrow. The sound row wraps its action in a function, so the press event isn't passed on as an
  // argument.
  return (
    <View testID={testID}>
      <ProfileSectionTitle title={translate('my_profile.settings_section')} />
      <ProfileSettingsListItem title={stayAwakeTitle} text={translate('my_profile.stay_awake_switch_subtitle')}>
        <Switcher
          aria-label={stayAwakeTitle}
          value={isKeepAwakeOn}
          onValueChange={actions.changeScreenKeepAwakeStatus}
        />
      </ProfileSettingsListItem>
      <ProfileSettingsListItem
        testID={`${testID} notifications`}
        title={translate('my_profile.notification_settings_title')}
        text={translate('my_profile.notification_settings_subtitle')}
        onPress={() => runWhenSignedIn(openNotificationSettings)}
      />
      <ProfileSettingsListItem
        title={translate('preferences.profile_title')}
        text={quizAnswers?.join(', ') || translate('preferences.sub_title')}
        onPress={() => openPreferencesUpdate(Screen.profile)}
      />
      <ProfileSettingsListItem
        title={translate('my_profile.daily_reminder_settings_title')}
        text={translate('my_profile.daily_reminder_settings_subtitle')}
        onPress={() => navigate(Screen.userSetting, { mode: 'daily_reminder' })}
      />
      <ProfileSettingsListItem
        title={translate('bluetooth_pedal.profile_title')}
        cornerTitle="βeta"
        text={translate('bluetooth_pedal.profile_subtitle')}
        onPress={() => navigate(Screen.pedalSettings)}
      />
      <ProfileSettingsListItem
        title={translate('my_profile.hq_sound_settings_title')}
        text={translate('my_profile.hq_sound_settings_subtitle')}
        onPress={() => actions.openHQSettings()}
      />
    </View>
  );
}
