import { render, screen, waitFor } from '@testing-library/react';
import { beforeEach, expect, test, vi } from 'vitest';
import { getFavoritesScores } from '@/legacy/favoriteScores';
import { changeActionSheetFilters, changeActionSheetModalStatus, getActionSheetModalStatus } from '@/legacy/settings';
import { authStoreChunk } from '@/modules/auth/authStoreChunk';
import { authThunks } from '@/modules/auth/authThunks';
import { Screen } from '@/modules/navigation/screenNames';
import { coverScreen, reportedTitles, showScreen, signIn, startAnew } from '@/modules/startedApp.test.setup';
import { getStoreValue, store } from '@/store';
import { appEventsEmitter } from '@/system';
import { NewAlertNotifications, SafeAreaProvider } from '@/ui';
import { callTestControl, getLoggedRequests } from '../../../service/testClient';
import { toggleFavoriteAndRateScore } from './favoriteActions';
import type { ScoreRecord } from './scoreRecord';
import { performGetScoreInfoRequest } from './scoreServices';
import { scoreStoreChunk } from './scoreStoreChunk';

const getHeart = () => getStoreValue(scoreStoreChunk.props.getCurrentScore)?.isFavorite;
const toggle = (score: ScoreRecord) => store.dispatch(toggleFavoriteAndRateScore(score));
const ids = () => getStoreValue(getFavoritesScores).map(({ id }) => id);

async function open(id: number) {
  const { score } = await performGetScoreInfoRequest(id, 'ONLINE');
  showScreen(score);
  return score;
}

const askForRating = vi.fn();
appEventsEmitter.on('presentScoreRate', askForRating);

beforeEach(async () => {
  await startAnew();
  askForRating.mockClear();
  render(<NewAlertNotifications />, { wrapper: SafeAreaProvider });
});

test('a new favorite shows at once, and only the first one of a session asks for a rating', async () => {
  await signIn(1);
  const first = await open(1009);
  await toggle(first);
  expect([getHeart(), ids()]).toEqual([true, []]);
  await waitFor(() => expect(ids()).toEqual([1009]));
  await waitFor(() => expect(askForRating).toHaveBeenCalledWith(first, 'favorite'));

  await toggle(await open(1011));
  expect(await screen.findByText('Score was added to Favorites')).toBeTruthy();
  expect(askForRating).toHaveBeenCalledOnce();

  await toggle(first);
  expect(await screen.findByText('Removed from favorites')).toBeTruthy();
  expect([ids(), first.isFavorite]).toEqual([[1011], false]);
  expect(reportedTitles().filter((title) => title === 'Favorites: remove')).toHaveLength(2);
});

test('a favorite that is saved after the user has left the score neither asks for a rating nor closes another sheet', async () => {
  await signIn(1);
  await toggle(await open(1009));
  coverScreen(Screen.autoGradeOnboardingScreen);
  store.dispatch(changeActionSheetFilters());
  store.dispatch(changeActionSheetModalStatus(true));
  expect(await screen.findByText('Score was added to Favorites')).toBeTruthy();
  expect([askForRating.mock.calls, getStoreValue(getActionSheetModalStatus)]).toEqual([[], true]);
});

test.each([
  [1009, false],
  [1007, true],
])('the heart of score %d changes back if the request fails', async (id, isFavorite) => {
  await signIn(1);
  const score = await open(id);
  await callTestControl('next', { path: '/v2/collection/favorites', status: 500 });
  await toggle(score);
  expect(getHeart()).toBe(!isFavorite);
  await waitFor(() => expect(getHeart()).toBe(isFavorite));
});

test.each([
  { taps: 2, isRefused: false, end: false },
  { taps: 3, isRefused: false, end: true },
  { taps: 2, isRefused: true, end: false },
])(
  'after $taps quick taps on the heart, the app and the service agree (first request fails: $isRefused)',
  async ({ taps, isRefused, end }) => {
    await signIn(1);
    const score = await open(1009);
    if (isRefused) await callTestControl('next', { path: '/v2/collection/favorites', status: 500 });
    await Promise.all(Array.from({ length: taps }, () => toggle(score)));
    expect(getHeart()).toBe(taps % 2 === 1);
    await waitFor(async () => expect(await getLoggedRequests('/v2/collection/favorites')).toHaveLength(taps));
    await waitFor(async () => expect([getHeart(), (await open(1009)).isFavorite]).toEqual([end, end]));
  },
);

test('removing a favorite and adding it back with two quick taps shows no toast about the removal', async () => {
  await signIn(1);
  const score = await open(1002);
  await Promise.all([toggle(score), toggle(score)]);
  await waitFor(() => expect(askForRating).toHaveBeenCalledOnce());
  expect(screen.queryByText('Removed from favorites')).toBeNull();
});

test('a guest’s heart is saved after the sign-in, and undone if they close the sign-in modal', async () => {
  const score = await open(1001);
  await toggle(score);
  expect([getHeart(), getStoreValue(authStoreChunk.props.getIsVisible)]).toEqual([true, true]);
  store.dispatch(authThunks.closeAuthModal());
  await waitFor(() => expect(getHeart()).toBe(false));

  await toggle(score);
  await signIn(1);
  store.dispatch(authStoreChunk.actions.setIsVisible(false));
  expect(getHeart()).toBe(true);
  getStoreValue(authStoreChunk.props.getModalAction)!();
  await waitFor(() => expect(ids()).toEqual([1001]));
});
