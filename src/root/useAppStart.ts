/*
 * Runs the start-up work when the component that calls the hook mounts. It first resets state left
 * in the store, then starts loading and cache upkeep in the background, and subscribes to opened
 * pushes, orientation and app state. The helpers dispatch to the shared store directly, so they
 * need no React context. Each subscription adds its undo function to one list, which the effect's
 * cleanup goes through on unmount. The analytics set-up comes last, because it is the only part
 * that is awaited.
 */
import { useEffect } from 'react';
import { AppState } from 'react-native';
import { whenIdle } from '@platform';
import { fcm, type OrientationType, platform } from '@/core';
import { loadCommentsAction } from '@/legacy/commentsState';
import { hideDateTimePickerModal } from '@/legacy/dateTimePickerModal';
import { changeAlertNotification } from '@/legacy/notifications';
import { changeProccessingProgressAction } from '@/legacy/scoreInfo';
import { changeOrientation } from '@/legacy/settings';
import { appsFlyerEvent } from '@/modules/analytics/appsFlyerEvent';
import { initRTLogging } from '@/modules/analytics/eventBuffer';
import { initRTAttributes } from '@/modules/analytics/userAttributes';
import { authStoreChunk } from '@/modules/auth/authStoreChunk';
import { marketingStoreChunk } from '@/modules/marketing/marketingStoreChunk';
import { appNavigators } from '@/modules/navigation/screenNames';
import { loadScheduledReminder } from '@/modules/pushNotifications/reminderThunks';
import { loadTourAnswerThunk } from '@/modules/quiz/quizThunks';
import { prepareCache } from '@/modules/score/scoreFiles';
import { migrateAutoScrollFlag } from '@/modules/score/scoreStoreChunk';
import { defaultComments } from '@/records/commentList';
import { AnalyticsEvents, reportEvent } from '@/reporting';
import { store } from '@/store';
import { Orientation } from '@/system';
import { getNavigator } from './navigators/chooseStartNavigator';
import { reportAppState } from './reportAppState';
import { deleteOldCacheFiles } from './temporaryFiles';

const { dispatch } = store;

/** Closes dialogs that were open before the app remounted. */
function appStartResets() {
  dispatch(hideDateTimePickerModal());
  dispatch(authStoreChunk.actions.setIsVisible(false));
}

/**
 * Returns the function that ends the subscription, which `start` keeps for the unmount.
 */
const listenToOpenedPushes = () =>
  fcm().onNotificationOpenedApp(({ notification }) => {
    reportEvent(AnalyticsEvents.FCM_PUSH_NOTIFICATION_OPEN, { notification });
    appsFlyerEvent('openedFromPush');
  });

function resetSlices() {
  dispatch(changeProccessingProgressAction(0, null));
  dispatch(loadCommentsAction(defaultComments));
  dispatch(changeAlertNotification(null));
}

function onChangeOrientation(orientation: OrientationType) {
  // A missing or unknown orientation is ignored, so the store keeps the last usable one.
  if (orientation && orientation !== 'UNKNOWN') dispatch(changeOrientation(orientation));
}

function watchOrientation() {
  // The first call supplies the orientation at the start, and the listener supplies later changes.
  Orientation.getOrientation(onChangeOrientation);
  Orientation.addOrientationListener(onChangeOrientation);
  // Only tablets may rotate.
  if (!platform.isTablet) Orientation.lockToPortrait();
  return () => Orientation.removeOrientationListener(onChangeOrientation);
}

/** Runs the tasks of the app's start, in this order, and subscribes to events until the app unmounts. */
export function useAppStart() {
  useEffect(() => {
    const cleanups: (() => void)[] = [];

    // An effect can't be async itself, because React expects it to return the cleanup function and
    // not a promise.
    async function start() {
      appStartResets();
      cleanups.push(listenToOpenedPushes());
      dispatch(marketingStoreChunk.actions.setCustomLaunchInfo({}));
      loadScheduledReminder();
      void migrateAutoScrollFlag();
      void prepareCache();
      whenIdle(() => void deleteOldCacheFiles());
      resetSlices();
      cleanups.push(watchOrientation());
      // If a tour opens instead, it loads the answers later.
      if (getNavigator() === appNavigators.app) void dispatch(loadTourAnswerThunk());
      const subscription = AppState.addEventListener('change', reportAppState);
      cleanups.push(() => subscription.remove());
      // Add subscriptions above this line. Up to here `start` runs synchronously, so `cleanups` is
      // complete before React can unmount the app. A subscription made after an `await` could miss
      // the cleanup.
      await initRTLogging();
      await initRTAttributes();
    }
    void start();

    return () => cleanups.forEach((cleanup) => cleanup());
  }, []);
}
