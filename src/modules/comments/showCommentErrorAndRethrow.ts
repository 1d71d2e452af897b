import { getResponseMessage, isResponse } from '@/api';
import { translate } from '@/locale';
import { showAlertNotification } from '@/ui';

/** Status codes for exceeded limits. The service's message then tells the user what to do. */
const limitStatusCodes = [422, 429];

/** Shows a toast after a comment couldn't be sent or deleted, and rethrows the error. */
export async function showCommentErrorAndRethrow(failure: unknown): Promise<never> {
  const isLimitExceeded = isResponse(failure) && limitStatusCodes.includes(failure.status);
  const reason = isLimitExceeded ? await getResponseMessage(failure) : undefined;
  showAlertNotification({ title: reason || translate('alerts.something_went_wrong'), position: 'top' });
  throw failure;
}
