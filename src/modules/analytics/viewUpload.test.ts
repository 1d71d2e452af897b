/*
 * Tests the queue of score views from end to end: views go into the store, `updateRecentlyScores`
 * or a sign-out uploads them, and the test service logs the requests. Faults set with
 * `callTestControl` make uploads fail in different ways. The tests then compare what is left in
 * the queue with what the service has received or counted.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { getRecentlyEvents, getRecentlyScores } from '@/legacy/commonScores';
import { sessionThunks } from '@/modules/auth/sessionThunks';
import { fetchRecentlyScores, updateRecentlyEvents } from '@/modules/explore/recentlyViewed';
import { holdResponse } from '@/modules/holdResponse.test.setup';
import { signIn, resetApp } from '@/modules/startedApp.test.setup';
import { setErrorReporter } from '@/reporting';
import { store } from '@/store';
import { callTestControl, getLoggedRequests, send } from '../../../service/testClient';
import { updateRecentlyScores } from './viewUpload';

// Pauses made through this module end at once, so failing requests don't slow the tests down.
vi.mock('@/core/wait', () => ({ wait: async () => {} }));

const sendMessage = vi.fn();
setErrorReporter(sendMessage);

const viewScore = (id: number) => store.dispatch(updateRecentlyEvents({ id }, 5));
const getQueuedIds = () => getRecentlyEvents(store.getState()).map(({ score_id }) => score_id);

/**
 * Gives the number of views in each logged request, failed ones included: [1, 2] means an upload
 * of one view, then one of two.
 */
const getUploadSizes = async () =>
  (await getLoggedRequests('/v2/score/view')).map(({ form }) => (JSON.parse(form['events']!) as object[]).length);

beforeEach(async () => {
  await resetApp();
  sendMessage.mockClear();
});

test('a guest’s views are uploaded after they sign in, and a view added during the upload stays in the queue', async () => {
  viewScore(1001);
  await updateRecentlyScores();
  expect(getQueuedIds()).toEqual([1001]);

  await signIn(1);
  viewScore(1002);
  const upload = updateRecentlyScores();
  viewScore(1003);
  // `uploadViews` reads the queue before its first `await`, so the request holds 1001 and 1002 but
  // not 1003. The second call gets the pending promise and sends nothing. Afterwards only the
  // views that were read are removed.
  await Promise.all([upload, updateRecentlyScores()]);
  expect(await getUploadSizes()).toEqual([2]);
  expect(getQueuedIds()).toEqual([1003]);
});

test.each([
  { status: 422, remainingIds: [] },
  { status: 404, remainingIds: [] },
  { status: 500, remainingIds: [1001] },
])('after a $status response, $remainingIds.length views stay in the queue', async ({ status, remainingIds }) => {
  await signIn(1);
  viewScore(1001);
  // For 500 there is no code, so the error isn't one of the `rejectionCodes` and the view is kept
  // for another attempt.
  const code = { 422: 'global.bad_params', 404: 'global.not_found' }[status];
  await callTestControl('next', { path: '/v2/score/view', method: 'POST', status, code });
  await updateRecentlyScores();
  expect(getQueuedIds()).toEqual(remainingIds);
  // The error is reported before it's decided what happens to the views, so this holds for all
  // three statuses.
  expect(sendMessage.mock.lastCall?.[0]).toBe('updateRecentlyScores');
});

test('a view is counted once, even if the response was lost and it’s uploaded again', async () => {
  const getViewCount = async () => (await send('GET /score/info', { id: 1001 })).body.hits as number;
  await signIn(1);
  const previousViewCount = await getViewCount();
  viewScore(1001);
  // The service handles the request but its response is lost. Without a response, `uploadViews`
  // keeps the view, so the next call sends it a second time.
  await callTestControl('next', { path: '/v2/score/view', drop: 'after', times: 3 });
  await updateRecentlyScores();
  expect(getQueuedIds()).toEqual([1001]);
  await updateRecentlyScores();
  expect([getQueuedIds(), await getViewCount()]).toEqual([[], previousViewCount + 1]);
});

