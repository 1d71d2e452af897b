import { useLayoutEffect } from 'react';
import { ScrollView, StyleSheet, Text, View } from 'react-native';
import { translate } from '@/locale';
import { NavHeader } from '@/modules/navigation/NavHeader';
import { useAppNavigation, useAppRoute } from '@/modules/navigation/navigationHooks';
import { ComingScreen } from '@/screens/coming/ComingScreen';
import { colors, layout } from '@/ui';
import { DailyRemindersSettings } from './DailyRemindersSettings';

/** The pages behind the profile's settings; so far there is one. */
export function ScreenSettingsContainer() {
  const { mode } = useAppRoute<{ mode: string }>();
  return mode === 'daily_reminder' ? <DailyReminderPage /> : <ComingScreen />;
}

function DailyReminderPage() {
  const title = translate('my_profile.daily_reminder_settings_title');
  const { setOptions } = useAppNavigation();
  useLayoutEffect(() => {
    setOptions({
      headerShown: true,
      header: () => <NavHeader testID="Settings back" headerTitle={title} noNotifications />,
    });
  }, [setOptions, title]);
  return (
    <ScrollView style={styles.page} contentContainerStyle={styles.column}>
      <View style={styles.texts}>
        <Text style={styles.title}>{title}</Text>
        <Text style={styles.description}>{translate('my_profile.daily_reminder_settings_subtitle')}</Text>
      </View>
      <DailyRemindersSettings />
    </ScrollView>
  );
}

const styles = StyleSheet.create({
  page: { backgroundColor: colors.white },
  column: { alignSelf: 'center', width: '100%', maxWidth: layout.maxTabletWidth, paddingTop: 24 },
  texts: { marginHorizontal: 20, marginBottom: 4 },
  title: { marginBottom: 4, color: colors.text900, fontSize: 20, fontWeight: '600', lineHeight: 28 },
  description: { color: colors.text900, fontSize: 14, lineHeight: 20 },
});
