import type { HttpOptions } from '@platform';
import { device, wait } from '@/core';
import { changeAlertNotification } from '@/legacy/notifications';
import { translate } from '@/locale';
import { reportEvent, sendMessage } from '@/reporting';
import { getStoreValue, store, watchPerson } from '@/store';
import { checkConnection } from '@/system';
import { okay, presentAlert } from '@/ui';
import { apiLogger, logRequest, maskForm } from './apiLogger';
import { apiStoreChunk, keepServerTime, type ServerValues } from './apiStoreChunk';
import { buildHeaders } from './buildHeaders';
import {
  apiConstants,
  apiEndpoints,
  defaultRequestTimeout,
  defaultRetryAmount,
  defaultRetryDelay,
  statusCodeNeedToUpdateClient,
  statusCodeOk,
} from './endpoints';
import { fetchWithTimeout } from './fetchWithTimeout';
import { HandledAPIStatusCodes, isResponseOnExpiredToken } from './responses';
import { getTokens, hasExpired } from './tokens';
import type { QueryParams } from './urls';

type Method = 'get' | 'post' | 'put' | 'delete' | 'options';
type Answer = Promise<Response | undefined>;

export interface OlderRequestOptions extends Omit<HttpOptions, 'method' | 'headers' | 'signal' | 'body'> {
  shouldCheckConnection?: boolean;
  presentConnectionAlert?: boolean;
  timeout?: number;
  /** How often a lost request is repeated before the user is asked. */
  retry?: number;
  retryDelay?: number;
  askForRetry?: boolean;
}

/** 0 is a value; false, an empty text and nothing aren't. The service reads genres only with their commas as they are. */
export const encodeBody = (fields: QueryParams) =>
  Object.entries(fields)
    .filter(([name, value]) => name === 'genres' || typeof value === 'number' || value)
    .map(([name, value]) => {
      const text = encodeURIComponent(String(value ?? ''));
      return `${name}=${name === 'genres' ? text.replaceAll('%2C', ',') : text}`;
    })
    .join('&');

export function createRequestUrl(path: string, { token }: { token?: string | null }, query: QueryParams = {}) {
  const fields = encodeBody({ device_id: device.uniqueId, token });
  const own = encodeBody(query);
  return `${apiConstants.apiProdUrl}${path}?${fields}${own && `&${own}`}`;
}

/** Asks in the app's toast; no answer in time is a no. */
const alertAskForRetry = () =>
  new Promise<boolean>((resolve) => {
    const question = 'Timeout error occurred. Tap “Retry” to try again.';
    store.dispatch(changeAlertNotification(question, '', 'Retry', () => resolve(true)));
    setTimeout(() => {
      store.dispatch(changeAlertNotification());
      resolve(false);
    }, 3000);
  });

const isLost = (error: unknown) => /Aborted|Network|Retry/.test((error as Error).message);

/** Repeats a lost request as often as allowed, then as often as the user wants. */
async function fetchPatiently(url: string, request: HttpOptions, options: OlderRequestOptions) {
  const {
    timeout,
    retry = defaultRetryAmount,
    retryDelay = defaultRetryDelay,
    askForRetry = true,
    ...others
  } = options;
  for (let retriesLeft = retry; ; retriesLeft--) {
    try {
      return await fetchWithTimeout(url, { ...others, ...request }, timeout || defaultRequestTimeout);
    } catch (error) {
      if (!isLost(error)) throw error;
      if (retriesLeft > 0) await wait(retryDelay);
      else if (!askForRetry || !(await alertAskForRetry())) throw error;
    }
  }
}

async function fetchWithOptions(url: string, request: HttpOptions, options: OlderRequestOptions = {}) {
  const response = await fetchPatiently(url, request, options);
  if (response.status !== statusCodeNeedToUpdateClient) return response;
  const message = translate('alertNotifications.updateRequired');
  void presentAlert({ rawTitle: 'Error', rawMessage: message, buttons: [okay] });
  throw new Error(message);
}

/** The body as JSON, nothing when it isn't. */
export async function getResponseJSON<Reply>(response?: Response | null): Promise<Reply | undefined> {
  try {
    return response ? (JSON.parse(await response.text()) as Reply) : undefined;
  } catch {
    return undefined;
  }
}

/** After a refused key: sets the clock by the service's, then repeats. */
async function updateServerTime(headers: Headers, repeat: () => Answer): Answer {
  try {
    reportEvent('Dev: updateServerTime attempt');
    const response = await fetchWithOptions(apiConstants.apiProdUrl + apiEndpoints.commonHello, {
      method: 'GET',
      headers,
    });
    if (response.status !== statusCodeOk) throw new Error(`Status code = ${response.status}`);
    keepServerTime((await getResponseJSON<ServerValues>(response)) ?? {});
    reportEvent('Dev: updateServerTime success', { diff: getStoreValue(apiStoreChunk.props.getTimestampOffset) });
    return await repeat();
  } catch (error) {
    sendMessage('updateServerTime', error);
    return undefined;
  }
}

/** One request to a whole URL. */
export async function fetchWithBody(
  url: string,
  method: Method,
  body?: QueryParams,
  options?: OlderRequestOptions,
  isRepeat = false,
): Answer {
  let response: Response | undefined;
  try {
    const request = { method: method.toUpperCase(), headers: await buildHeaders(), body: body && encodeBody(body) };
    response = await fetchWithOptions(url, request, options);

    const [address = '', query] = url.split(/(?=\?)/, 2);
    await logRequest(apiLogger, response, { ...request, url: address, params: maskForm(query ?? '') });

    if (response.status === HandledAPIStatusCodes.updateServerTime && !isRepeat) {
      return await updateServerTime(request.headers, () => fetchWithBody(url, method, body, options, true));
    }
  } catch {
    // What has arrived counts.
  }
  return response;
}

export const fetchWithoutBody = (url: string, method: Method, timeout?: number) =>
  fetchWithBody(url, method, undefined, { timeout });

/** Fails when the session can't be renewed now; ends when it has been renewed, or ended for good. */
export const refreshToken = () => getTokens().requestRefresh(getTokens().getRefresh());

/**
 * The second way to the service, used by older features. It never throws for a status: a request answers
 * the response whatever it says, or nothing when none came. It repeats lost requests by itself, then asks the user.
 */
export async function baseResponse(
  path: string,
  body?: QueryParams,
  method: Method = 'get',
  query?: QueryParams,
  { shouldCheckConnection, presentConnectionAlert, ...options }: OlderRequestOptions = {},
): Answer {
  const isSameUser = watchPerson();
  async function send() {
    if (shouldCheckConnection) checkConnection(presentConnectionAlert);
    if (hasExpired(getTokens().getExpiresAt())) await refreshToken();
    const token = getTokens().get();
    return { token, response: await fetchWithBody(createRequestUrl(path, { token }, query), method, body, options) };
  }

  const { token, response } = await send();
  // Whoever asked has signed out: nobody else may get the answer.
  if (token && !isSameUser()) return undefined;
  if (!isResponseOnExpiredToken(response)) return response;
  try {
    if (getTokens().get() === token) await refreshToken();
  } catch {
    return undefined;
  }
  return (await send()).response;
}

export const baseResponseWithoutBody = (
  path: string,
  query?: QueryParams,
  method: Method = 'get',
  options: OlderRequestOptions = {},
) => baseResponse(path, undefined, method, query, options);

/** For what the service tells to anybody. */
export const baseResponseWithoutToken = (path: string, body?: QueryParams, method: Method = 'get') =>
  fetchWithBody(apiConstants.apiProdUrl + path, method, body);