test('a view of a deleted score doesn’t keep other views from being uploaded', async () => {
  await signIn(1);
  // No score has the ID 99999. The queue must still end up empty, and the other three views must
  // be stored by the service.
  [1001, 99_999, 1002, 1003].forEach(viewScore);
  await updateRecentlyScores();
  expect(getQueuedIds()).toEqual([]);
  await store.dispatch(fetchRecentlyScores());
  expect(getRecentlyScores(store.getState()).map(({ id }) => id)).toEqual(expect.arrayContaining([1001, 1002, 1003]));
});

test.each([
  ['the device is offline', { drop: 'before' }],
  ['a proxy can’t reach the service', { status: 502, body: 'Bad Gateway' }],
])('views stay in the queue as long as %s', async (_, fault) => {
  await signIn(1);
  viewScore(1001);
  await callTestControl('next', { path: '/v2/score/view', times: 99, ...fault });
  // Seven rounds are more than the five failures after which views are dropped, so the view would
  // be gone if these faults were counted.
  for (let round = 1; round <= 7; round++) await updateRecentlyScores();
  expect(getQueuedIds()).toEqual([1001]);
});

test('views are dropped after five failed uploads in a row', async () => {
  await signIn(1);
  viewScore(1001);
  await updateRecentlyScores();
  viewScore(1001);
  await callTestControl('next', { path: '/v2/score/view', method: 'POST', status: 500, times: 9 });
  // Each round sends one request and raises `failedAttempts` by one, up to 5. The view is still
  // queued then, because the limit is checked at the start of the next call.
  for (let round = 1; round <= 5; round++) await updateRecentlyScores();
  expect(getQueuedIds()).toEqual([1001]);
  await updateRecentlyScores();
  expect(getQueuedIds()).toEqual([]);
  // One successful upload and five failed ones. The call that dropped the view sent no request.
  expect(await getUploadSizes()).toHaveLength(6);
});

test.each([
  ['a guest', async () => {}],
  ['another user', () => signIn(5)],
])(
  'views of a user who has signed out are still uploaded for that user, even if %s is using the app',
  async (_, changeUser) => {
    await signIn(1);
    viewScore(1001);
    // Holding the response keeps the upload of 1001 unfinished until after the change of user.
    // When it ends, it must not remove 1002, which belongs to whoever is using the app by then.
    const { arrived, release } = holdResponse('score/view');
    await store.dispatch(sessionThunks.logout());
    await changeUser();
    viewScore(1002);
    await arrived;
    await release();
    expect((await getLoggedRequests('/v2/score/view')).map(({ user }) => user)).toEqual([1]);
    expect(getQueuedIds()).toEqual([1002]);
  },
);

test('a view is counted once, even if it’s uploaded again with a guest’s view after a sign-out', async () => {
  const getViewCount = async () => (await send('GET /score/info', { id: 1001 })).body.hits as number;
  await signIn(1);
  const previousViewCount = await getViewCount();
  viewScore(1001);
  await store.dispatch(sessionThunks.logout());
  // `logout` doesn't wait for the upload that it starts, so wait until the request is in the log.
  await vi.waitUntil(async () => (await getUploadSizes()).length === 1);
  viewScore(1002);
  await signIn(1);
  await updateRecentlyScores();
  // The second request holds 1001 again along with the guest's 1002, yet the hits of 1001 rise by
  // just one.
  expect([await getUploadSizes(), await getViewCount()]).toEqual([[1, 2], previousViewCount + 1]);
});

test('views that fail to upload at a sign-out are back in the queue when the user signs in again', async () => {
  await signIn(1);
  viewScore(1001);
  await callTestControl('next', { path: '/v2/score/view', status: 500 });
  await store.dispatch(sessionThunks.logout());
  await vi.waitUntil(async () => (await getUploadSizes()).length === 1);
  // The failed view belongs to user 1, so it's not in the guest's queue.
  expect(getQueuedIds()).toEqual([]);
  await signIn(1);
  expect(getQueuedIds()).toEqual([1001]);
  await updateRecentlyScores();
  expect([getQueuedIds(), await getUploadSizes()]).toEqual([[], [1, 1]]);
});
