import { vi } from 'vitest';
import { readConfig } from './config';
import { openDatabase } from './database/open';
import { serveDevAssets } from './files/appFiles';
import { computeApiKey } from './http/access';
import type { LoggedRequest } from './http/requestLog';
import { createService } from './service';

/**
 * Starts the service for a test, and provides helpers that send requests to it. Tests that need no service don't import
 * this file, because loading the service takes longer than most tests.
 */

/** The database of the tests, which is in memory. */
export const database = openDatabase();
export const service = createService(readConfig({ TEST_CONTROLS: '1' }), serveDevAssets());

const { now } = Date;
const startedAt = now();

/** Renews the hourly API key if the hour changes during the tests. A rejected key would cause another request. */
function refreshApiKey({ headers }: Request) {
  const clientId = headers.get('X-VL-CLIENT-ID') ?? '';
  if (headers.get('X-VL-API-KEY') === computeApiKey(clientId, startedAt))
    headers.set('X-VL-API-KEY', computeApiKey(clientId, now()));
}

/** Sends the app's requests to this service. If it closes the connection, they fail as in a browser. */
vi.stubGlobal('fetch', async (input: string | URL | Request, options?: RequestInit): Promise<Response> => {
  const request =
    input instanceof Request ? new Request(input, options) : new Request(new URL(input, 'http://localhost'), options);
  refreshApiKey(request);
  const { signal } = request;
  signal.throwIfAborted();
  const abortPromise = new Promise<never>((_, reject) =>
    signal.addEventListener('abort', () => reject(signal.reason as Error)),
  );
  const response = await Promise.race([service.request(request), abortPromise]);
  if (response.type === 'error') throw new TypeError('Failed to fetch');
  return response;
});

export type Fields = Record<string, string | number>;

const encodeFields = (fields: Fields) =>
  new URLSearchParams(Object.entries(fields).map(([name, value]) => [name, String(value)]));

async function readResponse(response: Response) {
  return { status: response.status, headers: response.headers, body: await response.json() };
}

export const createApiKeyHeaders = (clientId = 'test-client') => ({
  'X-VL-CLIENT-ID': clientId,
  // A getter, since the key changes every hour, even in the middle of a test.
  get 'X-VL-API-KEY'() {
    return computeApiKey(clientId);
  },
});

/** Sends a request such as "GET /score/info". POST and PUT send the fields as a form, other methods in the query. */
export async function send(
  endpoint: string,
  fields: Fields = {},
  token = '',
  headers: Record<string, string> = createApiKeyHeaders(),
) {
  const [method, path] = endpoint.split(' ');
  const hasForm = method === 'POST' || method === 'PUT';
  const query = encodeFields({ ...(token && { token }), ...(!hasForm && fields) });
  return readResponse(
    await service.request(`/v2${path}?${query}`, { method, headers, ...(hasForm && { body: encodeFields(fields) }) }),
  );
}

/** Calls a test control, by POST if there is a body and by GET otherwise. */
export async function callTestControl(path: string, body?: object) {
  const headers = { 'Content-Type': 'application/json' };
  return readResponse(
    await service.request(`/__test/${path}`, body && { method: 'POST', headers, body: JSON.stringify(body) }),
  );
}

export const createAccessToken = async (userId: number): Promise<string> =>
  (await callTestControl('session', { user: userId })).body.token;

/** Resolves to the logged requests for a path such as "/v2/score/info" or "/files/*". */
export const getLoggedRequests = async (path = '*', method = ''): Promise<LoggedRequest[]> =>
  (await callTestControl(`requests?path=${path}&method=${method}`)).body.requests;

/** Resolves to the query and form fields of each logged request to an endpoint, such as "GET /score/info". */
export async function getLoggedRequestFields(endpoint: string) {
  const [method, path] = endpoint.split(' ');
  return (await getLoggedRequests(`/v2${path}`, method)).map(({ query, form }) => ({ ...query, ...form }));
}
