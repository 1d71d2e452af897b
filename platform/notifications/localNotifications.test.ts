import { expect, onTestFinished, test, vi } from 'vitest';
import { setPermission } from '../device/permissions';
import { deviceStorage } from '../storage/storage';

test('where a page may not show a notification the service worker does, and its tap comes back', async () => {
  const showNotification = vi.fn();
  const serviceWorker = Object.assign(new EventTarget(), { getRegistration: async () => ({ showNotification }) });
  vi.stubGlobal('navigator', { serviceWorker });
  vi.stubGlobal('Notification', function refuse() {
    throw new TypeError('Illegal constructor');
  });
  onTestFinished(() => void vi.unstubAllGlobals());
  setPermission('notifications', 'granted');
  const { fireNotification, onLocalNotificationTap, scheduleNotification } = await import('./localNotifications');
  const hear = vi.fn();
  onLocalNotificationTap(hear);

  scheduleNotification({ id: 7, title: 'Practice', message: 'It is time', date: new Date(Date.now() + 60_000) });
  await fireNotification(7);
  expect(showNotification.mock.calls).toMatchObject([['Practice', { body: 'It is time', tag: '7' }]]);

  serviceWorker.dispatchEvent(new MessageEvent('message', { data: { tapped: '7' } }));
  expect(hear.mock.calls).toMatchObject([[{ id: '7' }]]);
});

test('a reminder that another tab has cancelled is not shown', async () => {
  vi.useFakeTimers();
  onTestFinished(() => void vi.useRealTimers());
  const { getShownNotifications, scheduleNotification } = await import('./localNotifications');
  for (const id of ['kept', 'cancelled'])
    scheduleNotification({ id, title: 'Practice', message: 'It is time', date: new Date(Date.now() + 60_000) });
  const schedule = deviceStorage.get('notifications') as { id: string }[];
  const others = schedule.filter(({ id }) => id !== 'cancelled');
  deviceStorage.set('notifications', others);

  await vi.advanceTimersByTimeAsync(60_000);
  expect(getShownNotifications().map(({ id }) => id)).toEqual(expect.arrayContaining(['kept']));
  expect(getShownNotifications().map(({ id }) => id)).not.toContain('cancelled');
});

test('after a night without the app the daily reminder comes at its time, and what was missed doesn’t', async () => {
  vi.useFakeTimers({ now: new Date('2026-03-05T08:00') });
  onTestFinished(() => void vi.useRealTimers());
  const start = new Date('2026-03-04T19:00').getTime();
  const stored = { title: 'Practice', message: 'It is time', date: start, start };
  vi.resetModules();
  const { deviceStorage: keptStorage } = await import('../storage/storage');
  keptStorage.set('notifications', [
    { ...stored, id: 'missed' },
    { ...stored, id: 'daily', repeatType: 'day' },
  ]);
  const { getShownNotifications } = await import('./localNotifications');
  const shownIds = () => getShownNotifications().map(({ id }) => id);
  await vi.advanceTimersByTimeAsync(10 * 3600_000);
  expect(shownIds()).toEqual([]);
  await vi.advanceTimersByTimeAsync(3600_000);
  expect(shownIds()).toEqual(['daily']);
});
