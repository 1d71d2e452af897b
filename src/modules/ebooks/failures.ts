import { errorMessage, getResponseMessage, isResponse, responseCode } from '@/api';
import { translate } from '@/locale';
import { reportEvent } from '@/reporting';
import { showAlertNotification } from '@/ui';

/** Resolves to whether a change was accepted. If not, shows a toast with the service's error message, if any. */
export const succeedsOrShowsError = (request: Promise<unknown>) =>
  request.then(
    () => true,
    async (failure: unknown) => {
      const reason = await getResponseMessage(failure);
      showAlertNotification({ title: reason || translate('alerts.something_went_wrong'), position: 'top' });
      return false;
    },
  );

export const getFailureMessage = (failure: unknown) => (failure instanceof Error ? failure.message : undefined);

/** Reports a failed request. Removes the query from its URL, because it contains the access token. */
export async function reportFailureEvent(title: string, failure: unknown) {
  if (!isResponse(failure)) return reportEvent(title, { message: getFailureMessage(failure) });
  reportEvent(title, {
    status: failure.status,
    code: await responseCode(failure),
    message: await errorMessage(failure),
    url: failure.url.split('?')[0],
  });
}
