import { screen, waitFor } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { expect, test, vi } from 'vitest';
import { getCalls } from '@platform/deviceHooks';
import { changeScreenKeepAwakeStatus } from '@/legacy/settings';
import { prepareApp } from '@/modules/app.test.setup';
import { completeLogin } from '@/modules/auth/completeLogin';
import { changeDailyReminderTimeAction } from '@/modules/pushNotifications/reminderThunks';
import { store } from '@/store';
import { control } from '../../service/testClient';
import { tellOfLostSettings } from './lostSettings';

vi.mock('@platform/storage/webStorage', async (load) => ({ ...(await load<object>()), isBlocked: true }));

const countAlerts = () => getCalls().filter(({ api }) => api === 'BaseAlert.alertWithArgs').length;

test('a browser that keeps nothing says so with the first setting that is changed, and not again', async () => {
  prepareApp();
  tellOfLostSettings();
  store.dispatch(changeDailyReminderTimeAction(null));
  expect(countAlerts()).toBe(0);

  store.dispatch(changeDailyReminderTimeAction(new Date()));
  await screen.findByRole('alertdialog', { name: 'This browser keeps nothing' });
  await userEvent.click(screen.getByRole('button'));
  await waitFor(() => expect(screen.queryByRole('alertdialog')).toBeNull());

  store.dispatch(changeScreenKeepAwakeStatus());
  await store.dispatch(completeLogin({ data: (await control('session', { user: 1 })).body, ui: 'email' }));
  tellOfLostSettings();
  store.dispatch(changeScreenKeepAwakeStatus());
  expect(countAlerts()).toBe(1);
});
