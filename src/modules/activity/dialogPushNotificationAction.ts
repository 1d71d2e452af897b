/*
 * Checks the subscription and the time of the last dialog, then shows the dialog and reports the
 * showing and the answer. Only accepting starts the permission request.
 */
import { Alert } from 'react-native';
import { getLastTimeNotificationDialogShown, updateLastTimeNotificationDialogShown } from '@/legacy/modal';
import { getNotificationSubscribeStatus } from '@/legacy/notifications';
import { requestAndManagePermission } from '@/modules/pushNotifications/reminderThunks';
import { AnalyticsEvents, reportEvent } from '@/reporting';
import type { Thunk } from '@/store';

const week = 7 * 24 * 60 * 60 * 1000;

/** Offers push notifications to a user who doesn't get them, once a week at most. */
export const dialogPushNotificationAction =
  (message = 'Get push-notifications about new activity in your feed', modalName = 'ACTIVITY'): Thunk =>
  (dispatch, getState) => {
    if (getNotificationSubscribeStatus(getState())) return;
    // After six days this returns. After exactly seven, the difference equals `week`, so the
    // dialog appears again.
    if (Date.now() - getLastTimeNotificationDialogShown(getState()) < week) return;

    const report = (title: string) => reportEvent(title, { modalName });
    function accept() {
      report(AnalyticsEvents.DIALOG_PUSH_SUBMIT);
      void dispatch(requestAndManagePermission());
    }
    report(AnalyticsEvents.DIALOG_PUSH_SHOW);
    // Saved when the dialog appears, not when it is answered, so the pause of a week follows
    // either answer.
    dispatch(updateLastTimeNotificationDialogShown());
    Alert.alert("Don't want to miss out?", message, [
      { text: 'No, thanks', style: 'cancel', onPress: () => report(AnalyticsEvents.DIALOG_PUSH_CANCEL) },
      { text: 'Sure!', onPress: accept },
    ]);
  };
