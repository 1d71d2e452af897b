/*
 * Fills the device storage with the two old keys, runs migrateAutoScrollFlag and reads the score
 * state. The shown flag must arrive in the state, while the old count is deleted.
 */
import { expect, test } from 'vitest';
import { asyncStorage } from '@/core';
import { prepareApp } from '@/modules/app.test.setup';
import { getStoreValue } from '@/store';
import { scoreStoreChunk, migrateAutoScrollFlag } from './scoreStoreChunk';

test('auto-scroll isn’t offered again if an earlier version of the app has offered it', async () => {
  prepareApp();
  await asyncStorage.setItem('@isAutoScrollModalShown', 'true');
  await asyncStorage.setItem('@openScoreCount', '5');
  await migrateAutoScrollFlag();
  expect(await asyncStorage.getItem('@openScoreCount')).toBeNull();
  const { isAutoScrollModalShown, storeVersion, openScoreCount } = getStoreValue(scoreStoreChunk.getRoot);
  // The stored count of 5 is dropped rather than copied, so openScoreCount is still 0.
  expect([isAutoScrollModalShown, storeVersion, openScoreCount]).toEqual([true, 1, 0]);
});
