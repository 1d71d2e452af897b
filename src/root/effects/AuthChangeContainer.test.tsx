import { act, render } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { crashReporter } from '@/modules/analytics/crashReporter';
import { prepareApp } from '@/modules/app.test.setup';
import { authStoreChunk } from '@/modules/auth/authStoreChunk';
import { globalStorage, store, StoreProvider } from '@/store';
import { AuthChangeContainer } from './AuthChangeContainer';

test('device and crash reporter know who is signed in, also when one user follows another', () => {
  prepareApp();
  const setUserId = vi.spyOn(crashReporter, 'setUserId');
  render(
    <StoreProvider store={store}>
      <AuthChangeContainer />
    </StoreProvider>,
  );

  const become = (id: number | null) => {
    const user = { id, name: null, email: null, avatar: null };
    act(() => {
      store.dispatch(authStoreChunk.actions.setUser(user));
      store.dispatch(authStoreChunk.actions.setToken(id ? `.${btoa('{"exp":1}')}.` : null));
    });
    return globalStorage.get('currentUserId');
  };

  expect([become(7), become(8), become(null), become(7)]).toEqual([7, 8, undefined, 7]);
  expect(setUserId.mock.calls).toEqual([[7], [8], [undefined], [7]]);
});
