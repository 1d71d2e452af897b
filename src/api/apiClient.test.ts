import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest';
import { prepareApp } from '@/modules/app.test.setup';
import { store } from '@/store';
import { control, getRequests, tokenOf } from '../../service/testClient';
import { type RequestRecord, setDebugLog } from './apiLogger';
import { apiStoreChunk } from './apiStoreChunk';
import { isResponse } from './responses';
import { getApi, setupApi } from './setupApi';

prepareApp();

const minute = 60_000;
const url = '/score/info';
const ok = JSON.stringify({ ok: true });
/** The limit of 15 s: its last tenth is for what has come while the device slept. */
const silence = [13_500, 1500];

let session: { token: string | null; refresh: string | null; expiresAt: number | null };
const requestRefresh = vi.fn<(refreshToken: string | null) => Promise<void>>();

setupApi({
  token: {
    get: (path) => (/\/auth\/refresh|\/common\/hello/.test(path ?? '') ? null : session.token),
    getExpiresAt: () => session.expiresAt,
    getRefresh: () => session.refresh,
    set: () => {},
    setRefresh: () => {},
    requestRefresh,
  },
  headerParams: [{ title: 'x-kv-client-screen', get: () => 'BrowseMain' }],
});

beforeEach(async () => {
  vi.useFakeTimers({ toFake: ['Date', 'setTimeout', 'clearTimeout'] });
  vi.spyOn(global, 'setTimeout');
  await control('reset', {});
  store.dispatch(apiStoreChunk.actions.setServerTimestamp(Date.now()));
  session = { token: await tokenOf(1), refresh: 'refresh', expiresAt: Date.now() + 60 * minute };
  requestRefresh.mockReset().mockImplementation(async () => {
    session.token = await tokenOf(1);
    session.expiresAt = Date.now() + 60 * minute;
  });
});
afterEach(() => {
  vi.restoreAllMocks();
  vi.useRealTimers();
});

/** What a call comes to: the reply, the status of a refusal, or the error's words. */
const outcomeOf = (call: Promise<unknown>) =>
  call.catch((error: Error | Response) =>
    isResponse(error) ? error.status : [error.message, error.cause].filter(Boolean).join(' '),
  );

/** Lets each of these times pass once somebody has begun to wait for it. */
async function pass(...times: number[]) {
  for (const [index, time] of times.entries()) {
    const count = times.slice(0, index + 1).filter((other) => other === time).length;
    const isAwaited = () => vi.mocked(setTimeout).mock.calls.filter(([, delay]) => delay === time).length >= count;
    while (!isAwaited()) await new Promise(setImmediate);
    await vi.advanceTimersByTimeAsync(time);
  }
}

const fault = (rule: object) => control('next', { path: `/v2${url}`, ...rule });
const getCalls = async () => (await getRequests()).map((request) => `${request.method} ${request.path.slice(3)}`);

describe.each(['get', 'post', 'put', 'delete', 'options'] as const)('%s', (method) => {
  const once = `${method.toUpperCase()} ${url}`;
  const notJson = `ApiErrorParseJSON Failed to parse JSON for url: ${url}`;
  const resynced = [once, 'GET /common/hello', once];
  // What changes something is repeated when no answer comes: the service does it once.
  const isChange = !['get', 'options'].includes(method);
  const unanswered = isChange ? [once, once, once] : [once];
  test.each([
    {
      name: 'no network',
      rules: [{ drop: 'before', times: 3 }],
      times: isChange ? [2000, 2000] : [],
      outcome: `Network request failed {"url":"${url}"}`,
      calls: unanswered,
    },
    {
      name: 'an answer after 3 s',
      rules: [{ delay_ms: 3000, body: ok }],
      times: [3000],
      outcome: { ok: true },
      calls: [once],
    },
    {
      name: 'no answer in time',
      rules: [{ delay_ms: 60_000, times: 3 }],
      times: isChange ? [...silence, 2000, ...silence, 2000, ...silence] : silence,
      outcome: 'Aborted',
      calls: unanswered,
    },
    { name: '401', rules: [{ status: 401 }, { body: ok }], outcome: { ok: true }, calls: [once, once] },
    { name: '401 twice', rules: [{ status: 401, times: 2 }], outcome: 401, calls: [once, once] },
    { name: '403', rules: [{ status: 403 }], outcome: 403, calls: [once] },
    { name: '429', rules: [{ status: 429 }, { body: ok }], times: [5000], outcome: { ok: true }, calls: [once, once] },
    { name: '429 twice', rules: [{ status: 429, times: 2 }], times: [5000], outcome: 429, calls: [once, once] },
    { name: '498', rules: [{ status: 498 }, { body: ok }], outcome: { ok: true }, calls: resynced },
    { name: '498 twice', rules: [{ status: 498, times: 2 }], outcome: 498, calls: resynced },
    { name: '500', rules: [{ status: 500 }], outcome: 500, calls: [once] },
    { name: 'a page instead of JSON', rules: [{ body: '<html>' }], outcome: notJson, calls: [once] },
    { name: 'an empty answer', rules: [{ body: '' }], outcome: notJson, calls: [once] },
  ])('$name', async ({ rules, times = [], outcome, calls }) => {
    for (const rule of rules) await fault(rule);
    const call = outcomeOf(getApi()[method]({ url }));
    await pass(...times);
    expect(await call).toEqual(outcome);
    expect(await getCalls()).toEqual(calls);
  });
});

