import { Fragment, useState } from 'react';
import { StatusBar, StyleSheet, View } from 'react-native';
import { getHasSessionEnded } from '@/modules/auth/authStoreChunk';
import { useUserLeaveCount, useValues } from '@/store';
import { FirstScreenWatcher } from './FirstScreenWatcher';
import { loadAfterFirstScreen } from './loadAfterFirstScreen';
import { AppNavigator } from './navigators/AppNavigator';
import { useAppStart } from './useAppStart';

const AppSheets = loadAfterFirstScreen(async () => {
  const { AppSheets: Sheets } = await import('./AppSheets');
  import('./warmUpScores').catch(() => {});
  return Sheets;
});

/** Where the next one can sign in. */
const signInPlace = 'vellora://profile';

/** The app itself: its screens, and what may lie over all of them. They start anew when a user leaves. */
export function AppVellora() {
  useAppStart();
  const [hasSessionEnded] = useValues([getHasSessionEnded]);
  const departures = useUserLeaveCount();
  const [departuresAtStart] = useState(departures);
  return (
    <View style={styles.root} testID="app">
      <StatusBar backgroundColor="transparent" barStyle="light-content" translucent />
      <Fragment key={departures}>
        {/* Nobody else sees them before what covers them has arrived with the sheets, or has them read out. */}
        <View style={[styles.root, hasSessionEnded && styles.hidden]} aria-hidden={hasSessionEnded}>
          <AppNavigator link={departures > departuresAtStart ? signInPlace : undefined} />
        </View>
        <AppSheets />
      </Fragment>
      <FirstScreenWatcher />
    </View>
  );
}

const styles = StyleSheet.create({ root: { flex: 1 }, hidden: { pointerEvents: 'none', opacity: 0 } });
