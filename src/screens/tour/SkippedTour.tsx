/*
 * Calls `skipTour` once mounted and then replaces its own route with the app, so that going back
 * can't return here; until then it paints just the splash colour.
 */
import { useEffect } from 'react';
import { StyleSheet, View } from 'react-native';
import { useAppNavigation } from '@/modules/navigation/navigationHooks';
import { Screen } from '@/modules/navigation/screenNames';
import { brandColors } from '@/ui';
import { skipTour } from './skipTour';

/** For those who are sent on a tour. */
export function SkippedTour() {
  const navigation = useAppNavigation();
  useEffect(() => {
    skipTour();
    navigation.replace(Screen.app);
  }, [navigation]);
  return <View style={styles.splash} />;
}

const styles = StyleSheet.create({ splash: { flex: 1, backgroundColor: brandColors.splash } });
