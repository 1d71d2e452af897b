/*
 * Turns a failed load of a score into a message for the user, and then leaves the score's screen
 * if it's still shown. `showFetchScoreInfoErrorsPopup` reports the error and handles the first
 * case that matches, so the order of its checks matters. After a toast the screen closes at once,
 * but after an alert it closes when the alert has been answered. Callers that omit the score id
 * get the same messages, and the screen stays open.
 */
import { NotStoredError } from '@platform';
import { ApiErrorCodes, responseCode } from '@/api';
import { platform } from '@/core';
import { strings, type TranslationKey } from '@/locale';
import { NavigationService } from '@/modules/navigation/NavigationService';
import { Screen } from '@/modules/navigation/screenNames';
import { sendMessage } from '@/reporting';
import { alertIfNotStored } from '@/system';
import { type AlertButton, type AlertRequest, okay, presentAlert, showAlertNotification } from '@/ui';

export const localStrings = (key: TranslationKey, locale?: string) => strings(key, locale);

/** Closes the score screen if it still shows this score. The user may have opened something else by now. */
export function closeScoreScreen(scoreId?: number) {
  const { routeName, routeParams } = NavigationService.getEventSource();
  const shownScoreId = (routeParams as { score?: { id?: number } } | null)?.score?.id;
  // Without the check for undefined, a call without an id would match a score screen whose
  // parameters have no id either, and would close it.
  if (scoreId !== undefined && routeName === Screen.score && shownScoreId === scoreId) NavigationService.goBack();
}

/** Shows an alert with a single button, and calls `onClose` when it's pressed. */
async function showFailure(alert: AlertRequest, button: AlertButton, onClose: () => void) {
  await presentAlert({ ...alert, buttons: [button] });
  onClose();
}

const toastKeyByCode: Record<string, TranslationKey> = {
  [ApiErrorCodes.globalTooManyRequests]: 'alertNotifications.tooManyRequests',
  [ApiErrorCodes.globalNotFound]: 'new_search.not_found',
};
const blockedTitle = 'The copyright holder for this score has not made it available in your country';

/**
 * The fields are optional because anything can be thrown. `code` is the error's own code, which
 * may differ from the one that `responseCode` finds.
 */
interface Failure {
  message?: string;
  status?: number;
  code?: string | number;
}

/** Shows why a score's record or file couldn't be loaded, and then closes the screen of `scoreId`. */
export async function showFetchScoreInfoErrorsPopup(error: unknown, scoreId?: number) {
  sendMessage('openScore', error);
  // The fallback to an empty object lets null and undefined be destructured. They end up in the
  // case without a message.
  const { message, status, code: errorCode } = (error ?? {}) as Failure;
  const apiErrorCode = await responseCode(error);
  // The route is compared when this runs, so a screen that was opened while an alert was waiting
  // stays open.
  const closeScreen = () => closeScoreScreen(scoreId);

  if (error instanceof NotStoredError) {
    await alertIfNotStored(error);
    return closeScreen();
  }
  // If there is no code, the lookup uses the key "undefined", finds nothing and goes on to the
  // next cases.
  const toastKey = toastKeyByCode[String(apiErrorCode)];
  if (toastKey) {
    showAlertNotification({ text: localStrings(toastKey) });
    return closeScreen();
  }
  if (apiErrorCode === ApiErrorCodes.scoreCountryBlocked) {
    // The alert isn't awaited, so callers continue while it's still open.
    return void showFailure({ rawTitle: blockedTitle }, okay, closeScreen);
  }
  if (apiErrorCode === 'device.attestation_failed' && platform.isAndroid) {
    return void showFailure({ title: 'alerts.device_not_verified' }, okay, closeScreen);
  }
  // Errors made with `new Error` have a message, if only an empty one, so this handles other
  // thrown values, such as plain objects. For `{ status: 503 }` without an API code, the text is
  // the description and "status: 503", because `filter` drops the missing code line.
  if (message === undefined) {
    const lines = [
      localStrings('alerts.try_again.description'),
      `status: ${status ?? '888'}`,
      apiErrorCode && `code: ${apiErrorCode}`,
    ];
    const rawMessage = lines.filter(Boolean).join('\n');
    return void showFailure(
      { title: 'alerts.try_again.title', rawMessage },
      { id: 'goBack', text: 'sets.go_back' },
      closeScreen,
    );
  }
  // The user has canceled a share dialog. No alert is shown, and the score stays open.
  if (message === 'User did not share') return;

  const reason = message === 'downloadFile2' ? 'Failed download file. Please try again.' : message;
  // Only undefined omits the second line, so a code of 0 is still shown.
  const rawMessage = errorCode === undefined ? reason : `${reason}\ncode: ${errorCode}`;
  void showFailure({ rawTitle: 'Error', rawMessage }, { id: 'close', text: 'actions.close' }, closeScreen);
}
