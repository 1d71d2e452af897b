/*
 * Drives the push and reminder thunks through the store, with platform hooks playing the phone and
 * a test service that logs requests. Tests start a thunk or deliver a push, move the fake clock,
 * then compare what was sent, reported, shown or scheduled. Events take two routes: pushes go
 * through addEvent, permissions and tokens through the reporter set here. Before each test the
 * clock returns to 10:00 on Wednesday, 4 March 2026, and stored values are cleared, because
 * duplicates are detected from them.
 */
import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest';
import { testHooks } from '@platform/testHooks';
import { apiStoreChunk } from '@/api';
import { device } from '@/core';
import { getWeeklyHubUpdateReminderState } from '@/legacy/notifications';
import { addEvent } from '@/modules/analytics/eventBuffer';
import { prepareApp } from '@/modules/app.test.setup';
import { AppsFlyerService } from '@/modules/links/AppsFlyerService';
import { profileStoreChunk } from '@/modules/profile/profileStoreChunk';
import { setEventReporter } from '@/reporting';
import { switchUser, deviceStorageEngine, getStoreValue, store } from '@/store';
import { callTestControl, getLoggedRequests } from '../../../service/testClient';
import { pushNotificationsStorage as storage } from './pushNotificationsStorage';
import { pushNotificationsThunks } from './pushNotificationsThunks';
import { changeDailyReminderTimeAction, setWeeklyHubUpdateReminder } from './reminderThunks';
import { setupPushNotifications } from './setupPushNotifications';

// With spy, the module keeps its real behaviour and just records the calls, which getPushEvents
// reads.
vi.mock('@/modules/analytics/eventBuffer', { spy: true });

prepareApp();

const reportEvent = vi.fn();
setEventReporter(reportEvent);

const { dispatch } = store;
const campaign = {
  campaign_id: '3',
  title: 'New scores',
  message: 'Three nocturnes',
  url: 'kivo-kv://x?deep_link_value=scores',
};
const push = { id: '7', data: { attributes: campaign } };
const getPushEvents = () => vi.mocked(addEvent).mock.calls.map(([title]) => title);

beforeEach(async () => {
  // setImmediate stays real because skipSendDelay waits on it; if it were faked too, that wait
  // would never end.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'Date'], now: new Date(2026, 2, 4, 10) });
  dispatch(apiStoreChunk.actions.setServerTimestamp(Date.now()));
  await callTestControl('reset', {});
  // A sentToken left from an earlier test would make sendToken return early, and a stored
  // permission would suppress the report.
  storage.clear();
  // Clears recorded calls but leaves the spies in place, which matters for handleDeeplink, created
  // once for its whole group.
  vi.clearAllMocks();
});
afterEach(() => {
  testHooks.permission('notifications', null);
  vi.useRealTimers();
});

describe('the push token', () => {
  const getSentTokens = async () =>
    (await getLoggedRequests('/v2/notification/push-token')).map(({ form }) => form['push_token']);
  /** Skips the 15 seconds between the registration of a token and the request that sends it. */
  const skipSendDelay = async () => {
    await vi.advanceTimersByTimeAsync(15_000);
    // Advancing the clock moves just the fake timers. A real turn of the event loop lets network
    // work proceed.
    await new Promise(setImmediate);
  };

  test('is sent once, even if it’s registered several times', async () => {
    // Both start before anything is sent: the first sets pendingToken before its wait, so the
    // second finds the same token and returns.
    const registrations = ['a', 'a'].map((token) => dispatch(pushNotificationsThunks.onRegister(token)));
    expect(storage.get('sentToken')).toBeUndefined();
    await skipSendDelay();
    await Promise.all(registrations);
    await dispatch(pushNotificationsThunks.onRegister('a'));
    expect(await getSentTokens()).toEqual(['a']);
    expect(storage.get('sentToken')).toBe('a');
    // Each registration is reported before the check for a duplicate, hence three reports for one
    // request.
    expect(reportEvent.mock.calls).toEqual(Array(3).fill(['Permission Accepted', { push_token: 'a' }]));
  });

  test('is sent again at the next registration if the request failed', async () => {
    await callTestControl('next', { path: '/v2/notification/push-token', status: 500 });
    const failedRegistration = dispatch(pushNotificationsThunks.onRegister('b'));
    await skipSendDelay();
    await failedRegistration;
    // The error skips the write to storage, and the finally block frees pendingToken, so the next
    // registration isn't taken for a duplicate.
    expect(storage.get('sentToken')).toBeUndefined();

    const nextRegistration = dispatch(pushNotificationsThunks.onRegister('b'));
    await skipSendDelay();
    await nextRegistration;
    expect(await getSentTokens()).toEqual(['b', 'b']);
    expect(storage.get('sentToken')).toBe('b');
  });
});

