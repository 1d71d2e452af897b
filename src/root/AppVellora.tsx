import { Fragment, useState } from 'react';
import { StatusBar, StyleSheet, View } from 'react-native';
import { getHasSessionEnded } from '@/modules/auth/authStoreChunk';
import { usePastUserCount, useValues } from '@/store';
import { DeferredSheets } from './DeferredSheets';
import { FirstScreenWatcher } from './FirstScreenWatcher';
import { AppNavigator } from './navigators/AppNavigator';
import { useAppStart } from './useAppStart';

/** Link to the Profile tab, where the next user can sign in. */
const signInLink = 'vellora://profile';

/** Renders all screens, and the sheets above them. Remounts them when a user leaves. */
export function AppVellora() {
  useAppStart();
  const [hasSessionEnded] = useValues([getHasSessionEnded]);
  const pastUserCount = usePastUserCount();
  const [initialCount] = useState(pastUserCount);
  return (
    <View style={styles.root} testID="app">
      <StatusBar backgroundColor="transparent" barStyle="light-content" translucent />
      <Fragment key={pastUserCount}>
        {/* Hides the screens if the session has ended. The overlay that covers them loads later, with `AppSheets`. */}
        <View style={[styles.root, hasSessionEnded && styles.hidden]} aria-hidden={hasSessionEnded}>
          <AppNavigator link={pastUserCount > initialCount ? signInLink : undefined} />
        </View>
        <DeferredSheets />
      </Fragment>
      <FirstScreenWatcher />
    </View>
  );
}

const styles = StyleSheet.create({ root: { flex: 1 }, hidden: { pointerEvents: 'none', opacity: 0 } });
