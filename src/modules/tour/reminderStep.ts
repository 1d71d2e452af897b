import { formatTimeOfDay, wait } from '@/core';
import { updateLastTimeNotificationDialogShown } from '@/legacy/modal';
import { getNotificationSubscribeStatus } from '@/legacy/notifications';
import { appsFlyerEvent } from '@/modules/analytics/appsFlyerEvent';
import { authStoreChunk, getIsAuthorized } from '@/modules/auth/authStoreChunk';
import { changeDailyReminderTimeAction, requestAndManagePermission } from '@/modules/pushNotifications/reminderThunks';
import { quizConstants } from '@/modules/quiz/quizConstants';
import { quizStoreChunk } from '@/modules/quiz/quizStoreChunk';
import { AnalyticsEvents, reportEvent } from '@/reporting';
import type { RootState, Thunk } from '@/store';
import { leaveTour } from './leaveTour';
import { tourInstallScreenStoreChunk } from './tourInstallScreenStoreChunk';
import { onCloseTourThunk } from './tourThunks';

const beginner = 517;
const minutesByLevel: Record<number, number> = { [beginner]: 11, 520: 17, 523: 23, 526: 46, 529: 57 };

/** Returns the recommended minutes of practice per day, or undefined for an unknown level. */
export const getRecommendedMinutes = (state: RootState) =>
  minutesByLevel[quizStoreChunk.props.getQuizAnswers(state)[quizConstants.levelQuestionIndex]?.[0] ?? beginner];

const askSoon = (): Thunk<Promise<void>> => async (dispatch) => {
  await wait(100);
  await dispatch(requestAndManagePermission());
};

export const endTourWithoutReminder = (): Thunk => (dispatch) => {
  dispatch(changeDailyReminderTimeAction(null));
  dispatch(onCloseTourThunk());
};

export const endTourWithReminder =
  (time: Date, timeWasChanged: boolean): Thunk<Promise<void>> =>
  async (dispatch, getState) => {
    const wasAsked = getNotificationSubscribeStatus(getState()) !== null;
    if (!wasAsked) await dispatch(askSoon());
    // The user may have ended the tour in another way while the permission dialog was open.
    if (!tourInstallScreenStoreChunk.props.getIsRunning(getState())) return;

    if (getNotificationSubscribeStatus(getState())) {
      dispatch(changeDailyReminderTimeAction(time));
      dispatch(onCloseTourThunk());
      reportEvent(AnalyticsEvents.DAILY_REMINDERS_TOUR_INSTALL, {
        isAllowed: true,
        time: formatTimeOfDay(time),
        timeWasChanged,
      });
      appsFlyerEvent('pushSubscribe');
    } else {
      dispatch(onCloseTourThunk());
      reportEvent(AnalyticsEvents.DAILY_REMINDERS_TOUR_INSTALL_PUSH_FORBIDDEN);
      appsFlyerEvent('pushUnsubscribe');
      if (wasAsked) await dispatch(askSoon());
    }
  };

/** Called after every answer on the permission screen, so "No Click" is reported even after "Allow Click". */
export const closePermissionScreen = (): Thunk => (dispatch, getState) => {
  reportEvent(AnalyticsEvents.TOUR_NOTIFICATIONS_NO_CLICK);
  dispatch(updateLastTimeNotificationDialogShown());
  leaveTour();
  if (!getIsAuthorized(getState())) dispatch(authStoreChunk.actions.setIsVisible(true));
};
