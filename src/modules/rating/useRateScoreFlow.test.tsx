import { act, fireEvent, render, screen } from '@testing-library/react';
import { beforeEach, expect, test, vi } from 'vitest';
import { clearCalls, getCalls } from '@platform/deviceHooks';
import { reviewAppStoreChunk } from '@/modules/reviewApp/reviewAppStoreChunk';
import { scoreStoreChunk, TPlaybackStatus } from '@/modules/score/scoreStoreChunk';
import { reportedTitles, showScreen, signIn, startAnew } from '@/modules/startedApp.test.setup';
import { store, StoreProvider } from '@/store';
import { appEventsEmitter } from '@/system';
import { useRateScoreFlow } from './useRateScoreFlow';

const { incrementOpenScoreCount, setPlaybackStatus } = scoreStoreChunk.actions;
const { STATE_PLAYING, STATE_PAUSED, STATE_STOPPED } = TPlaybackStatus;

function Score() {
  useRateScoreFlow();
  return null;
}

beforeEach(async () => {
  await startAnew();
  await signIn(1);
});

const show = () =>
  render(
    <StoreProvider store={store}>
      <Score />
    </StoreProvider>,
  );

test('a rating is asked for when a score ends by itself, not after a pause and not for an official one', () => {
  const ask = vi.fn();
  const stopListening = appEventsEmitter.on('presentScoreRate', ask);
  const pass = (...statuses: TPlaybackStatus[]) =>
    statuses.forEach((status) => act(() => void store.dispatch(setPlaybackStatus(status))));

  showScreen({ id: 1002, isOfficial: true });
  show();
  pass(STATE_PLAYING, STATE_STOPPED);
  act(() => void showScreen({ id: 1001 }));
  pass(STATE_PLAYING, STATE_PAUSED, STATE_STOPPED);
  expect(ask).not.toHaveBeenCalled();
  pass(STATE_PLAYING, STATE_STOPPED);
  expect(ask).toHaveBeenCalledExactlyOnceWith(expect.objectContaining({ id: 1001 }), 'playback');
  stopListening();
});

test.each([
  ['opened while the last one still sounded', [1002]],
  ['opened before the last one had stopped', [1001, 1002]],
])('a score %s isn’t taken for the one that was heard', (_, ids) => {
  const ask = vi.fn();
  const stopListening = appEventsEmitter.on('presentScoreRate', ask);
  if (ids.length === 1) store.dispatch(setPlaybackStatus(STATE_PLAYING));
  showScreen({ id: ids[0]! });
  show();
  if (ids.length > 1) act(() => void store.dispatch(setPlaybackStatus(STATE_PLAYING)));
  act(() => {
    showScreen({ id: 1002 });
    store.dispatch(setPlaybackStatus(STATE_STOPPED));
  });
  expect(ask).not.toHaveBeenCalled();
  stopListening();
});

test('the third score of a run asks for a review of the app, and who says no isn’t asked in the next runs', async () => {
  const isReviewAskedInRun = () => {
    store.dispatch(scoreStoreChunk.actions.setOpenScorePerSessionCount(0));
    clearCalls();
    const { unmount } = show();
    for (let count = 0; count < 3; count++) act(() => void store.dispatch(incrementOpenScoreCount()));
    unmount();
    return getCalls().some(({ api }) => api === 'StoreReview.request');
  };
  showScreen({ id: 1001 });
  expect(isReviewAskedInRun()).toBe(true);
  fireEvent.click(await screen.findByTestId('device-review-later'));
  expect(isReviewAskedInRun()).toBe(false);
  expect(reportedTitles().filter((title) => title === 'Rate: open 3rd score in session')).toHaveLength(2);

  store.dispatch(reviewAppStoreChunk.actions.nullify());
  expect(isReviewAskedInRun()).toBe(true);
});
