import { errorMessage, isResponse } from '@/api';
import { translate } from '@/locale';
import { showAlertNotification } from '@/ui';

/** Too much, or too fast: the service's own words say what it would take. */
const limits = [422, 429];

/** Says that a comment wasn't taken, or not taken back, and passes the failure on. */
export async function showCommentErrorAndRethrow(failure: unknown): Promise<never> {
  const isLimit = isResponse(failure) && limits.includes(failure.status);
  const title = isLimit ? await errorMessage(failure) : translate('alerts.something_went_wrong');
  showAlertNotification({ title, position: 'top' });
  throw failure;
}
