import { act, render } from '@testing-library/react';
import { expect, test } from 'vitest';
import { authStoreChunk } from '@/modules/auth/authStoreChunk';
import { marketingStoreChunk, tourId } from '@/modules/marketing/marketingStoreChunk';
import { createStoreChunkManager, getStoreValue, store, StoreProvider } from '@/store';
import { SignOutWatcher } from './marketingWatchers';

test.each([
  ['who was signed in at the start', true, tourId],
  ['who signed in later', false, 20240101],
])('someone %s and signs out', (_, isSignedIn, tourUpdateId) => {
  const { injectChunk } = createStoreChunkManager(store);
  injectChunk({ storeChunk: authStoreChunk, treeKey: 'modules' });
  injectChunk({ storeChunk: marketingStoreChunk, treeKey: 'modules' });
  const setToken = (token: string | null) => store.dispatch(authStoreChunk.actions.setPartialFieldsCustom({ token }));
  store.dispatch(marketingStoreChunk.actions.setTourUpdateId(20240101));
  setToken(isSignedIn ? 'token' : null);
  render(
    <StoreProvider store={store}>
      <SignOutWatcher />
    </StoreProvider>,
  );

  act(() => void setToken('token'));
  act(() => void setToken(null));
  expect(getStoreValue(marketingStoreChunk.props.getTourUpdateId)).toBe(tourUpdateId);
});
