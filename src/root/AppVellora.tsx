import { Fragment } from 'react';
import { StatusBar, StyleSheet, View } from 'react-native';
import { useDepartures } from '@/store';
import { FirstScreenWatcher } from './FirstScreenWatcher';
import { lateComponent } from './lateComponent';
import { AppNavigator } from './navigators/AppNavigator';
import { useAppStart } from './useAppStart';

const AppSheets = lateComponent(async () => {
  const { AppSheets: Sheets } = await import('./AppSheets');
  import('./warmUpScores').catch(() => {});
  return Sheets;
});

/** The app itself: its screens, and what may lie over all of them. They start anew when a user leaves. */
export function AppVellora() {
  useAppStart();
  const departures = useDepartures();
  return (
    <View style={styles.root} testID="app">
      <StatusBar backgroundColor="transparent" barStyle="light-content" translucent />
      <Fragment key={departures}>
        <AppNavigator />
        <AppSheets />
      </Fragment>
      <FirstScreenWatcher />
    </View>
  );
}

const styles = StyleSheet.create({ root: { flex: 1 } });
