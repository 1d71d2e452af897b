import { readConfig } from './config';
import { openDatabase } from './database/open';
import { serveDevAssets } from './files/appFiles';
import { createApiKey } from './http/access';
import type { SentRequest } from './http/requestLog';
import { createService } from './service';

/** For tests: talks to the service as the app does. */

/** All in memory. */
export const database = openDatabase();
export const service = createService(readConfig({ TEST_CONTROLS: '1' }), serveDevAssets());

export type Fields = Record<string, string | number>;

const encode = (fields: Fields) =>
  new URLSearchParams(Object.entries(fields).map(([name, value]) => [name, String(value)]));

async function read(response: Response) {
  return { status: response.status, headers: response.headers, body: await response.json() };
}

export const apiKeyHeaders = (clientId = 'test-client') => ({
  'X-VL-CLIENT-ID': clientId,
  // Read with each request: the hour may end in the middle of a test.
  get 'X-VL-API-KEY'() {
    return createApiKey(clientId);
  },
});

/** Sends "GET /score/info", with its fields in the query or the form. */
export async function send(
  call: string,
  fields: Fields = {},
  token = '',
  headers: Record<string, string> = apiKeyHeaders(),
) {
  const [method, path] = call.split(' ');
  const hasForm = method === 'POST' || method === 'PUT';
  const query = encode({ ...(token && { token }), ...(!hasForm && fields) });
  return read(
    await service.request(`/v2${path}?${query}`, { method, headers, ...(hasForm && { body: encode(fields) }) }),
  );
}

/** Uses a test control: with a body it posts, else it gets. */
export async function callTestControl(path: string, body?: object) {
  const headers = { 'Content-Type': 'application/json' };
  return read(
    await service.request(`/__test/${path}`, body && { method: 'POST', headers, body: JSON.stringify(body) }),
  );
}

/** Signs a user in. */
export const createUserToken = async (user: number): Promise<string> =>
  (await callTestControl('session', { user })).body.token;

/** What clients have sent there since the last reset: "/v2/score/info", "/files/*". */
export const getRequests = async (path = '*', method = ''): Promise<SentRequest[]> =>
  (await callTestControl(`requests?path=${path}&method=${method}`)).body.requests;

/** The fields of each such request, "GET /score/info", from its query and its form. */
export async function getSentFields(call: string) {
  const [method, path] = call.split(' ');
  return (await getRequests(`/v2${path}`, method)).map(({ query, form }) => ({ ...query, ...form }));
}
