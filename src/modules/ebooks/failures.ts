import { errorMessage, isResponse, responseCode } from '@/api';
import { reportEvent } from '@/reporting';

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
