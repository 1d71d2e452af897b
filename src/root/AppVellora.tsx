import { StatusBar, StyleSheet, View } from 'react-native';
import { warmUpEngine } from '@platform';
import { AlertNotification } from '@/modals/AlertNotification';
import { AppTransparencyModal } from '@/modals/AppTransparencyModal';
import { DebugButton } from '@/modals/DebugButton';
import { ProcessingModal } from '@/modals/ProcessingModal';
import { NewAlertNotifications } from '@/ui';
import { lateComponent } from './lateComponent';
import { AppNavigator } from './navigators/AppNavigator';
import { useAppStart } from './useAppStart';

const AppSheets = lateComponent(async () => {
  const { AppSheets: Sheets } = await import('./AppSheets');
  // Most taps lead to a score: it shouldn't wait for its screen's code, nor for the engine.
  import('@/screens/score/ScoreScreenContainer').catch(() => {});
  warmUpEngine();
  return Sheets;
});

/** The app itself: its screens, and what may lie over all of them. */
export function AppVellora() {
  useAppStart();
  return (
    <View style={styles.root} testID="app">
      <StatusBar backgroundColor="transparent" barStyle="light-content" translucent />
      <AppNavigator />
      <ProcessingModal />
      <AlertNotification />
      <NewAlertNotifications />
      <AppSheets />
      <AppTransparencyModal />
      <DebugButton />
    </View>
  );
}

const styles = StyleSheet.create({ root: { flex: 1 } });
