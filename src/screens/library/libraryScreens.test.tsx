/*
 * Tests the library, favorites, uploads and orders screens together with the store, the navigation
 * and a test service. openScreen signs a user in if needed and renders the stack of screens.
 * callTestControl makes the next request to a path fail, holdResponse delays a reply, and
 * getLoggedRequests shows what was really sent, so the tests can check the requests as well as the
 * rows. beforeEach resets the app, since the store and the platform object are shared by all
 * tests.
 */
import { View } from 'react-native';
import { act, screen, waitFor, within } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { platform } from '@/core';
import { getFavoritesLoadingStatus, getFavoritesScores } from '@/legacy/favoriteScores';
import { getLibrarySearchText } from '@/legacy/library';
import { getActionSheetModalItems } from '@/legacy/settings';
import { getMyScores } from '@/legacy/userScores';
import { authStoreChunk } from '@/modules/auth/authStoreChunk';
import { favoritesThunks } from '@/modules/favorites/favoritesThunks';
import { holdResponse } from '@/modules/holdResponse.test.setup';
import { NavigationService } from '@/modules/navigation/NavigationService';
import { Screen, type ScreenName } from '@/modules/navigation/screenNames';
import { renderScreens } from '@/modules/render.test.setup';
import { createOfflineScoreModel } from '@/modules/score/saved/offlineScore';
import { songbookStoreChunk } from '@/modules/score/saved/songbookStoreChunk';
import { getReportedTitles, setConnected, signIn, resetApp } from '@/modules/startedApp.test.setup';
import { getStoreValue, store } from '@/store';
import { callTestControl, getLoggedRequests } from '../../../service/testClient';
import { fillField } from '../../../tools/fillField';
import ScreenFavorites from './ScreenFavorites';
import ScreenLibrary from './ScreenLibrary';
import ScreenMyScores from './ScreenMyScores';
import SongbookOrdersScreen from './SongbookOrdersScreen';

/**
 * In these tests annaId is the account with favorites, uploads and sets, and doraId is the one
 * whose lists are empty.
 */
const [annaId, doraId] = [1, 5];
/**
 * The screens at the end are empty views, because the tests only check that their route is
 * reached.
 */
const screens = [
  { name: Screen.libraryMain, component: ScreenLibrary },
  { name: Screen.myProfileFavorites, component: ScreenFavorites },
  { name: Screen.mySheetmusic, component: ScreenMyScores },
  { name: Screen.songBookOrders, component: SongbookOrdersScreen },
  ...[Screen.score, Screen.searchCourses, Screen.ebooksFavoriteScreen, Screen.profileSet, Screen.songBook].map(
    (name) => ({ name, component: View }),
  ),
];

const getRouteName = () => NavigationService.getEventSource().routeName;
/**
 * Gives one value per logged request, and undefined where a request didn't have the field. Tests
 * can therefore compare two fields of the same request by index.
 */
const getSentValues = async (path: string, fieldName: string) =>
  (await getLoggedRequests(`/v2${path}`)).map(({ query }) => query[fieldName]);
const enterText = (text: string) => fillField(screen.getByRole('textbox'), text);

/**
 * The sign-in comes first, so that the screen mounts with the user already known. The sort moves
 * the requested screen to the front: compared with another one it gives 0 - 1 = -1, and two others
 * give 0 and keep their order. toSorted works on a copy, so the shared array stays as it is for
 * the next test.
 */
async function openScreen(screenName: ScreenName, userId?: number) {
  if (userId) await signIn(userId);
  return renderScreens(screens.toSorted((a, b) => Number(b.name === screenName) - Number(a.name === screenName)));
}

async function sortBy(order: string) {
  await userEvent.click(await screen.findByRole('button', { name: 'Sort by' }));
  const rows = getStoreValue(getActionSheetModalItems) as { text: string; onPress: () => void }[];
  act(() => rows.find(({ text }) => text === order)!.onPress());
}

beforeEach(async () => {
  // On a tablet the favorites screen keeps its search bar even without scores, which would break
  // the test that expects none.
  platform.isTablet = false;
  await resetApp();
});

test.each([
  ['Scores you have added to Favorites', Screen.myProfileFavorites],
  ['Courses you have added to Favorites', Screen.searchCourses],
  ['Songbooks you have added to Favorites', Screen.ebooksFavoriteScreen],
  ['Scores you have uploaded to the Vellora website', Screen.mySheetmusic],
  ['My sets', Screen.profileSet],
])('"%s" asks a guest to sign in, and then opens %s', async (rowText, routeName) => {
  await openScreen(Screen.libraryMain);
  expect(screen.queryByRole('textbox')).toBeNull();
  await userEvent.click(screen.getByText(rowText));
  // The guest must still be on the library screen, now with the sign-in in front of it.
  expect([getRouteName(), getStoreValue(authStoreChunk.props.getIsVisible)]).toEqual([Screen.libraryMain, true]);
  await act(() => signIn(annaId));
  // Calls the action that was stored when the guest tapped the row. It has to lead to the list
  // that the guest asked for.
  act(getStoreValue(authStoreChunk.props.getModalAction)!);
  expect(getRouteName()).toBe(routeName);
});