describe('a push notification', () => {
  const handleDeeplink = vi.spyOn(AppsFlyerService, 'handleDeeplink');
  setupPushNotifications().backgroundPushDelivery();

  test('from a campaign is shown while the app is open, and a tap is reported and opens its link', async () => {
    await testHooks.push.deliver(push, 'foreground');
    expect(getPushEvents()).toEqual(['Push Delivered']);
    // The notification is scheduled for the current moment, so advancing by 0 ms is enough to show
    // it.
    await vi.advanceTimersByTimeAsync(0);
    expect(testHooks.notifications.shown().at(-1)).toMatchObject({
      id: '7',
      title: 'New scores',
      message: 'Three nocturnes',
    });

    testHooks.notifications.tap('7');
    expect(getPushEvents()).toEqual(['Push Delivered', 'Push Clicked']);
    expect(handleDeeplink.mock.calls).toEqual([[campaign.url]]);
  });

  test('that arrives in the background is reported with the stored session and push token', async () => {
    deviceStorageEngine.set([{ query: 'session', payload: { id: 's1' } }], 'ab_modules', {});
    storage.set('sentToken', 'a');
    await testHooks.push.deliver(push, 'background');
    expect(addEvent).toHaveBeenCalledExactlyOnceWith(
      'Push Delivered',
      expect.objectContaining({
        event: 'Push Delivered',
        bm_campaign_id: '3',
        session_id: 's1',
        push_token: 'a',
        type: 'kv_push_event',
      }),
    );
  });

  // Reporting and showing depend on campaign_id, but a tap needs just a url, so the first case
  // still opens its link. The second value isn't valid JSON; the third is, but yields null rather
  // than an object.
  test.each([
    ['without a campaign id', { url: campaign.url }, [[campaign.url]]],
    ['with malformed attributes', '{"campaign_id"', []],
    ['with null attributes', 'null', []],
  ])('%s is neither reported nor shown', async (_, attributes, openedLinks) => {
    const shownCount = testHooks.notifications.shown().length;
    await testHooks.push.deliver({ id: '8', data: { attributes } }, 'foreground');
    testHooks.push.tap({ id: '8', data: { attributes } });
    await vi.advanceTimersByTimeAsync(0);
    expect(getPushEvents()).toEqual([]);
    expect(testHooks.notifications.shown()).toHaveLength(shownCount);
    expect(handleDeeplink.mock.calls).toEqual(openedLinks);
  });
});

