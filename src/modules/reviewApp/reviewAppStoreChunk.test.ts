/*
 * Moves a fake clock around the end of the interval to check when a review is due again.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { prepareApp } from '@/modules/app.test.setup';
import { getStoreValue, store } from '@/store';
import { needToAskAppReview, reviewAppStoreChunk } from './reviewAppStoreChunk';

afterEach(() => void vi.useRealTimers());

test('after asking for a review, the app doesn’t ask again until the given number of days has passed', () => {
  prepareApp();
  const isDueAt = (time: number) => {
    vi.setSystemTime(time);
    return getStoreValue(needToAskAppReview);
  };
  vi.useFakeTimers({ now: 1000 });
  expect(isDueAt(1000)).toBe(true);

  store.dispatch(reviewAppStoreChunk.actions.requestAndHide({ days: 14 }));
  // 14 days × 86,400,000 ms = 1,209,600,000 ms.
  const dueTime = 1000 + 1209600000;
  // The due time itself is still too early. Going back to it shows that the answer isn't cached.
  expect([dueTime, dueTime + 1, dueTime].map(isDueAt)).toEqual([false, true, false]);

  store.dispatch(reviewAppStoreChunk.actions.nullify());
  expect(isDueAt(dueTime)).toBe(true);
});
