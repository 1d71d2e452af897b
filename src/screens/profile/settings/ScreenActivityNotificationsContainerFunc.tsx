import { ScrollView, StyleSheet } from 'react-native';
import { translate } from '@/locale';
import { useCustomNavHeader } from '@/modules/navigation/useNavHeader';
import { layout } from '@/ui';
import { ActivityNotifications } from './ActivityNotifications';

/** Screen of the Profile tab with all switches for the activity feed. No other screen opens it today. */
export default function ScreenActivityNotificationsContainerFunc() {
  useCustomNavHeader({
    testID: 'Activity notifications back',
    headerTitle: translate('screens_titles.activity_notifications_screen'),
  });
  return (
    <ScrollView contentContainerStyle={styles.column}>
      <ActivityNotifications />
    </ScrollView>
  );
}

const styles = StyleSheet.create({
  column: { alignSelf: 'center', width: '100%', maxWidth: layout.maxTabletWidth },
});
