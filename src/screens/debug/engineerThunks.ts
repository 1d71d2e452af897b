import { reloadApp } from '@platform';
import { apiStoreChunk } from '@/api';
import { getRecentlyScores } from '@/legacy/commonScores';
import { translate } from '@/locale';
import { debugStoreChunk } from '@/modules/debug/debugStoreChunk';
import { marketingStoreChunk } from '@/modules/marketing/marketingStoreChunk';
import { NotificationIds } from '@/modules/pushNotifications/pushNotificationService';
import { pushNotificationsThunks } from '@/modules/pushNotifications/pushNotificationsThunks';
import { reviewAppStoreChunk } from '@/modules/reviewApp/reviewAppStoreChunk';
import { getStoreValue, persistStorageEngine, store, type Thunk } from '@/store';
import { showAlertNotification } from '@/ui';

/** Id that is older than any announcement tour, so that the current one counts as new. */
const oldTourUpdateId = 20240101;

export const engineerThunks = {
  /** Turns the debug log on or off. Turning it off also clears it. */
  setDebugEnabled:
    (isEnabled: boolean): Thunk =>
    (dispatch) => {
      dispatch(debugStoreChunk.actions.setIsEnabled(isEnabled));
      if (!isEnabled) dispatch(debugStoreChunk.actions.reset());
    },

  nullifyServerTime: (): Thunk => (dispatch) => {
    dispatch(apiStoreChunk.actions.setServerTimestamp(Date.now()));
    showAlertNotification({ title: 'Server time nullified' });
  },

  nullifyReviewApp: (): Thunk => (dispatch) => {
    dispatch(reviewAppStoreChunk.actions.nullify());
    showAlertNotification({ title: 'Review App nullified' });
  },

  resetTourUpdateId: () => marketingStoreChunk.actions.setTourUpdateId(oldTourUpdateId),

  /** Deletes the current user's stored state, which also ends their session, and reloads the app. */
  resetAppState: (): Thunk => () => {
    persistStorageEngine.clearStorage();
    reloadApp();
  },

  /** Turns a test notification on or off. It appears almost at once, and then every minute. */
  turnDemoNotifications: (isOn: boolean) =>
    pushNotificationsThunks.setLocalPushNotifications({
      id: NotificationIds.Demo,
      notificationTime: isOn ? new Date(Date.now() + 15) : null,
      title: translate('daily_reminders.title', { locale: 'en' }),
      message: translate('daily_reminders.message', { locale: 'en' }),
      repeatType: 'minute',
    }),
};

/** Restarts the tips for new users. The one about recently viewed scores is left out if there are none. */
export function restartCoachMarks() {
  const hasRecentScores = getStoreValue(getRecentlyScores).length > 0;
  store.dispatch(marketingStoreChunk.actions.setCoachMarkStepsCustom(hasRecentScores));
}
