/*
 * Answers the account deletion question with each of its buttons, found by visible text, and
 * checks that only the destructive one runs the callback.
 */
import { screen } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { expect, test, vi } from 'vitest';
import { systemThunks } from './systemThunks';

test.each([
  ['Cancel', 0],
  ['Delete account', 1],
])('pressing "%s" calls deleteAccount %d times', async (buttonName, times) => {
  const deleteAccount = vi.fn();
  const confirmation = systemThunks.showConfirmDeleteAccount(deleteAccount);
  await userEvent.click(await screen.findByRole('button', { name: buttonName }));
  // The callback runs after the question is answered, so the calls are counted only once this
  // promise has resolved.
  await confirmation;
  expect(deleteAccount).toHaveBeenCalledTimes(times);
});
