/*
 * Renders the navigator inside the real startup containers and checks where the app starts, how
 * screens stack up, and what is reported and stored on the way. Tests navigate through
 * `NavigationService`, links or taps, then compare its state, the store and the page. The store,
 * the marketing storage and the event spy are shared, so they are reset before each test.
 */
import { Linking } from 'react-native';
import { act, cleanup, render, screen, waitFor } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { testHooks as device } from '@platform/testHooks';
import { changeActivityNotificationCount } from '@/legacy/activity';
import { changeActionSheetModalItems, getActionSheetModalStatus, openActionSheet } from '@/legacy/settings';
import { prepareApp } from '@/modules/app.test.setup';
import { authStoreChunk } from '@/modules/auth/authStoreChunk';
import { openAppLink } from '@/modules/links/linking';
import { marketingStorage } from '@/modules/marketing/marketingStorage';
import { marketingStoreChunk, tourId } from '@/modules/marketing/marketingStoreChunk';
import { NavigationService } from '@/modules/navigation/NavigationService';
import { navigationStoreChunk } from '@/modules/navigation/navigationStoreChunk';
import { Screen, type ScreenName } from '@/modules/navigation/screenNames';
import { setEventReporter } from '@/reporting';
import { getStoreValue, globalStorage, resetStoreState, store, StoreProvider } from '@/store';
import { createAccessToken } from '../../../service/testClient';
import { InitStoreChunksContainer } from '../startUp/InitStoreChunksContainer';
import { SetupApiContainer } from '../startUp/SetupApiContainer';
import '../wiring';
import { AppNavigator } from './AppNavigator';

/**
 * Vitest moves `vi.mock` calls above the imports, so the function they use has to be hoisted too.
 * The error makes the import of a screen fail, as if its code couldn't be downloaded.
 */
const failImport = vi.hoisted(() => () => {
  throw new Error('Failed to fetch dynamically imported module');
});
vi.mock('@/screens/ebooks/reader/EbookWebViewScreen', failImport);
vi.mock('@/screens/explore/hubs/ScreenHubs', failImport);

const reportEvent = vi.fn();
setEventReporter(reportEvent);
prepareApp();

const { dispatch } = store;
const getScreenNames = () => getStoreValue(navigationStoreChunk.getRoot);
const getEvents = (title: string) =>
  reportEvent.mock.calls.filter(([name]) => name === title).map(([, params]) => params as unknown);
const getTab = (name: string) => screen.getByRole('tab', { name });

/** Returns the name and params of each open screen above the tabs. */
function getOpenScreens() {
  // The last root route is the current navigator. The first route nested in it holds the tabs, so
  // `slice(1)` leaves what is open above them, the topmost screen last.
  const navigatorRoute = NavigationService.getState()?.routes.at(-1);
  return navigatorRoute?.state?.routes.slice(1).map(({ name, params }) => [name, params]);
}
/**
 * The async callback makes `act` also wait for pending promises, so that state updates are applied
 * before the next check.
 */
const navigate = (name: ScreenName, params?: object) => act(async () => NavigationService.navigate(name, params));
const goBack = () => act(async () => device.back());

/**
 * By default, waits for the tab bar. A test that starts with a tour or a link passes its own way
 * to find the first screen.
 */
async function renderApp(findFirstScreen = (): Promise<unknown> => screen.findByRole('tablist')) {
  render(
    <StoreProvider store={store}>
      <InitStoreChunksContainer>
        <SetupApiContainer>
          <AppNavigator />
        </SetupApiContainer>
      </InitStoreChunksContainer>
    </StoreProvider>,
  );
  await findFirstScreen();
  // Content can be on the page before the navigation state exists, and the tests need that state.
  await waitFor(() => expect(NavigationService.getState()).toBeDefined());
}

beforeEach(() => {
  dispatch(resetStoreState());
  reportEvent.mockClear();
  marketingStorage.clear();
  // Most tests are about the tabs, so the first tour counts as finished unless a test says
  // otherwise.
  marketingStorage.set('tourInstallshown', true);
});
afterEach(cleanup);

// An unfinished first tour wins over the start mode, as the second row shows. After it, `update`
// leads to the update tour unless the stored id equals `tourId`.
test.each([
  ['new users', false, 'general', 20240101, 'TourInstall'],
  ['new users who left the tour before an update', false, 'update', 20240101, 'TourInstall'],
  ['the first start of an update', true, 'update', 20240101, 'TourUpdate'],
  ['an update whose tour was already shown', true, 'update', tourId, 'App'],
  ['all other starts', true, 'general', 20240101, 'App'],
] as const)(
  'for %s, the app starts with the right navigator and can’t go back',
  async (_, hasFinishedTour, mode, lastTourId, routeName) => {
    marketingStorage.set('tourInstallshown', hasFinishedTour);
    dispatch(marketingStoreChunk.actions.setPartialFieldsCustom({ startMode: mode, tourUpdateId: lastTourId }));
    await renderApp(() => screen.findAllByTestId(routeName));
    expect(NavigationService.getState()?.routes.map(({ name }) => name)).toEqual([routeName]);
    // There is no earlier route, so nothing handles the request to go back.
    expect(NavigationService.goBack()).toBe(false);
  },
);

