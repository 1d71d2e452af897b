import { errorMessage, isResponse, responseCode } from '@/api';
import { reportEvent } from '@/reporting';
import { showAlertNotification, type Toast } from '@/ui';

/** Passes on the service's own words. A request that never reached it has none. */
export async function showRefusal(failure: unknown, position?: Toast['position']) {
  if (isResponse(failure)) showAlertNotification({ title: await errorMessage(failure), position });
}

/** Whether the service took a change. A refusal is told to the user. */
export const isAccepted = (change: Promise<unknown>, toastPosition?: Toast['position']) =>
  change.then(
    () => true,
    (failure: unknown) => showRefusal(failure, toastPosition).then(() => false),
  );

export const getFailureMessage = (failure: unknown) => (failure instanceof Error ? failure.message : undefined);

/** The query of a URL stays out of the event: it holds the access token. */
export async function reportFailure(title: string, failure: unknown) {
  if (!isResponse(failure)) return reportEvent(title, { message: getFailureMessage(failure) });
  reportEvent(title, {
    status: failure.status,
    code: await responseCode(failure),
    message: await errorMessage(failure),
    url: failure.url.split('?')[0],
  });
}