test('the library shows counts after a sign-in, and a sign-out clears them and the search', async () => {
  await openScreen(Screen.libraryMain);
  await act(() => signIn(annaId));
  await screen.findByRole('button', { name: /^My sets.*25$/ });
  await screen.findByText('Recent favorites');
  // Gives the sign-out a search to clear.
  await enterText('walk');
  act(() => void store.dispatch(authStoreChunk.actions.resetAuth()));
  // \D* allows no digit after the name, so the count must be gone. That the row is found at all
  // shows that the text was cleared, because the rows are hidden during a search.
  expect(screen.getByRole('button', { name: /^My sets\D*$/ })).toBeTruthy();
});

test('a search shows matches in the user’s lists immediately, and queries the catalog after a pause', async () => {
  store.dispatch(songbookStoreChunk.actions.setScores([createOfflineScoreModel({ id: 7, title: 'Cakewalk' })]));
  await openScreen(Screen.libraryMain, doraId);
  // Replaced only after the screen has been opened, so that the sign-in and the first render run
  // on real time.
  vi.useFakeTimers();
  onTestFinished(() => void vi.useRealTimers());
  await enterText('wal');
  expect(screen.getByRole('heading', { name: /^In Songbook 1/ })).toBeTruthy();
  // One millisecond before the delay of 500 ms ends, another letter is typed. This restarts the
  // delay, so "wal" is not sent, and "walk" is sent after 500 ms more.
  act(() => void vi.advanceTimersByTime(499));
  await enterText('walk');
  act(() => void vi.advanceTimersByTime(500));
  // The reply and the polling of findByRole need real timers again.
  vi.useRealTimers();
  await screen.findByRole('heading', { name: /^Everywhere \d/ });
  expect(await getSentValues('/score/search', 'text')).toEqual(['walk']);
});

test('the search finds saved scores offline, and offers to upload a file if nothing matches', async () => {
  store.dispatch(songbookStoreChunk.actions.setScores([createOfflineScoreModel({ id: 7, title: 'Cakewalk' })]));
  setConnected(false);
  await openScreen(Screen.libraryMain, doraId);
  await enterText('tango');
  // Directly after typing, the search is still pending, so it is too early to say that nothing
  // matches.
  expect(screen.queryByRole('button', { name: 'Upload now' })).toBeNull();
  await screen.findByRole('button', { name: 'Upload now' });
  await enterText('cake');
  await userEvent.click(await screen.findByText('Cakewalk'));
  expect(getRouteName()).toBe(Screen.score);
});

test('a failed search of the catalog can be retried, and runs again when the network is back', async () => {
  const findCatalogHeading = () => screen.findByRole('heading', { name: /^Everywhere \d/ });
  await openScreen(Screen.libraryMain, doraId);
  // Only the next request to this path fails, so the retry gets a normal reply.
  await callTestControl('next', { path: '/v2/score/search', status: 500 });
  await enterText('walk');
  await userEvent.click(await screen.findByRole('button', { name: 'Try again' }));
  await findCatalogHeading();

  act(() => void setConnected(false));
  // Offline, the catalog can't be queried, and nothing on the device matches. Once the network is
  // back, the same text must be searched for without any action by the user.
  await enterText('snow');
  await screen.findByRole('button', { name: 'Upload now' });
  act(() => void setConnected(true));
  await findCatalogHeading();

  // With a match on the device, a failure of the catalog must not hide that match.
  store.dispatch(songbookStoreChunk.actions.setScores([createOfflineScoreModel({ id: 7, title: 'Cakewalk' })]));
  await callTestControl('next', { path: '/v2/score/search', status: 500 });
  await enterText('cake');
  await userEvent.click(await screen.findByRole('button', { name: 'Try again' }));
  expect(screen.getByText('Cakewalk')).toBeTruthy();
});

