import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest';
import { testHooks as device } from '@platform/testHooks';
import { apiStoreChunk, setupApi } from '@/api';
import { device as phone } from '@/core';
import { getWeeklyHubUpdateReminderState } from '@/legacy/notifications';
import { addEvent } from '@/modules/analytics/eventBuffer';
import { prepareApp } from '@/modules/app.test.setup';
import { AppsFlyerService } from '@/modules/links/AppsFlyerService';
import { profileStoreChunk } from '@/modules/profile/profileStoreChunk';
import { setEventReporter } from '@/reporting';
import { switchUser, deviceStorageEngine, getStoreValue, store } from '@/store';
import { callTestControl, getRequests } from '../../../service/testClient';
import { pushNotificationsStorage as storage } from './pushNotificationsStorage';
import { pushNotificationsThunks } from './pushNotificationsThunks';
import { changeDailyReminderTimeAction, setWeeklyHubUpdateReminder } from './reminderThunks';
import { setupPushNotifications } from './setupPushNotifications';

vi.mock('@/modules/analytics/eventBuffer', { spy: true });

prepareApp();
const nothing = () => null;
const ignore = async () => {};
setupApi({
  token: {
    get: nothing,
    getExpiresAt: nothing,
    getRefresh: nothing,
    set: nothing,
    setRefresh: nothing,
    requestRefresh: ignore,
  },
  headerParams: [],
});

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
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'Date'], now: new Date(2026, 2, 4, 10) });
  dispatch(apiStoreChunk.actions.setServerTimestamp(Date.now()));
  await callTestControl('reset', {});
  storage.clear();
  vi.clearAllMocks();
});
afterEach(() => {
  device.permission('notifications', null);
  vi.useRealTimers();
});

describe('the token', () => {
  const getSent = async () => (await getRequests('/v2/notification/push-token')).map(({ form }) => form['push_token']);
  /** The service is told 15 seconds after a registration. */
  const pass = async () => {
    await vi.advanceTimersByTimeAsync(15_000);
    await new Promise(setImmediate);
  };

  test('goes to the service once, however often it is registered', async () => {
    const registrations = ['a', 'a'].map((token) => dispatch(pushNotificationsThunks.onRegister(token)));
    expect(storage.get('sentToken')).toBeUndefined();
    await pass();
    await Promise.all(registrations);
    await dispatch(pushNotificationsThunks.onRegister('a'));
    expect(await getSent()).toEqual(['a']);
    expect(storage.get('sentToken')).toBe('a');
    expect(reportEvent.mock.calls).toEqual(Array(3).fill(['Permission Accepted', { push_token: 'a' }]));
  });

  test('counts as sent only after the service has taken it', async () => {
    await callTestControl('next', { path: '/v2/notification/push-token', status: 500 });
    const failing = dispatch(pushNotificationsThunks.onRegister('b'));
    await pass();
    await failing;
    expect(storage.get('sentToken')).toBeUndefined();

    const repeated = dispatch(pushNotificationsThunks.onRegister('b'));
    await pass();
    await repeated;
    expect(await getSent()).toEqual(['b', 'b']);
    expect(storage.get('sentToken')).toBe('b');
  });
});

