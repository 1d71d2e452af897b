/*
 * Runs the hook in an empty component on the app's store and drives it by dispatching playback
 * statuses and open counts. The results are observed from outside: a rating request as an emitted
 * event, an app review as a logged device call. The hook compares values between renders, so the
 * tests control which dispatches share a render.
 */
import { act, fireEvent, render, screen } from '@testing-library/react';
import { beforeEach, expect, test, vi } from 'vitest';
import { clearDeviceCalls, getDeviceCalls } from '@platform/deviceHooks';
import { reviewAppStoreChunk } from '@/modules/reviewApp/reviewAppStoreChunk';
import { scoreStoreChunk, TPlaybackStatus } from '@/modules/score/scoreStoreChunk';
import { getReportedTitles, mockOpenScore, signIn, resetApp } from '@/modules/startedApp.test.setup';
import { store, StoreProvider } from '@/store';
import { appEventsEmitter } from '@/system';
import { useRateScoreFlow } from './useRateScoreFlow';

const { incrementOpenScoreCount, setPlaybackStatus } = scoreStoreChunk.actions;
const { STATE_PLAYING, STATE_PAUSED, STATE_STOPPED } = TPlaybackStatus;

function Score() {
  useRateScoreFlow();
  return null;
}

const onPresentScoreRate = vi.fn();
// This listener stays registered for all tests, so its recorded calls are cleared before each one.
appEventsEmitter.on('presentScoreRate', onPresentScoreRate);

beforeEach(async () => {
  await resetApp();
  onPresentScoreRate.mockClear();
  await signIn(1);
});

const renderScore = () =>
  render(
    <StoreProvider store={store}>
      <Score />
    </StoreProvider>,
  );

test('a rating is requested when a score has played to its end, but not after a pause or for an official score', () => {
  // Each status gets its own `act`, because the hook must render in between. If PLAYING and
  // STOPPED were batched, it would never see PLAYING.
  const setStatuses = (...statuses: TPlaybackStatus[]) =>
    statuses.forEach((status) => act(() => void store.dispatch(setPlaybackStatus(status))));

  mockOpenScore({ id: 1002, isOfficial: true });
  renderScore();
  setStatuses(STATE_PLAYING, STATE_STOPPED);
  act(() => void mockOpenScore({ id: 1001 }));
  // The status before STOPPED is PAUSED here, so this doesn't count as played to the end.
  setStatuses(STATE_PLAYING, STATE_PAUSED, STATE_STOPPED);
  expect(onPresentScoreRate).not.toHaveBeenCalled();
  setStatuses(STATE_PLAYING, STATE_STOPPED);
  expect(onPresentScoreRate).toHaveBeenCalledExactlyOnceWith(expect.objectContaining({ id: 1001 }), 'playback');
});

test.each([
  ['while the previous one was playing', [1002]],
  ['just before the previous one stopped', [1001, 1002]],
])('no rating is requested for a score that was opened %s', (_, ids) => {
  // In the first case playback starts before the hook mounts, so the hook has no id of a played
  // score to match 1002.
  if (ids.length === 1) store.dispatch(setPlaybackStatus(STATE_PLAYING));
  mockOpenScore({ id: ids[0]! });
  renderScore();
  if (ids.length > 1) act(() => void store.dispatch(setPlaybackStatus(STATE_PLAYING)));
  // One `act` lets the hook see the new score and the stop in the same render. In the second case
  // it compares 1002 with the played 1001.
  act(() => {
    mockOpenScore({ id: 1002 });
    store.dispatch(setPlaybackStatus(STATE_STOPPED));
  });
  expect(onPresentScoreRate).not.toHaveBeenCalled();
});

test('opening the third score of a session asks for an app review, unless the user was asked recently', async () => {
  const isReviewRequestedInSession = () => {
    store.dispatch(scoreStoreChunk.actions.setOpenScorePerSessionCount(0));
    clearDeviceCalls();
    const { unmount } = renderScore();
    // Separate renders are needed again: the hook reacts only to a step from 2 to 3, not to a jump
    // from 0 to 3.
    for (let count = 0; count < 3; count++) act(() => void store.dispatch(incrementOpenScoreCount()));
    unmount();
    return getDeviceCalls().some(({ api }) => api === 'StoreReview.request');
  };
  mockOpenScore({ id: 1001 });
  expect(isReviewRequestedInSession()).toBe(true);
  // Declining doesn't matter for the interval, which starts when the review is requested.
  fireEvent.click(await screen.findByTestId('device-review-later'));
  expect(isReviewRequestedInSession()).toBe(false);
  // The event is reported before the check of the interval, so the session without a request
  // counts too.
  expect(getReportedTitles().filter((title) => title === 'Rate: open 3rd score in session')).toHaveLength(2);

  store.dispatch(reviewAppStoreChunk.actions.nullify());
  expect(isReviewRequestedInSession()).toBe(true);
});
