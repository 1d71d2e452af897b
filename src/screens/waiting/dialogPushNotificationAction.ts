/*
 * Asks in the app's own alert whether the user wants notifications, and starts the permission
 * request only after a yes. Two checks of the state come first and end the thunk silently.
 * Showing, accepting and declining are each reported with the same modalName, so the events can be
 * told apart by occasion.
 */
import { getLastTimeNotificationDialogShown, updateLastTimeNotificationDialogShown } from '@/legacy/modal';
import { getNotificationSubscribeStatus } from '@/legacy/notifications';
import { requestAndManagePermission } from '@/modules/pushNotifications/reminderThunks';
import { AnalyticsEvents, reportEvent } from '@/reporting';
import type { Thunk } from '@/store';
import { presentAlert } from '@/ui';

const week = 7 * 24 * 60 * 60 * 1000;

/** Offers push notifications if they are off, at most once a week. Not used. */
export const dialogPushNotificationAction =
  (message = 'Get push-notifications about new activity in your feed', modalName = 'ACTIVITY'): Thunk<Promise<void>> =>
  async (dispatch, getState) => {
    if (getNotificationSubscribeStatus(getState())) return;
    // The comparison is strict, so the dialog may appear again after exactly seven days.
    if (Date.now() - getLastTimeNotificationDialogShown(getState()) < week) return;

    const reportDialogEvent = (title: string) => reportEvent(title, { modalName });
    reportDialogEvent(AnalyticsEvents.DIALOG_PUSH_SHOW);
    // Dispatched before waiting for the answer, so the showing is recorded whatever the user
    // chooses.
    dispatch(updateLastTimeNotificationDialogShown());
    const buttonId = await presentAlert({
      rawTitle: "Don't want to miss out?",
      rawMessage: message,
      buttons: [
        { id: 'cancel', style: 'cancel', rawText: 'No, thanks' },
        { id: 'accept', rawText: 'Sure!' },
      ],
    });
    // Whatever isn't an explicit yes counts as declining.
    if (buttonId !== 'accept') return reportDialogEvent(AnalyticsEvents.DIALOG_PUSH_CANCEL);
    reportDialogEvent(AnalyticsEvents.DIALOG_PUSH_SUBMIT);
    await dispatch(requestAndManagePermission());
  };
