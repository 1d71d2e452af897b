/*
 * Ends the tour with or without a daily reminder, and recommends how long to practise. The
 * permission status in the store decides the path: it is read before the user is asked and again
 * afterwards, and a reminder time is set only if notifications are then allowed. The permission
 * screen has its own exit, which leaves the tour directly and then invites the user to sign in.
 */
import { formatTimeOfDay, wait } from '@/core';
import { updateLastTimeNotificationDialogShown } from '@/legacy/modal';
import { getNotificationSubscribeStatus } from '@/legacy/notifications';
import { appsFlyerEvent } from '@/modules/analytics/appsFlyerEvent';
import { authStoreChunk } from '@/modules/auth/authStoreChunk';
import { inviteToSignIn } from '@/modules/auth/inviteToSignIn';
import { changeDailyReminderTimeAction, requestAndManagePermission } from '@/modules/pushNotifications/reminderThunks';
import { quizConstants } from '@/modules/quiz/quizConstants';
import { quizStoreChunk } from '@/modules/quiz/quizStoreChunk';
import { AnalyticsEvents, reportEvent } from '@/reporting';
import { getStoreValue, type RootState, store } from '@/store';
import { leaveTour } from './leaveTour';
import { onCloseTourThunk } from './tourThunks';

const beginnerAnswerId = 517;
/**
 * Keyed by the id of the first answer to the level question. Answer 523 gives 23 minutes, no
 * answer falls back to 517 and gives 11, and an id that isn't listed gives undefined.
 */
const minutesByLevel: Record<number, number> = { [beginnerAnswerId]: 11, 520: 17, 523: 23, 526: 46, 529: 57 };

/** Returns the recommended minutes of practice per day, or undefined for an unknown level. */
export const getRecommendedMinutes = (state: RootState) =>
  minutesByLevel[quizStoreChunk.props.getQuizAnswers(state)[quizConstants.levelQuestionIndex]?.[0] ?? beginnerAnswerId];

async function requestPermissionSoon() {
  await wait(100);
  await store.dispatch(requestAndManagePermission());
}

export function endTourWithoutReminder() {
  store.dispatch(changeDailyReminderTimeAction(null));
  store.dispatch(onCloseTourThunk());
}

export async function endTourWithReminder(time: Date, timeWasChanged: boolean) {
  // Null means that the user hasn't been asked yet. This must be read before the request below,
  // which can change the status.
  const wasPermissionRequested = getStoreValue(getNotificationSubscribeStatus) !== null;
  if (!wasPermissionRequested) await requestPermissionSoon();
  // The user may have ended the tour in another way while the permission dialog was open.
  if (!getStoreValue(authStoreChunk.props.getIsModalInTour)) return;

  // Read anew, because the user may just have answered the dialog.
  if (getStoreValue(getNotificationSubscribeStatus)) {
    store.dispatch(changeDailyReminderTimeAction(time));
    store.dispatch(onCloseTourThunk());
    reportEvent(AnalyticsEvents.DAILY_REMINDERS_TOUR_INSTALL, {
      isAllowed: true,
      time: formatTimeOfDay(time),
      timeWasChanged,
    });
    appsFlyerEvent('pushSubscribe');
  } else {
    store.dispatch(onCloseTourThunk());
    reportEvent(AnalyticsEvents.DAILY_REMINDERS_TOUR_INSTALL_PUSH_FORBIDDEN);
    appsFlyerEvent('pushUnsubscribe');
    // Someone who had already refused before this step is asked again, but only after the tour is
    // closed. Someone who refused just now isn't asked a second time.
    if (wasPermissionRequested) await requestPermissionSoon();
  }
}

/** Called after every answer on the permission screen, so "No Click" is reported even after "Allow Click". */
export function leaveTourFromPermissionScreen() {
  reportEvent(AnalyticsEvents.TOUR_NOTIFICATIONS_NO_CLICK);
  store.dispatch(updateLastTimeNotificationDialogShown());
  leaveTour();
  inviteToSignIn();
}
