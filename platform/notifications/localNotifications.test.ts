import { afterEach, beforeEach, describe, expect, onTestFinished, test, vi } from 'vitest';
import { setPermission } from '../device/permissions';
import { deviceStorage } from '../storage/storage';

test('the service worker shows notifications if the page can’t, and taps on them are reported', async () => {
  const showNotification = vi.fn();
  const serviceWorker = Object.assign(new EventTarget(), { getRegistration: async () => ({ showNotification }) });
  vi.stubGlobal('navigator', { serviceWorker });
  vi.stubGlobal('Notification', function throwError() {
    throw new TypeError('Illegal constructor');
  });
  onTestFinished(() => void vi.unstubAllGlobals());
  setPermission('notifications', 'granted');
  const { fireNotification, onLocalNotificationTap, scheduleNotification } = await import('./localNotifications');
  const onTap = vi.fn();
  onLocalNotificationTap(onTap);

  scheduleNotification({ id: 7, title: 'Practice', message: 'It is time', date: new Date(Date.now() + 60_000) });
  await fireNotification(7);
  expect(showNotification.mock.calls).toMatchObject([['Practice', { body: 'It is time', tag: '7' }]]);

  serviceWorker.dispatchEvent(new MessageEvent('message', { data: { tapped: '7' } }));
  expect(onTap.mock.calls).toMatchObject([[{ id: '7' }]]);
});

test('a notification that was canceled in another tab isn’t shown', async () => {
  vi.useFakeTimers();
  onTestFinished(() => void vi.useRealTimers());
  const { getFiredNotifications, scheduleNotification } = await import('./localNotifications');
  for (const id of ['kept', 'cancelled'])
    scheduleNotification({ id, title: 'Practice', message: 'It is time', date: new Date(Date.now() + 60_000) });
  const schedule = deviceStorage.get('notifications') as { id: string }[];
  const otherNotifications = schedule.filter(({ id }) => id !== 'cancelled');
  deviceStorage.set('notifications', otherNotifications);

  await vi.advanceTimersByTimeAsync(60_000);
  expect(getFiredNotifications().map(({ id }) => id)).toEqual(expect.arrayContaining(['kept']));
  expect(getFiredNotifications().map(({ id }) => id)).not.toContain('cancelled');
});

describe('the daily reminder', () => {
  /** Starts the app with these stored notifications. */
  async function launchApp(storedNotifications: object[] = []) {
    vi.resetModules();
    const { deviceStorage: storage } = await import('../storage/storage');
    storage.set('notifications', storedNotifications);
    const { getScheduledNotifications, getFiredNotifications, scheduleNotification } =
      await import('./localNotifications');
    return {
      remindAt: (date: Date) =>
        scheduleNotification({ id: 'daily', title: 'Practice', message: 'It is time', date, repeatType: 'day' }),
      getNextDates: () => getScheduledNotifications().map(({ date }) => date),
      getShownIds: () => getFiredNotifications().map(({ id }) => id),
      getStored: () => storage.get('notifications') as object[],
    };
  }

  beforeEach(() => {
    vi.useFakeTimers({ now: new Date('2026-03-05T08:00') });
    vi.stubGlobal('navigator', {}); // Since version 24.5, Node's navigator has locks, which don't work with fake timers.
  });
  afterEach(() => {
    vi.useRealTimers();
    vi.unstubAllGlobals();
  });

  test('is shown at its next regular time if an older version of the app stored it, unlike a missed one-time notification', async () => {
    const date = new Date('2026-03-04T19:00').getTime();
    const notification = { title: 'Practice', message: 'It is time', date, start: date };
    const { getShownIds } = await launchApp([
      { ...notification, id: 'missed' },
      { ...notification, id: 'daily', repeatType: 'day' },
    ]);
    await vi.advanceTimersByTimeAsync(10 * 3600_000);
    expect(getShownIds()).toEqual([]);
    await vi.advanceTimersByTimeAsync(3600_000);
    expect(getShownIds()).toEqual(['daily']);
  });

  test('isn’t due before its next time if an older version of the app has stored it in another tab', async () => {
    const { getNextDates } = await launchApp();
    const { deviceStorage: storage } = await import('../storage/storage');
    const [startTime, date] = ['2026-03-05T07:00', '2026-03-06T07:00'].map((time) => new Date(time).getTime());
    const notification = {
      id: 'daily',
      title: 'Practice',
      message: 'It is time',
      repeatType: 'day',
      start: startTime,
      date,
    };
    storage.set('notifications', [notification]);
    expect(getNextDates()).toEqual([new Date(date!)]);
  });

  test('is shown late if the computer wakes up on the same day, but skipped if the computer wakes up on a later day', async () => {
    const { getShownIds, remindAt } = await launchApp();
    remindAt(new Date('2026-03-05T19:00'));
    const counts = [];
    // While a computer sleeps, its clock goes on, but timers stop.
    for (const wakeTime of ['05T21:10', '07T08:00', '07T18:59']) {
      vi.setSystemTime(new Date(`2026-03-${wakeTime}`));
      await vi.advanceTimersByTimeAsync(60_000);
      counts.push(getShownIds().length);
    }
    expect(counts).toEqual([1, 1, 2]);
  });

  test('still works after the device’s clock was ahead for a while', async () => {
    const firstLaunch = await launchApp();
    firstLaunch.remindAt(new Date('2026-03-05T19:00'));
    vi.setSystemTime(new Date('2027-01-01T18:59'));
    const secondLaunch = await launchApp(firstLaunch.getStored());
    await vi.advanceTimersByTimeAsync(60_000);
    expect(secondLaunch.getShownIds()).toEqual(['daily']);
    vi.setSystemTime(new Date('2026-03-05T12:00'));
    expect(secondLaunch.getNextDates()).toEqual([new Date('2026-03-05T19:00')]);
    expect((await launchApp(secondLaunch.getStored())).getNextDates()).toEqual([new Date('2026-03-05T19:00')]);
  });

  test('is shown every day even if it was set while the device’s clock was ahead', async () => {
    vi.setSystemTime(new Date('2027-01-01T08:00'));
    const firstLaunch = await launchApp();
    firstLaunch.remindAt(new Date('2027-01-01T19:00'));
    vi.setSystemTime(new Date('2026-03-05T18:59'));
    const { getNextDates, getShownIds } = await launchApp(firstLaunch.getStored());
    await vi.advanceTimersByTimeAsync(60_000);
    expect(getShownIds()).toEqual(['daily']);
    expect(getNextDates()).toEqual([new Date('2026-03-06T19:00')]);
  });
});
