/*
 * Checks that a guest whose browser blocks storage is told so when setting a reminder.
 */
import { screen } from '@testing-library/react';
import { test, vi } from 'vitest';
import { prepareApp } from '@/modules/app.test.setup';
import { store } from '@/store';
import { changeDailyReminderTimeAction } from './reminderThunks';

// Overrides only `isBlocked` and keeps the module's other exports, which the app still needs to
// start.
vi.mock('@platform/storage/webStorage', async (importOriginal) => ({
  ...(await importOriginal<object>()),
  isBlocked: true,
}));

test('if the browser stores nothing, an alert says so when a guest sets a reminder', async () => {
  prepareApp();
  store.dispatch(changeDailyReminderTimeAction(new Date()));
  await screen.findByRole('alertdialog', { name: 'This browser doesn’t store any data' });
});
