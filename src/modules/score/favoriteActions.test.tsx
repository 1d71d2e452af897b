/*
 * Taps the heart through the real thunk and checks the open score, the list of favorites, the
 * toasts and the rating event against the test service. The heart changes at once, but the list
 * only after the response. That's why the tests read the heart directly after a tap and wait for
 * the rest. Tests start as a guest and sign in themselves if they need a user.
 */
import { render, screen, waitFor } from '@testing-library/react';
import { beforeEach, expect, test, vi } from 'vitest';
import { getFavoritesScores } from '@/legacy/favoriteScores';
import { changeActionSheetFilters, getActionSheetModalStatus, openActionSheet } from '@/legacy/settings';
import { authStoreChunk } from '@/modules/auth/authStoreChunk';
import { authThunks } from '@/modules/auth/authThunks';
import { favoritesThunks } from '@/modules/favorites/favoritesThunks';
import { Screen } from '@/modules/navigation/screenNames';
import { mockCurrentScreen, getReportedTitles, mockOpenScore, signIn, resetApp } from '@/modules/startedApp.test.setup';
import { getStoreValue, store } from '@/store';
import { appEventsEmitter } from '@/system';
import { NewAlertNotifications, SafeAreaProvider } from '@/ui';
import { callTestControl, getLoggedRequests } from '../../../service/testClient';
import { toggleFavoriteAndRateScore } from './favoriteActions';
import type { ScoreRecord } from './scoreRecord';
import { performGetScoreInfoRequest } from './scoreServices';
import { scoreStoreChunk } from './scoreStoreChunk';

const getIsFavorite = () => getStoreValue(scoreStoreChunk.props.getCurrentScore)?.isFavorite;
/**
 * Resolves once the change has started, not when the service has answered, so the final state
 * needs `waitFor`.
 */
const toggleFavorite = (score: ScoreRecord) => store.dispatch(toggleFavoriteAndRateScore(score));
const getFavoriteIds = () => getStoreValue(getFavoritesScores).map(({ id }) => id);

/**
 * The returned score is a snapshot: its `isFavorite` doesn't follow later taps. Tests pass it on
 * purpose to later toggles.
 */
async function openScore(id: number) {
  const { score } = await performGetScoreInfoRequest(id, 'ONLINE');
  mockOpenScore(score);
  return score;
}

const onPresentScoreRate = vi.fn();
appEventsEmitter.on('presentScoreRate', onPresentScoreRate);

beforeEach(async () => {
  await resetApp();
  onPresentScoreRate.mockClear();
  // Toasts can be found by their text only while this component is rendered.
  render(<NewAlertNotifications />, { wrapper: SafeAreaProvider });
});

test('a new favorite shows at once, and only the first one of a session asks for a rating', async () => {
  await signIn(1);
  const firstScore = await openScore(1009);
  await toggleFavorite(firstScore);
  // The heart is already full while the list is still empty, because the response hasn't arrived.
  expect([getIsFavorite(), getFavoriteIds()]).toEqual([true, []]);
  await waitFor(() => expect(getFavoriteIds()).toEqual([1009]));
  await waitFor(() => expect(onPresentScoreRate).toHaveBeenCalledWith(firstScore, 'favorite'));

  await toggleFavorite(await openScore(1011));
  // An add ends in either a toast or a rating request. Waiting for the toast proves that the
  // second add has finished before the calls are counted.
  expect(await screen.findByText('Score was added to Favorites')).toBeTruthy();
  expect(onPresentScoreRate).toHaveBeenCalledOnce();

  // Score 1011 is open now and `firstScore` still says it isn't a favorite, so the thunk has to
  // find it in the list of favorites to remove it.
  await toggleFavorite(firstScore);
  expect(await screen.findByText('Removed from favorites')).toBeTruthy();
  expect([getFavoriteIds(), favoritesThunks.isInFavorites(firstScore)]).toEqual([[1011], false]);
  // One removal reports two events with this title.
  expect(getReportedTitles().filter((title) => title === 'Favorites: remove')).toHaveLength(2);
});