describe('the notification permission', () => {
  const requestPermission = () => dispatch(pushNotificationsThunks.checkPushPermissionsThunk());

  test.each([
    ['granted', true, 'Permission Accepted'],
    ['denied', false, 'Permission Denied'],
    ['closed', false, 'Permission Denied'],
  ] as const)('is reported once after the answer "%s"', async (answer, isAllowed, eventTitle) => {
    testHooks.permission('notifications', 'prompt', answer);
    // The second request gets the same answer as the stored one and so isn't reported. A first
    // refusal is, since false differs from the undefined of an empty storage.
    expect([await requestPermission(), await requestPermission()]).toEqual([isAllowed, isAllowed]);
    expect(reportEvent.mock.calls).toEqual([[eventTitle, { push_token: undefined }]]);
  });

  test('isn’t requested at startup, nor at all on Android 12', async () => {
    testHooks.permission('notifications', 'prompt', 'granted');
    testHooks.clearCalls();
    await dispatch(pushNotificationsThunks.checkAndRegisterNewToken());
    // API level 31 is Android 12. The prompt would be answered with a grant, so false shows that
    // nobody was asked.
    vi.spyOn(device, 'apiVersion', 'get').mockReturnValueOnce(31);
    expect(await requestPermission()).toBe(false);
    expect(testHooks.calls.filter(({ api }) => /request/i.test(api))).toEqual([]);
  });
});

describe('the reminder', () => {
  const getScheduled = () =>
    testHooks.notifications.scheduled().map(({ id, date, repeatType }) => [id, date, repeatType]);
  const getStoredTime = () => {
    const time = getStoreValue(profileStoreChunk.props.getDailyReminderTime);
    return time && new Date(time);
  };

  test('is scheduled daily, can be moved to another time, and can be canceled', () => {
    // At 10:00, 9:00 has passed and the first reminder falls on 5 March; 18:30 is still ahead, so
    // that one stays on 4 March.
    const [earlyTime, lateTime] = [new Date(2026, 2, 4, 9), new Date(2026, 2, 4, 18, 30)];
    dispatch(changeDailyReminderTimeAction(earlyTime));
    expect(getScheduled()).toEqual([['20200520', new Date(2026, 2, 5, 9), 'day']]);
    // The setting keeps the chosen time, on 4 March, not the date of the first showing.
    expect(getStoredTime()).toEqual(earlyTime);

    dispatch(changeDailyReminderTimeAction(lateTime));
    expect(getScheduled()).toEqual([['20200520', lateTime, 'day']]);

    dispatch(changeDailyReminderTimeAction(null));
    expect(getScheduled()).toEqual([]);
    expect(getStoredTime()).toBeNull();
  });

  test('is shared by all users of the device, and is either daily or weekly', () => {
    dispatch(changeDailyReminderTimeAction(new Date(2026, 2, 4, 18, 30)));
    dispatch(setWeeklyHubUpdateReminder(true));
    // Both kinds use one notification id, so the weekly reminder replaces the daily one, and
    // loadScheduledReminder then sets the daily time to null.
    expect([getStoredTime(), getStoreValue(getWeeklyHubUpdateReminderState)]).toEqual([null, true]);
    dispatch(switchUser(7));
    dispatch(switchUser());
    expect(getStoreValue(getWeeklyHubUpdateReminderState)).toBe(true);
    dispatch(changeDailyReminderTimeAction(null));
    expect(getStoreValue(getWeeklyHubUpdateReminderState)).toBe(false);
  });

  // Days of March 2026. getNextSaturday adds 6 minus the weekday, or 7 if that is 0: 4 + 3 = 7 for
  // the Wednesday, 7 + 7 = 14 for the Saturday, 8 + 6 = 14 for the Sunday.
  test.each([
    ['a Wednesday', 4, 7],
    ['a Saturday', 7, 14],
    ['a Sunday', 8, 14],
  ])('switched from daily to weekly on %s is first shown on the next Saturday', (_, today, saturday) => {
    vi.setSystemTime(new Date(2026, 2, today, 10));
    dispatch(changeDailyReminderTimeAction(new Date(2026, 2, today, 18)));
    dispatch(setWeeklyHubUpdateReminder(true));
    expect(getScheduled()).toEqual([['20200520', new Date(2026, 2, saturday, 19), 'week']]);
    dispatch(setWeeklyHubUpdateReminder(false));
    expect(getScheduled()).toEqual([]);
  });
});
