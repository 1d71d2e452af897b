import { StyleSheet, Text, View } from 'react-native';
import { translate } from '@/locale';
import { useAppNavigation } from '@/modules/navigation/navigationHooks';
import { Screen } from '@/modules/navigation/screenNames';
import { colors, layout } from '@/ui';
import { ProfileSettingsListItem } from './ProfileSettingsListItem';

export function ProfileSettingsList() {
  const { navigate } = useAppNavigation();
  return (
    <View style={styles.block}>
      <Text role="heading" style={styles.title}>
        {translate('my_profile.settings_section')}
      </Text>
      <View style={styles.list}>
        <ProfileSettingsListItem
          title={translate('my_profile.daily_reminder_settings_title')}
          text={translate('my_profile.daily_reminder_settings_subtitle')}
          onPress={() => navigate(Screen.userSetting, { mode: 'daily_reminder' })}
        />
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  block: { alignSelf: 'center', width: '95%', maxWidth: layout.maxTabletWidth },
  title: { marginStart: 10, marginBottom: 8, color: colors.text900, fontSize: 20, fontWeight: '600', lineHeight: 28 },
  list: { paddingVertical: 8, backgroundColor: colors.white },
});
