import { type ApiLogger, logRequest, toMaskedJson } from './apiLogger';
import { type Caller, serveCaller, serveLeaver } from './caller';
import { getChangeKey, isChange } from './changeKey';
import { fetchWithTimeout } from './fetchWithTimeout';
import type { getKivoAppHeaders, HeaderParam } from './headers';
import { repeatLost } from './repeatLost';
import { checkReply, type Needs } from './replies';
import {
  checkRequestStatus,
  createhandleAPIError,
  HandledAPIStatusCodes,
  isGone,
  isNetworkError,
  isResponse,
} from './responses';
import { hasExpired, type TokenAccessors } from './tokens';
import { getUrl, type QueryParams, toQueryString } from './urls';

export interface ApiConfiguration {
  endPoint: string;
  /** Whose hour the request key is for. */
  timestamp: { get: () => number };
  token: TokenAccessors;
  headerParams: HeaderParam[];
  logger: ApiLogger;
  getAppHeaders: typeof getKivoAppHeaders;
}

interface ApiRequest {
  /** A path behind the base URL. */
  url: string;
  params?: QueryParams;
  headerParams?: HeaderParam[];
  /**
   * What the app asks for itself, such as the time, goes on and ends, whoever signs in or out, or has to. What a user
   * leaves behind goes on for them.
   */
  owner?: 'device' | 'leaver';
}

interface GetRequest extends ApiRequest {
  config?: {
    /** False answers the response itself, for its headers. */
    returnJSON?: boolean;
    /** Asks for the service's time after a refused key: a refusal of its own would lead in circles. */
    isResync?: boolean;
  };
}

interface PostRequest extends ApiRequest {
  payload?: QueryParams;
  /** Of what this makes, a draft's id for instance: however often it is sent, there will be one. */
  key?: string;
}

/** Whoever expects a reply of some type says what it must hold. */
type Needing<Reply> = unknown extends Reply
  ? { needs?: [] }
  : Reply extends Response
    ? { needs?: undefined }
    : { needs: Needs<Reply> };

/** Sends the request once more. Another refusal of it is still mended, the same one isn't. */
type Attempt = () => Promise<unknown>;

interface Refused {
  response: Response;
  url: string;
  sentToken: string | null;
  isPatient: boolean;
}

/** How a call goes on; the answer is the call's. */
export interface ErrorCallbacks {
  onTokenExpired: (attempt: Attempt, isPatient: boolean) => Promise<unknown>;
  onNotAuthorized: (attempt: Attempt, refused: Refused) => Promise<unknown>;
  onUpdateServerTimestamp: (attempt: Attempt) => Promise<unknown>;
  onRepeatRequest: (attempt: Attempt) => Promise<unknown>;
}

const toBody = (payload?: QueryParams) => payload && toQueryString(payload, false);

const repeatAtOnce = (attempt: Attempt) => attempt();

/**
 * A client whose calls answer the parsed reply, or nothing when the session is over and can't be renewed.
 * They throw the response of a refusal, or an error when there was no response or it lacks what the call `needs`.
 */
export function createApi({ endPoint, timestamp, token, headerParams, logger, getAppHeaders }: ApiConfiguration) {
  let callbacks: ErrorCallbacks = {
    onTokenExpired: repeatAtOnce,
    onNotAuthorized: repeatAtOnce,
    onUpdateServerTimestamp: repeatAtOnce,
    onRepeatRequest: repeatAtOnce,
  };

  async function send(method: string, request: GetRequest, sentToken: string | null, payload?: QueryParams) {
    const headers = await getAppHeaders(timestamp, [...headerParams, ...(request.headerParams ?? [])]);
    const body = toBody(payload);
    const params = { ...request.params, ...(sentToken && { token: sentToken }) };
    const url = endPoint + request.url;
    const res = await fetchWithTimeout(getUrl({ url, params }), { method, headers, body });
    await logRequest(logger, res, { method, url, headers, params: toMaskedJson(params), body });
    if (await isGone(method, res)) return {};
    return checkRequestStatus({ res, url: request.url, returnJSON: request.config?.returnJSON });
  }

  async function call(
    { getToken }: Pick<Caller, 'getToken'>,
    method: string,
    request: GetRequest,
    payload?: QueryParams,
  ): Promise<unknown> {
    const { url, config, owner } = request;
    let sentToken: string | null = null;
    async function sendOnce() {
      sentToken = getToken();
      return send(method, request, sentToken, payload);
    }
    // What reads, or is the app's own, is asked for again by whoever needs it: a start without a network doesn't wait.
    const isPatient = isChange(method) && owner !== 'device';
    const mended = new Set<number>();
    // After a pause of an hour both the token and the request key may be refused, one after the other.
    async function attempt(): Promise<unknown> {
      try {
        return await (isPatient ? repeatLost(sendOnce) : sendOnce());
      } catch (error) {
        if (isNetworkError(error)) throw new Error('Network request failed', { cause: JSON.stringify({ url }) });
        if (!isResponse(error) || mended.has(error.status)) throw error;
        mended.add(error.status);
        switch (error.status) {
          case HandledAPIStatusCodes.notAthorized:
            if (owner === 'device' && sentToken) return send(method, request, null, payload);
            return callbacks.onNotAuthorized(attempt, { response: error, url, sentToken, isPatient });
          case HandledAPIStatusCodes.updateServerTime:
            if (config?.isResync) throw error;
            return callbacks.onUpdateServerTimestamp(attempt);
          case HandledAPIStatusCodes.repeatRequest:
            return callbacks.onRepeatRequest(attempt);
          default:
            throw error;
        }
      }
    }
    const isOver = getToken() && hasExpired(token.getExpiresAt());
    return isOver ? callbacks.onTokenExpired(attempt, isPatient) : attempt();
  }

  async function ask<Reply>(
    method: string,
    request: GetRequest & Needing<Reply>,
    payload?: QueryParams,
    made?: string,
  ) {
    const { url, needs, owner } = request;
    const getToken = () => token.get(url);
    // Nobody has to sign in again before the app gets on with its own work: it goes on as a guest's.
    const getGoodToken = () => (hasExpired(token.getExpiresAt()) ? null : getToken());
    const serve = owner === 'leaver' ? serveLeaver : serveCaller;
    const key = getChangeKey(method, made);
    const headerParams = [...(request.headerParams ?? []), { title: 'Idempotency-Key', get: () => key }];
    const make = (caller: Pick<Caller, 'getToken'>) => call(caller, method, { ...request, headerParams }, payload);
    const body = await (owner === 'device' ? make({ getToken: getGoodToken }) : serve(getToken, make));
    return needs ? checkReply(body, needs as Needs<Reply>) : (body as Reply);
  }

  return {
    get: <Reply>(request: GetRequest & Needing<Reply>) => ask<Reply>('GET', request),
    post: <Reply>(request: PostRequest & Needing<Reply>) =>
      ask<Reply>('POST', request, request.payload ?? {}, request.key),
    put: <Reply>(request: PostRequest & Needing<Reply>) =>
      ask<Reply>('PUT', request, request.payload ?? {}, request.key),
    delete: <Reply>(request: ApiRequest & Needing<Reply>) => ask<Reply>('DELETE', request),
    options: <Reply>(request: ApiRequest & Needing<Reply>) => ask<Reply>('OPTIONS', request),

    setCommonErrorCallbacks: (given: ErrorCallbacks) => void (callbacks = given),
    handleError: createhandleAPIError(logger),
  };
}

export type ApiClient = ReturnType<typeof createApi>;