describe('a push', () => {
  const handleDeeplink = vi.spyOn(AppsFlyerService, 'handleDeeplink');
  setupPushNotifications().backgroundPushDelivery();

  test('of a campaign is shown by the app in front, and a tap on it counts and opens its link', async () => {
    await device.push.deliver(push, 'foreground');
    expect(getPushEvents()).toEqual(['Push Delivered']);
    await vi.advanceTimersByTimeAsync(0);
    expect(device.notifications.shown().at(-1)).toMatchObject({
      id: '7',
      title: 'New scores',
      message: 'Three nocturnes',
    });

    device.notifications.tap('7');
    expect(getPushEvents()).toEqual(['Push Delivered', 'Push Clicked']);
    expect(handleDeeplink.mock.calls).toEqual([[campaign.url]]);
  });

  test('in the background is told with what the device has kept', async () => {
    deviceStorageEngine.set([{ query: 'session', payload: { id: 's1' } }], 'ab_modules', {});
    storage.set('sentToken', 'a');
    await device.push.deliver(push, 'background');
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

  test.each([
    ['without a campaign', { url: campaign.url }, [[campaign.url]]],
    ['whose attributes can’t be read', '{"campaign_id"', []],
    ['whose attributes are nothing', 'null', []],
  ])('%s is neither told nor shown', async (_, attributes, opened) => {
    const shown = device.notifications.shown().length;
    await device.push.deliver({ id: '8', data: { attributes } }, 'foreground');
    device.push.tap({ id: '8', data: { attributes } });
    await vi.advanceTimersByTimeAsync(0);
    expect(getPushEvents()).toEqual([]);
    expect(device.notifications.shown()).toHaveLength(shown);
    expect(handleDeeplink.mock.calls).toEqual(opened);
  });
});

describe('the permission', () => {
  const ask = () => dispatch(pushNotificationsThunks.checkPushPermissionsThunk());

  test.each([
    ['granted', true, 'Permission Accepted'],
    ['denied', false, 'Permission Denied'],
    ['closed', false, 'Permission Denied'],
  ] as const)('is asked for, and the answer "%s" told once', async (answer, isAllowed, event) => {
    device.permission('notifications', 'prompt', answer);
    expect([await ask(), await ask()]).toEqual([isAllowed, isAllowed]);
    expect(reportEvent.mock.calls).toEqual([[event, { push_token: undefined }]]);
  });

  test('isn’t asked for at the start, nor on an Android that doesn’t know the question', async () => {
    device.permission('notifications', 'prompt', 'granted');
    device.clearCalls();
    await dispatch(pushNotificationsThunks.checkAndRegisterNewToken());
    vi.spyOn(phone, 'apiVersion', 'get').mockReturnValueOnce(31);
    expect(await ask()).toBe(false);
    expect(device.calls.filter(({ api }) => /request/i.test(api))).toEqual([]);
  });
});

describe('the reminder', () => {
  const getScheduled = () => device.notifications.scheduled().map(({ id, date, repeatType }) => [id, date, repeatType]);
  const getKeptTime = () => {
    const time = getStoreValue(profileStoreChunk.props.getDailyReminderTime);
    return time && new Date(time);
  };

  test('comes daily from the next time on, is moved and cancelled', () => {
    const [early, late] = [new Date(2026, 2, 4, 9), new Date(2026, 2, 4, 18, 30)];
    dispatch(changeDailyReminderTimeAction(early));
    expect(getScheduled()).toEqual([['20200520', new Date(2026, 2, 5, 9), 'day']]);
    expect(getKeptTime()).toEqual(early);

    dispatch(changeDailyReminderTimeAction(late));
    expect(getScheduled()).toEqual([['20200520', late, 'day']]);

    dispatch(changeDailyReminderTimeAction(null));
    expect(getScheduled()).toEqual([]);
    expect(getKeptTime()).toBeNull();
  });

  test('is one for the device: a weekly one takes the place of the daily one, and the switches say so', () => {
    dispatch(changeDailyReminderTimeAction(new Date(2026, 2, 4, 18, 30)));
    dispatch(setWeeklyHubUpdateReminder(true));
    expect([getKeptTime(), getStoreValue(getWeeklyHubUpdateReminderState)]).toEqual([null, true]);
    dispatch(switchUser(7));
    dispatch(switchUser());
    expect(getStoreValue(getWeeklyHubUpdateReminderState)).toBe(true);
    dispatch(changeDailyReminderTimeAction(null));
    expect(getStoreValue(getWeeklyHubUpdateReminderState)).toBe(false);
  });

  test.each([
    ['a Wednesday', 4, 7],
    ['a Saturday', 7, 14],
    ['a Sunday', 8, 14],
  ])('of %s for the week comes on the next Saturday, in place of the daily one', (_, today, saturday) => {
    vi.setSystemTime(new Date(2026, 2, today, 10));
    dispatch(changeDailyReminderTimeAction(new Date(2026, 2, today, 18)));
    dispatch(setWeeklyHubUpdateReminder(true));
    expect(getScheduled()).toEqual([['20200520', new Date(2026, 2, saturday, 19), 'week']]);
    dispatch(setWeeklyHubUpdateReminder(false));
    expect(getScheduled()).toEqual([]);
  });
});
