/*
 * Checks the list of favorites through its thunks, with the store and a test service that logs
 * requests. User 1 has 22 favorites, 20 on the first page and 2 on the second, and the expected
 * lengths follow from that. The tests change the list, the replies or the session between page
 * loads, and then compare the listed ids. `resetApp` runs before each test.
 */
import { beforeEach, expect, test } from 'vitest';
import { getFavoriteScoresState, getFavoritesScores } from '@/legacy/favoriteScores';
import { sessionThunks } from '@/modules/auth/sessionThunks';
import { holdResponse } from '@/modules/holdResponse.test.setup';
import { signIn, resetApp } from '@/modules/startedApp.test.setup';
import { getStoreValue, store } from '@/store';
import { callTestControl, getLoggedRequestFields, send, createAccessToken } from '../../../service/testClient';
import { favoritesThunks, loadRemainingFavorites } from './favoritesThunks';

const { dispatch } = store;
const { addToFavorites, fetchFavorites, isInFavorites, loadMoreFavorites, removeFromFavorites } = favoritesThunks;
const path = '/v2/collection/favorites';
const getIds = () => getStoreValue(getFavoritesScores).map(({ id }) => id);

beforeEach(resetApp);

test('favorites are loaded in the selected order, each page once, and not at all for a guest', async () => {
  // Runs before the sign-in and must send nothing; the log below has just the two pages of the
  // signed-in user.
  await dispatch(fetchFavorites());
  await signIn(1);
  favoritesThunks.sortFavorites('title', 'desc');
  await dispatch(fetchFavorites());
  await Promise.all([dispatch(loadMoreFavorites()), dispatch(loadMoreFavorites())]);
  // Both pages are loaded, so this call must not request a third.
  await dispatch(loadMoreFavorites());
  expect(await getLoggedRequestFields('GET /collection/favorites')).toMatchObject(
    ['1', '2'].map((page) => ({ page, sort: 'title_desc' })),
  );
  expect(getIds()).toHaveLength(22);
});

test('after a favorite is added or removed, the next page neither repeats nor skips any', async () => {
  await signIn(1);
  await dispatch(fetchFavorites());
  // The added favorite makes 23 and can push a listed score onto page 2, where it would be
  // repeated.
  await dispatch(addToFavorites({ id: 1008 }));
  await dispatch(loadMoreFavorites());
  expect([getIds().length, new Set(getIds()).size]).toEqual([23, 23]);

  await dispatch(fetchFavorites());
  await dispatch(removeFromFavorites({ id: 1008 }));
  // Read after the first removal, so the index refers to the shortened list. Two removals from 23
  // leave 21, and the scores that moved up to page 1 must not be missed.
  await dispatch(removeFromFavorites({ id: getIds()[5]! }));
  await loadRemainingFavorites();
  expect(getIds()).toHaveLength(21);
});

test('adding a favorite that the account already has doesn’t list it twice', async () => {
  // Taken from page 2, so the first page can't reveal that the score is already a favorite. The
  // list must still end with 22 different ids.
  const [existingFavorite] = (await send('GET /collection/favorites', { page: 2 }, await createAccessToken(1))).body
    .items;
  await signIn(1);
  await Promise.all([dispatch(fetchFavorites()), dispatch(addToFavorites(existingFavorite.score))]);
  await loadRemainingFavorites();
  expect([getIds().length, new Set(getIds()).size]).toEqual([22, 22]);
});

test('an invalid score is left out, and the next page still loads', async () => {
  const { body } = await send('GET /collection/favorites', {}, await createAccessToken(1));
  // A score with nothing but an id is invalid, so page 1 yields 19 scores, and page 2 adds its 2.
  const items = body.items.with(0, { score: { id: 7 } });
  await signIn(1);
  await callTestControl('next', { path, times: 2, where: { page: '1' }, body: JSON.stringify({ ...body, items }) });
  await dispatch(fetchFavorites());
  expect(getIds()).toHaveLength(19);
  await dispatch(loadMoreFavorites());
  expect(getIds()).toHaveLength(21);
});

test('a score that isn’t in the loaded favorites is a favorite if its record says so, unless the user has removed it', async () => {
  await signIn(1);
  await dispatch(fetchFavorites());
  const [loadedScore, unloadedScore] = [{ id: getIds()[0]! }, { id: 1, isFavorite: true }];
  expect([loadedScore, unloadedScore, { id: 2 }].map(isInFavorites)).toEqual([true, true, false]);

  await dispatch(removeFromFavorites(loadedScore));
  // The score's record still calls it a favorite, but `removedIds` takes precedence over the
  // record.
  expect(isInFavorites({ ...loadedScore, isFavorite: true })).toBe(false);
  await dispatch(addToFavorites(loadedScore));
  expect(isInFavorites({ id: loadedScore.id })).toBe(true);
});

// An error status and a reply without `items` must have the same effect. Two replies are replaced,
// for the reload and for the next page.
test.each([{ status: 500 }, { body: '{}' }])('the response %o leaves the favorites unchanged', async (response) => {
  await signIn(1);
  await dispatch(fetchFavorites());
  const previousState = getStoreValue(getFavoriteScoresState);
  await callTestControl('next', { path, ...response, times: 2 });
  await dispatch(fetchFavorites());
  await dispatch(loadMoreFavorites());
  expect(getStoreValue(getFavoriteScoresState)).toEqual(previousState);
});

test('favorites that arrive after a sign-out are dropped', async () => {
  await signIn(1);
  const { arrived, release } = holdResponse('collection/favorites');
  void dispatch(fetchFavorites());
  // Without this wait, the sign-out could come before the request has reached the service, and no
  // late reply would be tested.
  await arrived;
  await dispatch(sessionThunks.logout());
  await release();
  expect(getStoreValue(getFavoriteScoresState)).toMatchObject({ scores: { items: [] }, isLoading: false });
});
