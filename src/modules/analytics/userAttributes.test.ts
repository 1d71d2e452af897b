/*
 * Tests when `initRTAttributes` sends a request, judged by the forms that the test service has
 * logged. Each test starts with a reset service, store and `globalStorage`, so no earlier send
 * time carries over.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { prepareApp } from '@/modules/app.test.setup';
import { authStoreChunk } from '@/modules/auth/authStoreChunk';
import { globalStorage, resetStoreState, store } from '@/store';
import { callTestControl, getLoggedRequests, createAccessToken } from '../../../service/testClient';
import { initRTAttributes } from './userAttributes';

prepareApp();
const getForms = async () => (await getLoggedRequests('/v2/user/attributes')).map(({ form }) => form);

beforeEach(async () => {
  await callTestControl('reset', {});
  store.dispatch(resetStoreState());
  globalStorage.clear();
  // Only `Date` is faked, so real timers keep running while requests are awaited.
  vi.useFakeTimers({ toFake: ['Date'] });
});
afterEach(() => void vi.useRealTimers());

test('the user’s attributes are sent once a day, and after each sign-in', async () => {
  store.dispatch(authStoreChunk.actions.setToken(await createAccessToken(1)));
  // Hours add up from round to round. At 23 hours the daily update isn't due. The forced one
  // leaves the stored time alone, so 2 hours later 25 have passed and the third is sent.
  for (const [hours, isForced, count] of [
    [0, false, 1],
    [23, false, 1],
    [0, true, 2],
    [2, false, 3],
  ] as const) {
    vi.setSystemTime(Date.now() + hours * 60 * 60 * 1000);
    store.dispatch(authStoreChunk.actions.setToken((await callTestControl('session', { user: 1 })).body.token));
    await initRTAttributes(isForced);
    expect(await getForms()).toHaveLength(count);
  }
  expect((await getForms())[0]).toEqual({
    user_language: 'en/us',
    user_first_visit_date: expect.stringMatching(/^\d+$/),
    user_timezone: expect.any(String),
    full_update: '1',
  });
});

test('no attributes are sent for a guest', async () => {
  await initRTAttributes(true);
  await initRTAttributes();
  expect(await getForms()).toEqual([]);
  // The sign-in check comes before `claimDailyUpdate`, so a guest doesn't use up the day's update.
  expect(globalStorage.get('initRTAttributes')).toBeUndefined();
});