test('choosing the same order twice sorts the favorites only once, and their search runs on the device', async () => {
  const { unmount } = await openScreen(Screen.myProfileFavorites, annaId);
  await sortBy('By title A - Z');
  await sortBy('By title A - Z');
  await waitFor(async () => expect(await getSentValues('/collection/favorites', 'sort')).toContain('title_asc'));
  const [pages, sorts] = [
    await getSentValues('/collection/favorites', 'page'),
    await getSentValues('/collection/favorites', 'sort'),
  ];
  // Further pages repeat the order of the first, so only the first pages are counted. One belongs
  // to the initial load and one to the new order; if the second choice had loaded the list again,
  // there would be a third entry.
  expect(sorts.filter((_, index) => pages[index] === '1')).toEqual(['date_added_desc', 'title_asc']);
  expect(getReportedTitles()).toContain('Favorites: sort change');

  await enterText('no such title');
  await screen.findByText('Alas, nothing was found.');
  unmount();
  // This text in the store belongs to the search of the uploads. A search of the favorites must
  // leave it empty.
  expect(getStoreValue(getLibrarySearchText)).toBe('');
});

test('each list keeps its own search while another one is open above it', async () => {
  // The same screen can be in the stack twice, and the last element with its name is the one on
  // top.
  const getTopScreen = (name: ScreenName) => within(screen.getAllByTestId(name).at(-1)!);
  // A row with neither word gives undefined but still counts, so the length tells whether the full
  // list is shown.
  const getTitles = (name: ScreenName) =>
    getTopScreen(name)
      .queryAllByTestId('score-row')
      .map(({ textContent }) => /Snow|Walk/.exec(textContent)?.[0]);
  async function search(name: ScreenName, text: string, title: string) {
    await fillField(await getTopScreen(name).findByRole('textbox'), text);
    await waitFor(() => expect(getTitles(name)).toEqual([title]));
  }

  await openScreen(Screen.mySheetmusic, annaId);
  await search(Screen.mySheetmusic, 'snow', 'Snow');
  act(() => NavigationService.navigate(Screen.myProfileFavorites));
  await waitFor(() => expect(getTitles(Screen.myProfileFavorites).length).toBeGreaterThan(2));
  await search(Screen.myProfileFavorites, 'walk', 'Walk');
  // Opens the uploads a second time above the first. This instance has no text of its own, so it
  // must show the full list and not the result for "snow".
  act(() => NavigationService.navigate(Screen.mySheetmusic));
  await waitFor(() => expect(getTitles(Screen.mySheetmusic).length).toBeGreaterThan(2));

  act(() => void NavigationService.goBack());
  expect(getTitles(Screen.myProfileFavorites)).toEqual(['Walk']);
  act(() => void NavigationService.goBack());
  await waitFor(() => expect(getTitles(Screen.mySheetmusic)).toEqual(['Snow']));
  // Both instances of the uploads share one list and one search text in the store. Back on the
  // first instance, the search has to be sent again, and this check shows that the store holds its
  // single result too, not just the screen.
  await waitFor(() => expect(getStoreValue(getMyScores).items).toHaveLength(1));
});

