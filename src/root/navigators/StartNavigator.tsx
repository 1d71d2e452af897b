/*
 * Shows a splash-coloured screen while it decides where the user goes, then replaces that screen
 * with the choice. The effect in StartScreen runs after the first render: getNavigator reads the
 * storage and the store synchronously, the reset follows at once, and the start trace is stopped
 * in the background.
 */
import { useEffect } from 'react';
import { StyleSheet, View } from 'react-native';
import { type NavigationProp, type ParamListBase, useNavigation } from '@react-navigation/native';
import { asyncStorage, PerformanceTracerHelper } from '@/core';
import { marketingStorage } from '@/modules/marketing/marketingStorage';
import { marketingStoreChunk, tourId, typeOfStart } from '@/modules/marketing/marketingStoreChunk';
import { appNavigators, startScreens } from '@/modules/navigation/screenNames';
import { StackNavigator } from '@/modules/navigation/StackNavigator';
import { getStoreValue } from '@/store';
import { brandColors } from '@/ui';

const { getStartMode, getTourUpdateId } = marketingStoreChunk.props;

/** Newcomers see the tour first; others the news of an update, once. */
function getNavigator() {
  if (!marketingStorage.get('tourInstallshown')) return appNavigators.tourInstall;
  const lastTour = getStoreValue(getTourUpdateId);
  const isUpdate = getStoreValue(getStartMode) === typeOfStart.UPDATE;
  // If tourId were 5, a stored 4 would lead to the update tour and a stored 5 to the app. Without
  // a stored id, the app opens too.
  return isUpdate && lastTour && lastTour < tourId ? appNavigators.tourUpdate : appNavigators.app;
}

/** The first start of an installation takes longer than others, so it's measured apart. */
async function stopStartTrace() {
  const wasStarted = !!(await asyncStorage.getItem('@isStartedForOld'));
  await PerformanceTracerHelper.stopTrace('APP_START', wasStarted);
  if (wasStarted) return;
  // Written only after the trace has stopped. If stopTrace fails, the next start counts as the
  // first again.
  await asyncStorage.setItem('@isStartedForOld', 'true');
  await asyncStorage.setItem('@isNewUser', 'true');
}

/** Sends the user on, and isn't there any more when he goes back. */
function StartScreen() {
  const navigation = useNavigation<NavigationProp<ParamListBase>>();
  useEffect(() => {
    navigation.reset({ index: 0, routes: [{ name: getNavigator() }] });
    // Not awaited, and errors are dropped, so a storage or tracing failure can't hold the user up.
    stopStartTrace().catch(() => {});
  }, [navigation]);
  return <View style={styles.splash} />;
}

const startStack = [{ name: startScreens.start, component: StartScreen }];

export const StartNavigator = () => <StackNavigator screenOptions={{ headerShown: false }} screens={startStack} />;

const styles = StyleSheet.create({ splash: { flex: 1, backgroundColor: brandColors.splash } });
