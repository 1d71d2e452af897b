/*
 * Runs `alertIfSettingsNotStored` with browser storage mocked as blocked, and changes settings in
 * the store to see when the alert appears. The first test covers the timing and the limit of one
 * alert, the second a change of the notification settings.
 */
import { screen, waitFor } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { expect, test, vi } from 'vitest';
import { getDeviceCalls } from '@platform/deviceHooks';
import { changeScreenKeepAwakeStatus } from '@/legacy/settings';
import { prepareApp } from '@/modules/app.test.setup';
import { completeLogin } from '@/modules/auth/completeLogin';
import { changeDailyReminderTimeAction } from '@/modules/pushNotifications/reminderThunks';
import { store } from '@/store';
import { callTestControl } from '../../service/testClient';
import { alertIfSettingsNotStored } from './lostSettings';

vi.mock('@platform/storage/webStorage', async (importOriginal) => ({
  ...(await importOriginal<object>()),
  isBlocked: true,
}));

const countAlerts = () => getDeviceCalls().filter(({ api }) => api === 'BaseAlert.alertWithArgs').length;

test('without browser storage, an alert appears when the first setting changes, and only then', async () => {
  prepareApp();
  // Not awaited, because the promise stays pending until a setting changes.
  void alertIfSettingsNotStored();
  // A null time is falsy, just like a missing reminder, so this doesn't count as a change. The
  // date below turns the compared value from false to true.
  store.dispatch(changeDailyReminderTimeAction(null));
  expect(countAlerts()).toBe(0);

  store.dispatch(changeDailyReminderTimeAction(new Date()));
  await screen.findByRole('alertdialog', { name: 'This browser doesn’t store any data' });
  await userEvent.click(screen.getByRole('button'));
  await waitFor(() => expect(screen.queryByRole('alertdialog')).toBeNull());

  store.dispatch(changeScreenKeepAwakeStatus());
  await store.dispatch(completeLogin({ data: (await callTestControl('session', { user: 1 })).body, ui: 'email' }));
  // Even a second call, followed by another change, must leave the count at one.
  void alertIfSettingsNotStored();
  store.dispatch(changeScreenKeepAwakeStatus());
  expect(countAlerts()).toBe(1);
});

test('without browser storage, an alert appears when the user turns off a kind of notification', async () => {
  // The first test has used up the single alert, so this one needs fresh modules. The store must
  // come from the same fresh import, as the one imported above is a different instance. The
  // storage mock still applies.
  vi.resetModules();
  const [app, settings, activity, { store }] = await Promise.all([
    import('@/modules/app.test.setup'),
    import('./lostSettings'),
    import('@/legacy/activity'),
    import('@/store'),
  ]);
  app.prepareApp();
  void settings.alertIfSettingsNotStored();
  store.dispatch(activity.changeActivitySetting(activity.ActivityVerb.NEW_FOLLOWER));
  expect(await screen.findByRole('alertdialog', { name: 'This browser doesn’t store any data' })).toBeTruthy();
});
