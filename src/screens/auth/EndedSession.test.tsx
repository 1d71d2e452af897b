/*
 * Checks that a question still open when the session ends is answered with "cancel", and that the
 * notice with the "Log In" button appears.
 */
import { act, render, screen } from '@testing-library/react';
import { expect, test } from 'vitest';
import { prepareApp } from '@/modules/app.test.setup';
import { authStoreChunk } from '@/modules/auth/authStoreChunk';
import { store, StoreProvider } from '@/store';
import { presentAlert } from '@/ui';
import { EndedSession } from './EndedSession';

test('nobody answers a question that the user was asked before their session ended', async () => {
  prepareApp();
  render(
    <StoreProvider store={store}>
      <EndedSession />
    </StoreProvider>,
  );
  // The promise is kept without awaiting it, because it stays pending until the alert is answered.
  const answer = presentAlert({ title: 'screen_profile.want_to_delete_account', cancelable: true });
  await screen.findByRole('alertdialog');
  act(() => void store.dispatch(authStoreChunk.actions.endSession()));
  expect(await answer).toBe('cancel');
  expect(screen.getByRole('button', { name: 'Log In' })).toBeTruthy();
});