test('a favorite that is saved after the user has left the score neither asks for a rating nor closes another sheet', async () => {
  await signIn(1);
  await toggleFavorite(await openScore(1009));
  // The user leaves and another sheet opens while the request is under way. The toast below marks
  // its end, after which that sheet must still be open.
  mockCurrentScreen(Screen.autoGradeOnboardingScreen);
  openActionSheet(changeActionSheetFilters());
  expect(await screen.findByText('Score was added to Favorites')).toBeTruthy();
  expect([onPresentScoreRate.mock.calls, getStoreValue(getActionSheetModalStatus)]).toEqual([[], true]);
});

// 1009 starts with an empty heart and 1007 with a full one, so both adding and removing are
// covered.
test.each([
  [1009, false],
  [1007, true],
])('the heart of score %d changes back if the request fails', async (id, isFavorite) => {
  await signIn(1);
  const score = await openScore(id);
  await callTestControl('next', { path: '/v2/collection/favorites', status: 500 });
  await toggleFavorite(score);
  // Read before the failure arrives, so the heart still shows the tapped state.
  expect(getIsFavorite()).toBe(!isFavorite);
  await waitFor(() => expect(getIsFavorite()).toBe(isFavorite));
});

test.each([
  { taps: 2, isFirstRejected: false, isFavorite: false },
  { taps: 3, isFirstRejected: false, isFavorite: true },
  { taps: 2, isFirstRejected: true, isFavorite: false },
])(
  'after $taps quick taps on the heart, the app and the service agree (first request rejected: $isFirstRejected)',
  async ({ taps, isFirstRejected, isFavorite }) => {
    await signIn(1);
    const score = await openScore(1009);
    if (isFirstRejected) await callTestControl('next', { path: '/v2/collection/favorites', status: 500 });
    // The taps don't wait for each other and share one snapshot, so each has to look up the
    // current heart. Two taps end empty, three end full.
    await Promise.all(Array.from({ length: taps }, () => toggleFavorite(score)));
    expect(getIsFavorite()).toBe(taps % 2 === 1);
    // Two taps end where they began, so without this wait the check below could pass before the
    // requests have arrived.
    await waitFor(async () => expect(await getLoggedRequests('/v2/collection/favorites')).toHaveLength(taps));
    // The app's heart is read first, because `openScore` then replaces the open score with the
    // service's version.
    await waitFor(async () =>
      expect([getIsFavorite(), (await openScore(1009)).isFavorite]).toEqual([isFavorite, isFavorite]),
    );
  },
);

test('removing a favorite and adding it back with two quick taps shows no toast about the removal', async () => {
  await signIn(1);
  const score = await openScore(1002);
  // 1002 starts as a favorite. When its removal is answered, the heart is full again, so
  // `updateFavorite` resolves to false and the toast is skipped.
  await Promise.all([toggleFavorite(score), toggleFavorite(score)]);
  // The rating request comes from the second tap and shows that the add has been accepted.
  await waitFor(() => expect(onPresentScoreRate).toHaveBeenCalledOnce());
  expect(screen.queryByText('Removed from favorites')).toBeNull();
});

test('a guest’s heart is saved after the sign-in, and undone if they close the sign-in modal', async () => {
  const score = await openScore(1001);
  await toggleFavorite(score);
  expect([getIsFavorite(), getStoreValue(authStoreChunk.props.getIsVisible)]).toEqual([true, true]);
  // Closing the modal ends the wait in `showGuestsHeart`. As nobody has signed in, the heart is
  // emptied.
  store.dispatch(authThunks.closeAuthModal());
  await waitFor(() => expect(getIsFavorite()).toBe(false));

  await toggleFavorite(score);
  await signIn(1);
  store.dispatch(authStoreChunk.actions.setIsVisible(false));
  expect(getIsFavorite()).toBe(true);
  // The add is still stored as the modal's action after the sign-in. Calling it here sends the
  // request, and the score reaches the list.
  getStoreValue(authStoreChunk.props.getModalAction)!();
  await waitFor(() => expect(getFavoriteIds()).toEqual([1001]));
});
