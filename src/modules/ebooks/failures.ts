import { errorMessage, isResponse, readErrorBody, responseCode } from '@/api';
import { translate } from '@/locale';
import { reportEvent } from '@/reporting';
import { showAlertNotification, type Toast } from '@/ui';

/** Whether the service took a change. Else the user is told, in the service's own words if it has any. */
export const succeedsOrShowsError = (change: Promise<unknown>, position?: Toast['position']) =>
  change.then(
    () => true,
    async (failure: unknown) => {
      const reason = isResponse(failure) ? (await readErrorBody(failure))?.error?.message : undefined;
      showAlertNotification({ title: reason || translate('alerts.something_went_wrong'), position });
      return false;
    },
  );

export const getFailureMessage = (failure: unknown) => (failure instanceof Error ? failure.message : undefined);

/** The query of a URL stays out of the event: it holds the access token. */
export async function reportFailureEvent(title: string, failure: unknown) {
  if (!isResponse(failure)) return reportEvent(title, { message: getFailureMessage(failure) });
  reportEvent(title, {
    status: failure.status,
    code: await responseCode(failure),
    message: await errorMessage(failure),
    url: failure.url.split('?')[0],
  });
}
