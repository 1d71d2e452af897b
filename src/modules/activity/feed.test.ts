/*
 * Tests the activity feed, its notification count and the push notification dialog through the
 * real store and a test service. The service has 25 entries for the signed-in user, of which a
 * reload brings the first 20 and the next page the other 5. Tests use `callTestControl` to replace
 * the service's next reply for a path, for example with a failure.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { BaseAlert } from '@platform';
import {
  changeActivityNotificationViewedTime,
  changeActivitySetting,
  getActivity,
  getActivityNotificationCount,
  getActivityNotificationHideLoader,
} from '@/legacy/activity';
import { changeNotificationSubscribeStatus } from '@/legacy/notifications';
import { signIn, resetApp } from '@/modules/startedApp.test.setup';
import { dialogPushNotificationAction } from '@/screens/waiting/dialogPushNotificationAction';
import { switchUser, getStoreValue, store } from '@/store';
import { callTestControl, send, createAccessToken } from '../../../service/testClient';
import { fetchActivityNotificationCount } from './activityCountThunks';
import { clearFeedPages, loadMoreActivity, reloadActivity } from './feedThunks';

const { dispatch } = store;
const getEntries = () => getStoreValue(getActivity) ?? [];

// The tests change settings, the time of the last visit and even the service's data, yet rely on
// the same 25 entries, so each needs a fresh start.
beforeEach(async () => {
  await resetApp();
  await signIn(1);
});
afterEach(() => vi.useRealTimers());

test('the feed includes each entry once, even if the next page is requested several times', async () => {
  await reloadActivity();
  // Both calls start before either page arrives, so they ask for the same page. The third call
  // below comes when nothing is left to load.
  await Promise.all([loadMoreActivity(), loadMoreActivity()]);
  await loadMoreActivity();
  // Counts from the end: 4 is the first entry of the second page and 5 the last of the first page,
  // so both sides of the page border are checked.
  const entries = getEntries().toReversed();
  expect(entries).toHaveLength(25);
  expect(entries[4]).toMatchObject({
    verb: 30,
    firstUserName: 'ben',
    scoreAuthorId: 2,
    scoreTitle: expect.any(String),
  });
  expect(entries[5]).toMatchObject({ verb: 31, firstUserName: 'Luca Brandini', scoreTitle: undefined });
});

test('entries with missing data stay in the feed', async () => {
  const comment = { user: { id: 7, name: 'Ilse' }, score_id: 9 };
  // Three entries: a comment with only a score's id, one whose score has a title but no id, and
  // one without any comment.
  const feed = [[comment], [{ ...comment, score: { title: 'Gulls' } }], []].map((data) => ({ verb: 20, data }));
  await callTestControl('next', { path: '/v2/user/feed/dashboard', status: 200, body: JSON.stringify({ feed }) });
  await reloadActivity();
  expect(getEntries()).toMatchObject([
    { firstUserName: 'Ilse', scoreTitle: undefined, data: { scoreId: 9 } },
    { firstUserName: 'Ilse', scoreTitle: 'Gulls', data: { score: { id: undefined } } },
    { firstUserId: undefined, firstUserName: '', firstBody: '' },
  ]);
});

test('the notification count covers all entries since the feed was last read, even after signing in again', async () => {
  const fetchCount = async () => {
    await dispatch(fetchActivityNotificationCount());
    return getStoreValue(getActivityNotificationCount);
  };
  expect(await fetchCount(), 'on a new device').toBe(0);
  // One second after the start of 1970, so all 25 entries are newer.
  dispatch(changeActivityNotificationViewedTime(1));
  expect(await fetchCount()).toBe(25);
  dispatch(switchUser());
  await signIn(1);
  expect(await fetchCount()).toBe(25);
  // The enabled verbs are sent with the request, so the count drops to the 8 entries of the
  // remaining kinds.
  for (const verb of [31, 22, 20, 21] as const) dispatch(changeActivitySetting(verb));
  expect(await fetchCount(), 'without activity that the user has turned off').toBe(8);

  await reloadActivity();
  clearFeedPages();
  expect(await fetchCount()).toBe(0);
});

test('activity that is added before the next page loads causes no duplicate entries', async () => {
  await reloadActivity();
  // Two new entries move the older ones down. If the next page simply started at position 20, it
  // would repeat two entries that are already loaded.
  for (const body of ['One', 'Two'])
    await send('POST /score/comment', { score_id: 1005, body }, await createAccessToken(2));
  await loadMoreActivity();
  expect(getEntries()).toHaveLength(25);
});

test('a reload drops a page that is still loading, and leaves out activity that the user has turned off', async () => {
  await reloadActivity();
  // Deliberately not awaited: the page is still loading when the settings change and the reload
  // starts. Its entries must not be added to the 8 from the reload.
  const pageLoad = loadMoreActivity();
  for (const verb of [31, 22, 20, 21] as const) dispatch(changeActivitySetting(verb));
  await Promise.all([pageLoad, reloadActivity()]);
  expect(getEntries().map(({ verb }) => verb)).toEqual([30, 26, 30, 26, 30, 26, 30, 26]);
});

test('a page that fails to load leaves the feed unchanged, and can be requested again', async () => {
  await reloadActivity();
  // Only the next request fails, so the second attempt below gets the missing 5 entries.
  await callTestControl('next', { path: '/v2/user/feed/dashboard', status: 500 });
  await loadMoreActivity();
  expect(getEntries()).toHaveLength(20);
  expect(getStoreValue(getActivityNotificationHideLoader)).toBe(true);
  await loadMoreActivity();
  expect(getEntries()).toHaveLength(25);
});

test('the dialog about push notifications appears at most once a week, until the user has allowed them', () => {
  // Only the date is faked, so timers and promises keep working as usual.
  vi.useFakeTimers({ toFake: ['Date'] });
  const alertSpy = vi.spyOn(BaseAlert, 'alertWithArgs').mockImplementation(() => {});
  function countDialogsOn(day: number) {
    vi.setSystemTime(new Date(2026, 0, day));
    void dispatch(dialogPushNotificationAction());
    return alertSpy.mock.calls.length;
  }
  // The counts add up. Day 7 is six days after the first dialog and adds none, while day 8
  // completes the week and adds the second.
  expect([1, 7, 8].map(countDialogsOn)).toEqual([1, 1, 2]);
  dispatch(changeNotificationSubscribeStatus(true));
  // Twelve days have passed since the last dialog, so only the subscription can hold back a third
  // one.
  expect(countDialogsOn(20)).toBe(2);
});
