/*
 * Gives the settings pages a common frame: a header, a title, a description and then the page's
 * own content. The route's `mode` selects an entry of the `pages` table, and that entry supplies
 * both the texts and the component to render. A new page needs just a new entry there.
 */
import { ScrollView, StyleSheet, Text, View } from 'react-native';
import { translate } from '@/locale';
import { useAppRoute } from '@/modules/navigation/navigationHooks';
import { useCustomNavHeader } from '@/modules/navigation/useNavHeader';
import { soundfontMegabytes } from '@/modules/score/soundfontThunks';
import { colors, layout } from '@/ui';
import { ActivityNotifications } from './ActivityNotifications';
import { DailyRemindersSettings } from './DailyRemindersSettings';
import { HQSettingsElement } from './HQSettingsElement';

/**
 * The order matters, because the first entry is also the fallback. `as const` keeps the
 * translation keys as literal types.
 */
const pages = [
  {
    mode: 'activity_notifications',
    title: 'my_profile.notification_settings_title',
    description: 'my_profile.notification_settings_subtitle',
    Content: ActivityNotifications,
  },
  {
    mode: 'daily_reminder',
    title: 'my_profile.daily_reminder_settings_title',
    description: 'my_profile.daily_reminder_settings_subtitle',
    Content: DailyRemindersSettings,
  },
  {
    mode: 'hq_sound',
    title: 'my_profile.hq_sound_settings_title',
    description: 'my_profile.hq_sound_settings_description',
    Content: HQSettingsElement,
  },
] as const;

/** Shows one of the settings pages of the Profile tab. A link with an unknown `mode` opens the first page. */
export default function ScreenSettingsContainer() {
  const { mode } = useAppRoute<{ mode: string }>();
  // `Content` needs its capital letter, since JSX would treat a lowercase name as a built-in
  // element.
  const { Content, ...texts } = pages.find((page) => page.mode === mode) ?? pages[0];
  const title = translate(texts.title);

  useCustomNavHeader({ testID: 'Settings back', headerTitle: title, noNotifications: true });

  // `size` goes to whichever description is shown; the one for the HQ sound states the download
  // size with it.
  return (
    <ScrollView style={styles.page} contentContainerStyle={styles.column}>
      <View style={styles.texts}>
        <Text style={styles.title}>{title}</Text>
        <Text style={styles.description}>{translate(texts.description, { size: soundfontMegabytes })}</Text>
      </View>
      <Content />
    </ScrollView>
  );
}

/**
 * `flexGrow` stretches the column to the height of the screen even if the content is short, which
 * the HQ sound page needs to place its buttons at the bottom.
 */
const styles = StyleSheet.create({
  page: { backgroundColor: colors.white },
  column: { flexGrow: 1, alignSelf: 'center', width: '100%', maxWidth: layout.maxTabletWidth, paddingTop: 24 },
  texts: { marginHorizontal: 20, marginBottom: 4 },
  title: { marginBottom: 4, color: colors.text900, fontSize: 20, fontWeight: '600', lineHeight: 28 },
  description: { color: colors.text900, fontSize: 14, lineHeight: 20 },
});
