/*
 * Shows a heading and, below it, a switch for the one activity setting that the route names. The
 * route gives the verb to look for and the header title, while the setting itself comes from the
 * store. Flipping the switch dispatches an action with the verb, and the new value comes back
 * through the store.
 */
import { ScrollView, StyleSheet, Switch, Text, View } from 'react-native';
import { changeActivitySetting, getActivitySettings } from '@/legacy/activity';
import { translate } from '@/locale';
import { useAppRoute } from '@/modules/navigation/navigationHooks';
import { useCustomNavHeader } from '@/modules/navigation/useNavHeader';
import { useActions, useValues } from '@/store';
import { colors, layout } from '@/ui';

/** Screen with the switch for only one kind of activity. No other screen opens it today. */
export default function NotificationSettingsScreenContainerFunc() {
  // `settingVerb` has to be a number, because the lookup below uses strict equality and the string
  // "31" would not match 31.
  const { settingVerb, settingText } = useAppRoute<{ settingVerb: number; settingText: string }>();
  useCustomNavHeader({ headerTitle: settingText });
  const [settings] = useValues([getActivitySettings]);
  const { toggleSetting } = useActions({ toggleSetting: changeActivitySetting });
  // Undefined if no setting has this verb. The card is then left out and the heading stands alone.
  const setting = settings.find(({ verb }) => verb === settingVerb);
  // Serves both as the visible text and as the accessible name of the switch, which has no label
  // of its own.
  const text = translate('activity.notifications.in_notifications_list');

  return (
    <ScrollView style={styles.page} contentContainerStyle={styles.column}>
      <Text style={styles.heading}>{translate('activity.notifications.how_to_get')}</Text>
      {setting && (
        <View style={styles.card}>
          <Text style={styles.text}>{text}</Text>
          <Switch aria-label={text} value={setting.value} onValueChange={() => toggleSetting(setting.verb)} />
        </View>
      )}
    </ScrollView>
  );
}

const styles = StyleSheet.create({
  page: { backgroundColor: colors.lightBlue },
  column: { alignSelf: 'center', width: '100%', maxWidth: layout.maxTabletWidth },
  heading: { marginTop: 16, marginBottom: 8, marginHorizontal: 14, color: colors.gray600, textTransform: 'uppercase' },
  card: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    marginHorizontal: 8,
    paddingVertical: 20,
    paddingHorizontal: 16,
    borderRadius: 8,
    backgroundColor: colors.white,
  },
  text: { maxWidth: '60%', color: colors.gray800, fontSize: 16, lineHeight: 21 },
});
