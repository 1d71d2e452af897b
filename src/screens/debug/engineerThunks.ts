import { reloadApp } from '@platform';
import { apiStoreChunk } from '@/api';
import { getRecentlyScores } from '@/legacy/commonScores';
import { translate } from '@/locale';
import { debugStoreChunk } from '@/modules/debug/debugStoreChunk';
import { marketingStoreChunk } from '@/modules/marketing/marketingStoreChunk';
import { NotificationIds } from '@/modules/pushNotifications/pushNotificationService';
import { pushNotificationsThunks } from '@/modules/pushNotifications/pushNotificationsThunks';
import { reviewAppStoreChunk } from '@/modules/reviewApp/reviewAppStoreChunk';
import { persistStorageEngine, type Thunk } from '@/store';
import { showAlertNotification } from '@/ui';

/** The tour of a build before this one, so that every announcement counts as new. */
const firstTourUpdateId = 20240101;

export const engineerThunks = {
  /** Who switches the log off has done with it. */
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

  resetTourUpdateId: () => marketingStoreChunk.actions.setTourUpdateId(firstTourUpdateId),

  /** The first tip is about scores that the user has seen before. */
  loadCoachMarks: (): Thunk => (dispatch, getState) =>
    void dispatch(marketingStoreChunk.actions.setCoachMarkStepsCustom(getRecentlyScores(getState()).length > 0)),

  /** The app starts anew as the same user, who has kept nothing. */
  resetAppState: (): Thunk => () => {
    persistStorageEngine.clearStorage();
    reloadApp();
  },

  /** Comes almost at once and then every minute. */
  turnDemoNotifications: (isOn: boolean) =>
    pushNotificationsThunks.setLocalPushNotifications({
      id: NotificationIds.Demo,
      notificationTime: isOn ? new Date(Date.now() + 15) : null,
      title: translate('daily_reminders.title', { locale: 'en' }),
      message: translate('daily_reminders.message', { locale: 'en' }),
      repeatType: 'minute',
    }),
};
