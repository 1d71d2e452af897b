/*
 * Counts the `presentScoreRate` events that reach a spy, to check when the rating sheet opens. One
 * test covers the app's own prompt with its conditions, the other the user's request, which skips
 * them.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { authStoreChunk } from '@/modules/auth/authStoreChunk';
import { getReportedTitles, mockOpenScore, signIn, resetApp } from '@/modules/startedApp.test.setup';
import { getStoreValue, store } from '@/store';
import { appEventsEmitter } from '@/system';
import { showRateScore, tryShowExperimentalRateScoreModal } from './ratingPrompt';

const onPresentScoreRate = vi.fn();
appEventsEmitter.on('presentScoreRate', onPresentScoreRate);

/**
 * Scores get id 7, the one in front, unless they bring their own.
 */
const promptForRating = (...scores: object[]) =>
  scores.forEach((score) => store.dispatch(showRateScore({ id: 7, ...score }, 'share')));

beforeEach(async () => {
  await resetApp();
  onPresentScoreRate.mockClear();
});

test('the app asks signed-in users once per session to rate an open, unrated score of another user', async () => {
  mockOpenScore({ id: 7 });
  promptForRating({ authorId: 2 });
  await signIn(1);
  // Each score breaks one condition: the user's own, already rated, not in front.
  promptForRating({ authorId: 1 }, { authorId: 2, userRating: 4 }, { id: 8, authorId: 2 });
  expect(onPresentScoreRate).not.toHaveBeenCalled();
  promptForRating({ authorId: 2 }, { authorId: 2 });
  expect(onPresentScoreRate.mock.calls).toEqual([[{ id: 7, authorId: 2 }, 'share']]);
});

test('users can open the rating sheet even for a score that they have rated, but guests must sign in first', async () => {
  const score = { id: 7, userRating: 4 };
  mockOpenScore(score);
  // Running all timers makes sure that the sheet isn't merely delayed when the check below finds
  // no call.
  vi.useFakeTimers();
  store.dispatch(tryShowExperimentalRateScoreModal());
  vi.runAllTimers();
  vi.useRealTimers();
  expect(onPresentScoreRate).not.toHaveBeenCalled();
  expect(getReportedTitles()).toEqual(['Score: rating autorization show']);
  // Runs the action stored for after sign-in, which causes the first of the two calls expected
  // below.
  getStoreValue(authStoreChunk.props.getModalAction)!();

  await signIn(1);
  store.dispatch(tryShowExperimentalRateScoreModal());
  expect(onPresentScoreRate.mock.calls).toEqual([
    [score, 'score_details'],
    [score, 'score_details'],
  ]);
});
