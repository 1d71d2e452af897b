/*
 * Mounts a component that does nothing but call useLoadScoreStoreChunk, and checks that the hook
 * brings the old storage keys into the score state.
 */
import { render, waitFor } from '@testing-library/react';
import { expect, test } from 'vitest';
import { asyncStorage } from '@/core';
import { getStoreValue, store, StoreProvider } from '@/store';
import { scoreStoreChunk, useLoadScoreStoreChunk } from './scoreStoreChunk';

function App() {
  useLoadScoreStoreChunk();
  return null;
}

test('an offer that an earlier version has made is not made again', async () => {
  // The old keys must be stored before the component mounts and the hook starts to load.
  await asyncStorage.setItem('@isAutoScrollModalShown', 'true');
  await asyncStorage.setItem('@openScoreCount', '5');
  render(
    <StoreProvider store={store}>
      <App />
    </StoreProvider>,
  );
  // Rendering doesn't wait for the hook's storage access, so the deleted count serves as the sign
  // that the migration has run.
  await waitFor(async () => expect(await asyncStorage.getItem('@openScoreCount')).toBeNull());
  const { isAutoScrollModalShown, storeVersion, openScoreCount } = getStoreValue(scoreStoreChunk.getRoot);
  expect([isAutoScrollModalShown, storeVersion, openScoreCount]).toEqual([true, 1, 0]);
});
