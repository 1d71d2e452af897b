/*
 * Runs the thunks for uploaded scores against the test service and checks both the resulting list
 * in the store and the queries that the service has logged. Anna is signed in before each test, so
 * her uploads can load as "my scores" and also through her user ID.
 */
import { beforeEach, expect, test } from 'vitest';
import { changeLibrarySearchText } from '@/legacy/library';
import { getMyScores, getUserScoresLoadingStatus } from '@/legacy/userScores';
import { signIn, resetApp } from '@/modules/startedApp.test.setup';
import { getStoreValue, store } from '@/store';
import { callTestControl, getLoggedRequests } from '../../../service/testClient';
import { loadMoreMyScores, setSortingForMyScores, updateMyScores, updateUserScores } from './userScoresThunks';

const annaId = 1;
const path = '/v2/collection/uploaded';
const { dispatch } = store;

const getIds = () => getStoreValue(getMyScores).items.map(({ id }) => id);
const getQueries = async () => (await getLoggedRequests(path)).map(({ query }) => query);

// The search text is cleared explicitly, so that text from an earlier test can't filter the
// uploads of the next one.
beforeEach(async () => {
  await resetApp();
  dispatch(changeLibrarySearchText(''));
  await signIn(annaId);
});

test('uploads load in pages of 15, and no request follows the last page', async () => {
  await dispatch(updateMyScores());
  // Anna's 32 uploads fill pages of 15, 15 and 2. The first call above loads page 1, and this loop
  // asks for pages 2 and 3 and then once more, which must not cause a fourth request.
  for (let index = 0; index < 3; index++) await dispatch(loadMoreMyScores());
  expect(getIds()).toHaveLength(32);
  expect(await getQueries()).toHaveLength(3);
});

test('the selected order and search text apply to uploads in the Library, but not on a profile', async () => {
  dispatch(setSortingForMyScores('views', 'asc'));
  dispatch(changeLibrarySearchText('walk'));
  await dispatch(updateMyScores());
  const ids = getIds();
  await dispatch(updateUserScores(annaId));
  expect(getIds()).toEqual(ids);
  // The requests are logged in the order of the calls: first the Library's, then the profile's.
  // Both concern the same user, so the queries differ only because of the list they are for.
  const [libraryQuery, profileQuery] = await getQueries();
  expect(libraryQuery).toMatchObject({ sort: 'views_asc', text: 'walk' });
  expect(profileQuery).toMatchObject({ sort: 'date_updated_desc' });
  expect(profileQuery).not.toHaveProperty('text');
});

test('loading another page continues the same list, even if the search text has changed', async () => {
  await dispatch(updateMyScores());
  dispatch(changeLibrarySearchText('zz'));
  await dispatch(loadMoreMyScores());
  // The 30 items are two pages of the unfiltered list. The changed text takes effect when
  // `updateMyScores` runs again.
  expect(getIds()).toHaveLength(30);
});

test('reloading uploads keeps the loaded pages, but a new sort order starts with the first page', async () => {
  await dispatch(updateMyScores());
  await dispatch(loadMoreMyScores());
  await dispatch(updateMyScores());
  expect(getIds()).toHaveLength(30);
  // Changing the order only stores it. The reload below then has a query that differs from that of
  // the 30 loaded scores, so it starts over with 15.
  dispatch(setSortingForMyScores('views', 'asc'));
  await dispatch(updateMyScores());
  expect(getIds()).toHaveLength(15);
});

test('a failed reload keeps the list and ends the loading state', async () => {
  await dispatch(updateMyScores());
  await callTestControl('next', { path, status: 500 });
  await dispatch(updateMyScores());
  expect(getIds()).toHaveLength(15);
  expect(getStoreValue(getUserScoresLoadingStatus)).toBe(false);
});
