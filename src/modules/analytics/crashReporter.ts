/*
 * Passes caught errors to `CrashClient` and reports them as analytics events. `sendMessage`
 * ignores unsuitable values, then takes one of two paths: a response is handled asynchronously by
 * `captureResponse`, which reports its own event, while `captureError` returns the details of
 * other errors for `sendMessage` to report. Failures of `openScore` get their own event title on
 * both paths.
 */
import { CrashClient } from '@platform';
import { credentialNames, isResponse, responseCode } from '@/api';
import { deviceConstants, buildTimeConfig } from '@/core';
import { reportEvent } from '@/reporting';

type Fields = Record<string, unknown>;

/**
 * The separator must come directly before the name, so `token` does not match within `push_token`.
 * The value ends before the next separator, which lets adjacent credentials match too.
 */
const credentialPattern = new RegExp(`([?&;#])(?:${credentialNames.join('|')})=[^&;]*`, 'g');

/**
 * Keeps ? and #, which start a part of the URL, but removes & and ; with their parameter:
 * '?id=5&token=T' becomes '?id=5'.
 */
export const stripCredentials = (url: string) =>
  url.replaceAll(credentialPattern, (_, separator: string) => (/[?#]/.test(separator) ? separator : ''));

const noStatus = '888';

async function captureResponse(isScoreError: boolean, methodName: string, response: Response, extra?: Fields) {
  // A status of 0, as in a network error response, also becomes '888'.
  const status = String(response.status || noStatus);
  const url = response.url ? stripCredentials(response.url) : 'unknown';
  CrashClient.captureMessage(status, { methodName, _url: `_${url}`, _status: `_${status}`, ...extra });

  const errorDetails = { [status]: { data: JSON.stringify({ code: await responseCode(response), url }) } };
  if (isScoreError) reportEvent('errorOpenScore', { error: { ApiResponseError: errorDetails } });
  else reportEvent('errorApiResponse', { error: errorDetails });
}

/** Sends an error to the crash reporter, and returns its details for the analytics event. */
function captureError(methodName: string, error: string | Fields | Error, extra?: Fields) {
  if (typeof error === 'string') {
    CrashClient.captureMessage(error, { methodName, extra });
    return { message: 'unknown error', extra: error, status: noStatus };
  }
  // The defaults replace only undefined, so a null message or status stays null.
  const { message = 'unknown error', status = noStatus, code, cause } = error as Fields;
  if (error instanceof Error) {
    CrashClient.captureException(error, {
      methodName,
      ...(cause !== undefined && { cause }),
      ...(extra && { extra }),
      code,
    });
    return { message, extra: cause ?? extra, status, code };
  }
  CrashClient.captureMessage(methodName, error);
  return { message, extra: error, status };
}

/** Reports a caught error to the crash reporter and as an analytics event. */
function sendMessage(methodName: string, error: unknown, extra?: unknown) {
  if (!error || !['string', 'object'].includes(typeof error)) return;
  const isScoreError = methodName === 'openScore';
  const extraFields = extra as Fields | undefined;
  if (isResponse(error)) {
    // Not awaited, so `sendMessage` returns before the event is reported. The catch prevents an
    // unhandled rejection if reading the code fails.
    captureResponse(isScoreError, methodName, error, extraFields).catch(() => {});
    return;
  }
  const errorDetails = captureError(methodName, error as string | Fields | Error, extraFields);
  reportEvent(isScoreError ? 'errorOpenScore' : `Dev: ${methodName} error`, { error: errorDetails });
}

export const crashReporter = {
  initConfig: () =>
    CrashClient.configure({
      dsn: buildTimeConfig.crashReportDsn,
      release: deviceConstants.appRelease,
      dist: deviceConstants.appBuild,
      tracesSampleRate: 1,
    }),

  /** Sets the user of later crash reports, or clears it if there is no id. */
  setUserId: (id?: string | number | null) => CrashClient.setUser(id ? { id: String(id) } : null),

  sendMessage,
};
