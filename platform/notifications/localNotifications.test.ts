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
