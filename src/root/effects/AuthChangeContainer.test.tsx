/*
 * Renders `AuthChangeContainer` with the real store and a spy on the crash reporter, then compares
 * the ids it receives with a sequence of user changes.
 */
import { act, render } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { crashReporter } from '@/modules/analytics/crashReporter';
import { prepareApp } from '@/modules/app.test.setup';
import { authStoreChunk } from '@/modules/auth/authStoreChunk';
import { store, StoreProvider } from '@/store';
import { AuthChangeContainer } from './AuthChangeContainer';

test('the crash reporter knows the current user, even if a second user signs in without a sign-out in between', () => {
  prepareApp();
  const setUserId = vi.spyOn(crashReporter, 'setUserId');
  render(
    <StoreProvider store={store}>
      <AuthChangeContainer />
    </StoreProvider>,
  );

  const changeUser = (id: number | null) => {
    const user = { id, name: null, email: null, avatar: null };
    // A token with just a payload between its dots. Without an id there is no token either, which
    // stands for a sign-out.
    const token = id ? `.${btoa('{"exp":1}')}.` : null;
    act(() => void store.dispatch(authStoreChunk.actions.setPartialFieldsCustom({ user, token })));
  };
  [7, 8, null, 7].forEach(changeUser);
  // The first `undefined` comes from the mount, before any user is set.
  expect(setUserId.mock.calls).toEqual([[undefined], [7], [8], [undefined], [7]]);
});
