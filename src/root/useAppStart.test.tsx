/*
 * Runs the start hook with an unsaved quiz answer in the store, and checks whether the answer is
 * sent. An update whose announcement hasn't been shown must hold it back.
 */
import { renderHook } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { marketingStorage } from '@/modules/marketing/marketingStorage';
import { marketingStoreChunk, tourId } from '@/modules/marketing/marketingStoreChunk';
import { quizStoreChunk } from '@/modules/quiz/quizStoreChunk';
import { resetApp } from '@/modules/startedApp.test.setup';
import { getStoreValue, store } from '@/store';
import { getLoggedRequests } from '../../service/testClient';
import { useAppStart } from './useAppStart';

// The last value is the expected number of requests. 20240101 differs from `tourId`, so that
// update still has an announcement to show.
test.each([
  ['are sent when the app starts', { startMode: 'general' }, 1],
  [
    'are sent at the first start of an update without a new announcement',
    { startMode: 'update', tourUpdateId: tourId },
    1,
  ],
  ['wait for the end of the announcement if an update has one', { startMode: 'update', tourUpdateId: 20240101 }, 0],
] as const)('changed preferences that couldn’t be saved %s', async (_, fields, requestCount) => {
  await resetApp();
  marketingStorage.set('tourInstallshown', true);
  store.dispatch(marketingStoreChunk.actions.setPartialFieldsCustom(fields));
  store.dispatch(quizStoreChunk.actions.setChangedAnswers({ id43: [529] }));
  // Unmounting at once doesn't cancel the sending that the hook has begun.
  renderHook(useAppStart).unmount();
  // Checked right away, because an expected count of 0 would pass below before a request could
  // arrive.
  expect(getStoreValue(quizStoreChunk.props.getIsLoadingQuiz)).toBe(requestCount > 0);
  await vi.waitFor(async () =>
    expect(await getLoggedRequests('/v2/quiz/question-answer', 'POST')).toHaveLength(requestCount),
  );
});