test('a screen opens on top of the others, even by a link, unless the same one is already on top', async () => {
  await renderApp();
  await navigate(Screen.score, { score: { id: 1001, title: 'Etude' } });
  await navigate(Screen.comments, { scoreId: 1001 });
  // Eight attempts, counting the calls of `navigate`, open six screens. The second link to score
  // 1002 is ignored, as is the last call, since user 8 is already on top. Score 1001 opens again,
  // because its first screen is further down.
  const links = ['score/1002', 'score/1002', 'user/7', 'score/1001', 'user/8'];
  for (const link of links) await act(async () => openAppLink(`vellora://${link}`));
  // The link gave no user name, so this also shows that an extra param doesn't make it a different
  // screen.
  await navigate(Screen.profileMain, { userId: 8, userName: 'ben' });

  const screenNames = ['ProfileMain', 'ScoreMain', 'ProfileMain', 'ScoreMain', 'Comments', 'ScoreMain'];
  // The expected names start at the top of the stack, in the order in which going back reveals
  // them, while the navigation state starts at the bottom.
  expect(getOpenScreens()?.map(([name]) => name)).toEqual(screenNames.toReversed());
  for (const name of screenNames) {
    expect(NavigationService.getEventSource().routeName).toBe(name);
    await goBack();
  }
  expect(getOpenScreens()).toEqual([]);
});

test('the invitation to sign in doesn’t cover the screen of a link, but waits for the Scores tab', async () => {
  globalStorage.delete('authShowedAfterMigration');
  vi.spyOn(Linking, 'getInitialURL').mockResolvedValueOnce('vellora://user/2');
  await renderApp(() => screen.findByRole('heading', { name: 'ben' }));
  // Wait for the tab's screen beneath the profile first. Otherwise the invitation could be absent
  // just because that screen isn't there yet.
  await screen.findByTestId('BrowseMain');
  expect(getStoreValue(authStoreChunk.props.getIsVisible)).toBe(false);
  await goBack();
  await waitFor(() => expect(getStoreValue(authStoreChunk.props.getIsVisible)).toBe(true));
});

test('a link closes the action sheet, which would cover its screen', async () => {
  await renderApp();
  openActionSheet(changeActionSheetModalItems(['Sort by']));
  await act(async () => openAppLink('vellora://score/1002'));
  expect(getStoreValue(getActionSheetModalStatus)).toBe(false);
});

test('a profile opens within the Profile tab or, from other tabs, above the tabs', async () => {
  await renderApp();
  await navigate(Screen.profileMain, { userId: 1 });
  // The app starts in another tab, so the profile counts as a screen above the tabs.
  expect(getOpenScreens()).toHaveLength(1);
  await navigate(Screen.profile);
  expect(getOpenScreens()).toEqual([]);
  expect(getTab('Profile').getAttribute('aria-selected')).toBe('true');
  // The same call as before, but now the Profile tab is active. Nothing opens above the tabs, and
  // the event source confirms that the profile did open.
  await navigate(Screen.profileMain, { userId: 1 });
  expect(getOpenScreens()).toEqual([]);
  expect(NavigationService.getEventSource()).toEqual({ routeName: 'ProfileMain', routeParams: { userId: 1 } });
});

test('each change of screen is reported, and updates the stored screen names, including custom ones', async () => {
  await renderApp();
  await navigate(Screen.activity);
  // Replaces the screen with the same one, so the custom name is the only visible difference.
  await act(async () => NavigationService.replace(Screen.activity, { customScreenName: 'Unread' }));
  expect(getScreenNames()).toEqual({ currentScreenName: 'Unread', previousScreenName: 'Activity' });
  await goBack();
  expect(getScreenNames()).toEqual({ currentScreenName: 'BrowseMain', previousScreenName: 'Unread' });
  // One each for BrowseMain, Activity, Unread and the return to BrowseMain.
  expect(getEvents('Page View')).toHaveLength(4);
});

test('the tab bar reports its tabs and each tap, and marks tabs that have something new', async () => {
  const user = userEvent.setup();
  await renderApp();
  expect(getEvents('Navigation Bar Element Show')).toEqual([
    {
      'params.keys': ['tab1', 'tab2', 'tab3', 'tab4', 'tab5'],
      'params.string_values': ['BrowseTab', 'LearnTab', 'EbooksTab', 'LibraryTab', 'ProfileTab'],
    },
  ]);
  // Subtracts the one child that a tab has without a badge.
  const countBadges = (name: string) => getTab(name).firstElementChild!.childElementCount - 1;
  // Courses starts with a badge because the marketing storage was cleared. A tap on the tab
  // removes it and stores `tabCourses`.
  expect(['Courses', 'My library', 'Profile'].map(countBadges)).toEqual([1, 0, 0]);

  await user.click(getTab('Courses'));
  act(() => void dispatch(changeActivityNotificationCount(5)));
  expect(['Courses', 'My library', 'Profile'].map(countBadges)).toEqual([0, 1, 0]);
  expect(getEvents('Navigation Bar Element Click')).toEqual([{ ui: 'LearnTab' }]);
  expect(marketingStorage.get('tabCourses')).toBe(true);
});

// These are the two screens whose imports fail through the mocks above.
test.each([Screen.ebookWebView, Screen.allHubs])(
  'if the code of %s can’t be loaded, there is exactly one back button',
  async (name) => {
    await renderApp();
    await navigate(name);
    await screen.findByText('Try again');
    expect(screen.getAllByRole('button', { name: 'Go back' })).toHaveLength(1);
  },
);

test('the Profile tab shows the picture of the signed-in user', async () => {
  await renderApp();
  const { setToken, setUser } = authStoreChunk.actions;
  const getPicture = () => getTab('Profile').querySelector('img')?.getAttribute('src');
  const user = { id: 1, name: 'anna', email: null, avatar: 'http://localhost/files/avatars/1' };
  act(() => void dispatch(setUser(user)));
  // A user without a token isn't signed in, so the picture has to wait for the token.
  expect(getPicture()).toBeUndefined();
  const token = await createAccessToken(1);
  act(() => void dispatch(setToken(token)));
  expect(getPicture()).toBe(user.avatar);
});
