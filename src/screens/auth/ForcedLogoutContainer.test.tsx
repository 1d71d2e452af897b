/*
 * Renders the forced logout container with the action sheet that it fills, sets the logout flag in
 * the store, and checks what each way of leaving the sheet does to the sign-in modal.
 */
import { act, screen, waitFor } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { expect, test } from 'vitest';
import { changeActionSheetModalStatus } from '@/legacy/settings';
import { ActionSheetModal } from '@/modals/ActionSheetModal';
import { prepareApp } from '@/modules/app.test.setup';
import { authStoreChunk } from '@/modules/auth/authStoreChunk';
import { renderInApp } from '@/modules/render.test.setup';
import { type Action, getStoreValue, store } from '@/store';
import { ForcedLogoutContainer } from './ForcedLogoutContainer';

prepareApp();
const user = userEvent.setup();
const send = (action: Action) => act(() => void store.dispatch(action));

test('each session that ends by itself is told of; the button leads to the sign-in, a tap outside doesn’t', async () => {
  renderInApp(
    <>
      <ActionSheetModal />
      <ForcedLogoutContainer />
    </>,
  );
  const { getIsVisible } = authStoreChunk.props;
  send(authStoreChunk.actions.setForcedLogOut(true));
  expect(await screen.findByText('Your session has expired')).toBeTruthy();
  // Hides the sheet without running the button's `onPress`, as a tap outside would.
  send(changeActionSheetModalStatus(false));
  expect(getStoreValue(getIsVisible)).toBe(false);

  // The sheet can only appear again because the container reset the flag the first time. Otherwise
  // this would change nothing, and its effect wouldn't run.
  send(authStoreChunk.actions.setForcedLogOut(true));
  await user.click(await screen.findByRole('button', { name: 'Log In' }));
  expect(screen.queryByText('Your session has expired')).toBeNull();
  // The modal opens 200 ms after the press, once the sheet has gone, so the test has to wait.
  await waitFor(() => expect(getStoreValue(getIsVisible)).toBe(true));
});