test('uploads are searched from the third letter on, and changing the order keeps the search', async () => {
  await openScreen(Screen.mySheetmusic, annaId);
  await screen.findByRole('textbox');
  // "x" and "xy" are below the minimum of three letters, so "xyz" is the first text to be sent.
  for (const text of ['x', 'xy', 'xyz']) await enterText(text);
  await screen.findByText(/^Sorry, we couldn't find any matches/);
  await sortBy('By views (highest first)');
  await waitFor(async () => expect(await getSentValues('/collection/uploaded', 'sort')).toContain('views_desc'));
  // filter drops the requests without a text, such as the first load. The two that remain are the
  // search itself and its repetition in the new order.
  expect((await getSentValues('/collection/uploaded', 'text')).filter(Boolean)).toEqual(['xyz', 'xyz']);
});

test('the user can delete a search without results and type another one', async () => {
  await openScreen(Screen.mySheetmusic, annaId);
  await screen.findAllByTestId('score-row');
  await enterText('xyz');
  await screen.findByText(/^Sorry, we couldn't find any matches/);
  // Holds back the full list that is requested once the text is deleted. In the meantime there are
  // no scores and no text, which is when the search bar could disappear.
  const response = holdResponse('/collection/uploaded');
  // Presses Backspace three times to delete "xyz" and goes on typing into the focused field. If
  // the bar were mounted anew in between, it would lose the focus, and "snow" would not arrive.
  await userEvent.keyboard('{Backspace>3/}snow');
  expect(screen.getByRole('textbox')).toHaveProperty('value', 'snow');
  await response.release();
  await waitFor(() => expect(screen.getAllByTestId('score-row')).toHaveLength(1));
});

test.each([
  [Screen.myProfileFavorites, '/collection/favorites', 'By title A - Z'],
  [Screen.mySheetmusic, '/collection/uploaded', 'By views (highest first)'],
])('%s offers to try again if sorting fails', async (name, path, order) => {
  await openScreen(name, annaId);
  const getFirstRow = async () => (await screen.findAllByTestId('score-row'))[0]!.textContent;
  // Remembered so that the end of the test can tell the new order from the old one: a different
  // first row means that the retry loaded the sorted list.
  const initialRow = await getFirstRow();
  await callTestControl('next', { path: `/v2${path}`, status: 500 });
  await sortBy(order);
  await userEvent.click(await screen.findByRole('button', { name: 'Try again' }));
  await waitFor(async () => expect(await getFirstRow()).not.toBe(initialRow));
});

test.each([
  [Screen.myProfileFavorites, 'Add your favorites'],
  [Screen.mySheetmusic, 'Keep your scores on Vellora'],
  [Screen.songBookOrders, 'Scores offline!'],
])('%s without scores explains how to add some, and has no search bar', async (name, heading) => {
  await openScreen(name, doraId);
  await screen.findByRole('heading', { name: heading });
  expect(screen.queryByRole('textbox')).toBeNull();
});

test('the list of favorites doesn’t look empty while it loads', async () => {
  const response = holdResponse('/collection/favorites');
  await openScreen(Screen.myProfileFavorites, annaId);
  // Waits until the request has reached the service, so that the next check surely happens during
  // the load.
  await response.arrived;
  expect(screen.queryByText('Add your favorites')).toBeNull();
  await response.release();
  expect(await screen.findAllByTestId('score-row')).not.toEqual([]);
});

test.each([
  [Screen.myProfileFavorites, '/collection/favorites'],
  [Screen.mySheetmusic, '/collection/uploaded'],
])('%s offers to try again if its list fails to load', async (name, path) => {
  // Set up before the screen opens, so that it hits the first request for the list.
  await callTestControl('next', { path: `/v2${path}`, status: 500 });
  await openScreen(name, annaId);
  await userEvent.click(await screen.findByRole('button', { name: 'Try again' }));
  expect(await screen.findAllByTestId('score-row')).not.toEqual([]);
});

test('favorites that failed to load are loaded on the next visit, even if one was added in the meantime', async () => {
  const path = '/v2/collection/favorites';
  await callTestControl('next', { path, status: 500 });
  await openScreen(Screen.libraryMain, annaId);
  await waitFor(async () => expect(await getLoggedRequests(path)).toMatchObject([{ status: 500 }]));
  // The failed load must be over before the next step, or the added favorite could get mixed up
  // with it.
  await waitFor(() => expect(getStoreValue(getFavoritesLoadingStatus)).toBe(false));
  act(() => NavigationService.navigate(Screen.score));
  // Now the store has one favorite although the list was not loaded. If a list with any entries
  // were taken as complete, the others would stay missing.
  await act(() => store.dispatch(favoritesThunks.addToFavorites({ id: 1005, title: 'Kitchen Waltz' })));
  act(() => void NavigationService.goBack());
  await waitFor(() => expect(getStoreValue(getFavoritesScores).length).toBeGreaterThan(5));
  // GET leaves out the request that added the favorite. The two that remain are the failed load
  // and the one on the return to the library.
  expect(await getLoggedRequests(path, 'GET')).toHaveLength(2);
});

test('the library waits for the recent favorites before it shows its rows', async () => {
  vi.useFakeTimers({ toFake: ['setTimeout'] }); // so that the rows don't stop waiting after a second
  onTestFinished(() => void vi.useRealTimers());
  const response = holdResponse('/collection/favorites');
  await openScreen(Screen.libraryMain, annaId);
  await response.arrived;
  // The request has arrived but has no reply yet, so the rows have to stay hidden.
  expect(screen.queryByText('My sets')).toBeNull();
  await response.release();
  // findByText below polls with setTimeout, which must run for real again.
  vi.useRealTimers();
  await screen.findByText('My sets');
  expect(screen.getByText('Recent favorites')).toBeTruthy();
});

test('when the network is back, the library loads its counts, but shows favorites only on the next visit', async () => {
  for (const path of ['/collection/favorites', '/user/profile/statistics'])
    await callTestControl('next', { path: `/v2${path}`, status: 500 });
  await openScreen(Screen.libraryMain, annaId);
  // The row without a number shows that the counts have failed to load, so a number that appears
  // later comes from the new request.
  await screen.findByRole('button', { name: /^My sets\D*$/ });
  act(() => void setConnected(false));
  act(() => void setConnected(true));
  await screen.findByRole('button', { name: /^My sets.*25$/ });
  await waitFor(() => expect(getStoreValue(getFavoritesScores).length).toBeGreaterThan(5));
  // The favorites are in the store by now, but showing the block above the rows would push them
  // down under the user's finger. Leaving the screen and coming back makes it appear.
  expect(screen.queryByText('Recent favorites')).toBeNull();
  act(() => NavigationService.navigate(Screen.score));
  act(() => void NavigationService.goBack());
  await screen.findByText('Recent favorites');
});
