import { screen, waitFor } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { expect, test, vi } from 'vitest';
import { changeScreenKeepAwakeStatus } from '@/legacy/settings';
import { prepareApp } from '@/modules/app.test.setup';
import { changeDailyReminderTimeAction } from '@/modules/pushNotifications/reminderThunks';
import { store } from '@/store';
import { tellOfLostSettings } from './lostSettings';

vi.mock('@platform/storage/webStorage', async (load) => ({ ...(await load<object>()), isBlocked: true }));

test('a browser that keeps nothing says so with the first setting that is changed, and not again', async () => {
  prepareApp();
  tellOfLostSettings();
  store.dispatch(changeDailyReminderTimeAction(null));
  expect(screen.queryByRole('alertdialog')).toBeNull();

  store.dispatch(changeDailyReminderTimeAction(new Date()));
  await screen.findByRole('alertdialog', { name: 'This browser keeps nothing' });
  await userEvent.click(screen.getByRole('button'));
  await waitFor(() => expect(screen.queryByRole('alertdialog')).toBeNull());

  store.dispatch(changeScreenKeepAwakeStatus());
  await Promise.resolve();
  expect(screen.queryByRole('alertdialog')).toBeNull();
});
