import { beforeEach, expect, test, vi } from 'vitest';
import { http, Share } from '@platform';
import { getApi, setDebugLogger } from '@/api';
import { directiryPaths, fileSystem } from '@/core';
import { prepareApp } from '@/modules/app.test.setup';
import { authStoreChunk } from '@/modules/auth/authStoreChunk';
import { getStoreValue, resetStoreState, store } from '@/store';
import { callTestControl, createAccessToken } from '../../../service/testClient';
import { addEventToDebugStore, requestLogger } from './debugLog';
import { debugStoreChunk } from './debugStoreChunk';
import { debugThunks } from './debugThunks';

prepareApp();
setDebugLogger(requestLogger);
const { dispatch } = store;
const { actions, props } = debugStoreChunk;
const openShareDialog = vi.spyOn(Share, 'open').mockResolvedValue({ success: true });

beforeEach(async () => {
  await callTestControl('reset', {});
  dispatch(resetStoreState());
  openShareDialog.mockClear();
});

test('requests are logged without credentials, even if they fail', async () => {
  const token = await createAccessToken(1);
  dispatch(authStoreChunk.actions.setPartialFieldsCustom({ token, tokenExpiresAt: Date.now() + 1e6 }));
  dispatch(actions.setIsEnabled(true));
  await getApi()
    .put({ url: '/auth/login', payload: { login: 'a', password: 'secret' } })
    .catch(() => {});
  await getApi().get({ url: '/common/hello' });

  const [helloRequest, signInRequest] = getStoreValue(props.getApi);
  expect(helloRequest).toMatchObject({ method: 'GET', status: 200, params: expect.stringContaining('"token":"***"') });
  expect(signInRequest).toMatchObject({ method: 'PUT', status: expect.any(Number), body: 'login=a&password=***' });
  expect(signInRequest!.status).toBeGreaterThan(399);
  const text = JSON.stringify(getStoreValue(props.getApi));
  expect(text).not.toContain(token);
  expect(text).not.toContain('secret');
  expect(text).toMatch(/x-vl-api-key\\":\\"\*\*\*/);
});

test('while the log is off, it adds no entries and copies no responses', async () => {
  const clone = vi.fn();
  const originalRequest = http.request.bind(http);
  const requestSpy = vi.spyOn(http, 'request').mockImplementation(async (...args) => {
    const response = await originalRequest(...args);
    return Object.assign(response, { clone: clone.mockReturnValue(response) });
  });
  await getApi().get({ url: '/common/hello' });
  addEventToDebugStore('a', {});
  expect([getStoreValue(props.getApi), getStoreValue(props.getAnalytics)]).toEqual([[], []]);
  expect(clone).not.toHaveBeenCalled();

  dispatch(actions.setIsEnabled(true));
  await getApi().get({ url: '/common/hello' });
  expect(clone).toHaveBeenCalledOnce();
  requestSpy.mockRestore();
});

test('the log keeps the newest 300 events, and stays on after a reset', () => {
  dispatch(actions.setIsEnabled(true));
  for (let index = 0; index < 305; index += 1) addEventToDebugStore(`event ${index}`, {});
  const entries = getStoreValue(props.getAnalytics);
  expect([entries.length, entries[0]!.title, entries.at(-1)!.title]).toEqual([300, 'event 304', 'event 5']);
  dispatch(actions.reset());
  expect([getStoreValue(props.getAnalytics), getStoreValue(props.getIsEnabled)]).toEqual([[], true]);
});

test('the log removes its oldest requests when the replies get too long', () => {
  dispatch(actions.setIsEnabled(true));
  const record = { url: '', method: 'GET', headers: '', params: '', status: 200 };
  for (const length of [400_000, 400_000, 400_000]) requestLogger.debug({ ...record, response: 'x'.repeat(length) });
  expect(getStoreValue(props.getApi)).toHaveLength(2);
  requestLogger.debug({ ...record, response: 'x'.repeat(2_000_000) });
  expect(getStoreValue(props.getApi)).toHaveLength(1);
});

const event = { title: 'App: minimize', time: '09:05:03.007', data: { event: 'App: minimize', value: 1 } };
const request = {
  time: '09:05:03.007',
  url: 'https://host/v2/score/info',
  method: 'GET',
  headers: '{}',
  params: '{"id":1}',
  status: 200,
};
const separator = '='.repeat(32);
const eventText = 'Time - 09:05:03.007\n\nTitle - App: minimize\n\nData - {"event":"App: minimize","value":1}';
const requestText =
  'Time - 09:05:03.007\n\nUrl - https://host/v2/score/info\n\nMethod - GET\n\nHeaders - {}\n\nParams - {"id":1}\n\n';

test.each([
  ['an event', () => debugThunks.shareEvent(event), 'App minimize.txt', 'App: minimize', eventText],
  ['a request', () => debugThunks.shareRequest(request), 'score-info.txt', request.url, `${requestText}\n`],
  [
    'a request with a body',
    () => debugThunks.shareRequest({ ...request, body: 'a=1' }),
    'score-info.txt',
    request.url,
    `${requestText}Body - a=1\n\n\n`,
  ],
  ['all events', debugThunks.shareAllEvents, 'events.txt', 'Events', `${eventText}\n\n${separator}\n\n`],
  ['all requests', debugThunks.shareAllRequest, 'requests.txt', 'Events', `${requestText}${separator}\n\n`],
])('%s can be shared as a file', async (_, createThunk, name, title, text) => {
  dispatch(actions.setAnalytics([event]));
  dispatch(actions.setApi([request]));
  await dispatch(createThunk());
  const path = `${directiryPaths.cachesDirectory}/${name}`;
  expect(openShareDialog).toHaveBeenCalledExactlyOnceWith({
    url: `file://${path}`,
    type: 'application/txt',
    title,
    saveToFiles: true,
  });
  expect(await fileSystem.readFile(path)).toBe(text);
});
