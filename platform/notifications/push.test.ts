import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { setPermission } from '../device/permissions';
import { AppRegistry } from '../reactNative/appRegistry';
import {
  fireNotification,
  getFiredNotifications,
  getNextRepeatTime,
  emitLocalNotificationTap,
} from './localNotifications';
import { fcm, PushNotification, pushTestControls } from './push';

const now = new Date(2024, 2, 30, 12, 0);
const minutesFromNow = (count: number) => new Date(now.getTime() + count * 60_000);

beforeEach(() => vi.useFakeTimers({ now }));
afterEach(() => {
  vi.useRealTimers();
  for (const id of ['1', '2']) PushNotification.cancelLocalNotification(id);
});

const getSchedule = () => {
  const callback = vi.fn();
  PushNotification.getScheduledLocalNotifications((list) => callback(list.map(({ id, date }) => [id, date])));
  return callback.mock.lastCall?.[0];
};

test.each([
  ['minute', new Date(2024, 2, 30, 11, 58, 30), new Date(2024, 2, 30, 12, 0, 30)],
  ['day', new Date(2024, 2, 28, 19, 0), new Date(2024, 2, 30, 19, 0)],
  ['day', new Date(2024, 2, 29, 12, 0), new Date(2024, 2, 31, 12, 0)],
  ['week', new Date(2024, 2, 30, 12, 0), new Date(2024, 3, 6, 12, 0)],
] as const)('a reminder that repeats every %s and started at %s is due next at %s', (repeatType, date, nextDate) => {
  expect(new Date(getNextRepeatTime(date.getTime(), repeatType, now.getTime()))).toEqual(nextDate);
});

test('a notification replaces an earlier one with the same id, and a daily one is rescheduled when due', async () => {
  setPermission('notifications', 'denied');
  const reminder = { id: 1, title: 'Practice', message: 'Now', repeatType: 'day', date: minutesFromNow(10) } as const;
  PushNotification.localNotificationSchedule(reminder);
  PushNotification.localNotificationSchedule({ ...reminder, id: '1', date: minutesFromNow(20) });
  PushNotification.localNotificationSchedule({ ...reminder, id: 2, repeatType: undefined, date: minutesFromNow(-5) });

  await vi.advanceTimersByTimeAsync(1);
  expect(getFiredNotifications()).toMatchObject([{ id: '2', title: 'Practice', visible: false }]);
  await vi.advanceTimersByTimeAsync(20 * 60_000);
  expect(getFiredNotifications().map(({ id }) => id)).toEqual(['2', '1']);
  expect(getSchedule()).toEqual([['1', minutesFromNow(24 * 60 + 20)]]);
});

test('push messages and taps on notifications are reported to the right listeners', async () => {
  const [onNotification, onRegister, onOpened, task] = [vi.fn(), vi.fn(), vi.fn(), vi.fn(async () => {})];
  PushNotification.configure({ onNotification, onRegister });
  fcm().onNotificationOpenedApp(onOpened);
  AppRegistry.registerHeadlessTask('MessagingHeadlessTask', () => task);
  await vi.advanceTimersByTimeAsync(0);
  expect(onRegister).toHaveBeenCalledExactlyOnceWith(await fcm().getToken());

  const payload = { id: '9', title: 'New', data: { attributes: { campaign_id: '3' } } };
  const data = { attributes: '{"campaign_id":"3"}' };
  await pushTestControls.deliver(payload, 'background');
  expect(task).toHaveBeenCalledExactlyOnceWith(expect.objectContaining({ data }));
  expect(onNotification).not.toHaveBeenCalled();

  await pushTestControls.deliver(payload, 'foreground');
  expect(onNotification).toHaveBeenLastCalledWith(expect.objectContaining({ data, userInteraction: false }));
  expect(onOpened).not.toHaveBeenCalled();
  pushTestControls.tap(payload);
  expect(onNotification).toHaveBeenLastCalledWith(expect.objectContaining({ data, userInteraction: true }));
  expect(onOpened).toHaveBeenCalledOnce();

  PushNotification.localNotificationSchedule({
    id: 1,
    title: '',
    message: '',
    date: minutesFromNow(5),
    userInfo: { url: 'x' },
  });
  await fireNotification(1);
  emitLocalNotificationTap('1');
  expect(onNotification).toHaveBeenLastCalledWith(
    expect.objectContaining({ data: { url: 'x' }, userInteraction: true }),
  );
  expect(onOpened).toHaveBeenCalledOnce();
});