describe('the session', () => {
  const ended = () => Object.assign(session, { expiresAt: Date.now() - 1 });

  test('an ended one is renewed before the request', async () => {
    ended();
    expect(await getApi().get({ url, params: { id: 1001 } })).toMatchObject({ id: 1001 });
    expect(requestRefresh.mock.calls).toEqual([['refresh', false]]);
    expect(await getCalls()).toEqual([`GET ${url}`]);
  });

  test.each([
    ['another tab has renewed it', [{ status: 498 }]],
    ['the device’s clock is behind', [{ status: 498 }, { status: 401 }]],
    ['it was ended elsewhere', [{ status: 401 }, { status: 498 }]],
  ])('after an hour without a request a call succeeds, also when %s', async (name, refusals) => {
    if (name.includes('another tab')) ended();
    for (const refusal of refusals) await fault(refusal);
    expect(await getApi().get({ url, params: { id: 1001 } })).toMatchObject({ id: 1001 });
    expect(requestRefresh).toHaveBeenCalledOnce();
  });

  test('an ended one that nothing can renew: no request, no answer', async () => {
    ended();
    session.refresh = null;
    expect(await getApi().get({ url })).toBeUndefined();
    expect(await getCalls()).toEqual([]);
  });

  test.each([
    ['without a refresh token', url, { refresh: null }, 'Not authorized.'],
    ['of the renewal itself', '/auth/refresh', {}, 401],
  ])('a refusal %s is final', async (_, path, change, outcome) => {
    Object.assign(session, change);
    await fault({ path: `/v2${path}`, status: 401 });
    expect(await outcomeOf(getApi().post({ url: path }))).toBe(outcome);
    expect(requestRefresh).not.toHaveBeenCalled();
    expect(await getCalls()).toEqual([`POST ${path}`]);
  });

  test('a failed renewal is the failure of the request', async () => {
    await fault({ status: 401 });
    requestRefresh.mockRejectedValueOnce(new Error('No way'));
    expect(await outcomeOf(getApi().get({ url }))).toBe('No way');
  });

  test("a request that is refused after others' renewal only repeats", async () => {
    await fault({ status: 401, delay_ms: 3000 });
    const call = getApi().get({ url, params: { id: 1001 } });
    const isSent = async () => (await getCalls()).length === 1;
    while (!(await isSent())) await new Promise(setImmediate);
    session.token = await tokenOf(1);
    await pass(3000);
    expect(await call).toMatchObject({ id: 1001 });
    expect(requestRefresh).not.toHaveBeenCalled();
  });
});

describe('clocks', () => {
  const hour = 60 * minute;

  test.each([2, -2])('%i hours between them cost one question for the time', async (hours) => {
    await control('settings', { clock_shift_s: hours * 3600 });
    for (const id of [1001, 1002, 1003]) expect(await getApi().get({ url, params: { id } })).toMatchObject({ id });
    expect((await getCalls()).filter((call) => call.includes('hello'))).toHaveLength(1);
  });

  test('a device that is ahead does not take every session for an ended one', async () => {
    await control('settings', { clock_shift_s: -2 * 3600 });
    store.dispatch(apiStoreChunk.actions.setServerTimestamp(Date.now() - 2 * hour));
    session.expiresAt = Date.now() - hour;
    expect(await getApi().get({ url, params: { id: 1001 } })).toMatchObject({ id: 1001 });
    expect(requestRefresh).not.toHaveBeenCalled();
  });

  test('a question for the time that is refused itself ends the call', async () => {
    await fault({ status: 498 });
    await fault({ path: '/v2/common/hello', status: 498 });
    expect(await outcomeOf(getApi().get({ url }))).toBe(498);
    expect(await getCalls()).toEqual([`GET ${url}`, 'GET /common/hello']);
  });
});

test('absent fields stay away, 0 and an empty text are sent, and the session goes with its own token', async () => {
  const fields = { none: undefined, nothing: null, page: 0, text: '', genres: [1, 2] };
  await fault({ body: ok });
  await getApi().post({ url, params: { ...fields, token: 'mine' }, payload: fields });
  const sent = { page: '0', text: '', genres: '1,2' };
  const [request] = await getRequests();
  expect(request).toMatchObject({ query: { ...sent, token: '***' }, form: sent, user: null });
  expect(request!.headers).toMatchObject({ 'x-kv-client-screen': 'BrowseMain', accept: 'application/json' });
});

describe('the debug log', () => {
  const records: RequestRecord[] = [];
  setDebugLog({ debugEnabled: () => true, debug: (record) => void records.push(record) });
  beforeEach(() => void (records.length = 0));

  test('shows a request without its secrets', async () => {
    const secret = { password: 'secret1', token: 'secret2', refresh_token: 'secret3', access_token: 'secret4' };
    await fault({ body: JSON.stringify({ ...secret, users: [secret], name: 'Anna' }) });
    await getApi().post({ url, params: { id: 1 }, payload: { ...secret, name: 'Anna' } });
    const [record] = records;
    const { token } = session;
    expect(record).toMatchObject({ method: 'POST', status: 200, params: '{"id":1,"token":"***"}' });
    expect(record!.body).toBe('password=***&token=***&refresh_token=***&access_token=***&name=Anna');
    expect(JSON.parse(record!.response!)).toMatchObject({ name: 'Anna', users: [{ password: '***' }] });
    expect(JSON.parse(record!.headers)).toMatchObject({ 'x-vl-api-key': '***' });
    expect(JSON.stringify(record)).not.toMatch(new RegExp(`secret|${token}`));
  });

  test('leaves out an answer that it could not mask, and the request goes on', async () => {
    await fault({ status: 500, body: '<p>token=secret</p>' });
    expect(await outcomeOf(getApi().get({ url }))).toBe(500);
    expect(records).toMatchObject([{ status: 500, response: undefined }]);
  });
});
