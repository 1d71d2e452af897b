/*
 * Tests the Browse tab together with its hubs, filters and reminder, by rendering real screens in
 * a small navigator and acting like a user. A test service answers the requests. Tests can make it
 * fail or change its next response, hold a response back, or read the log of requests. Each test
 * starts from a reset app, and most wait for the first scores before they act. Results are checked
 * on the screen, in the store, in the request log and in the reported events.
 */
import { View } from 'react-native';
import { act, screen, waitFor, within } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { setPermission } from '@platform/device/permissions';
import { pressBack } from '@platform/reactNative/backHandler';
import { getHubScores } from '@/legacy/commonScores';
import { changeNotificationSubscribeStatus, getNotificationSubscribeStatus } from '@/legacy/notifications';
import { authStoreChunk } from '@/modules/auth/authStoreChunk';
import { getIsExploreLoading } from '@/modules/explore/exploreSelectors';
import { holdResponse } from '@/modules/holdResponse.test.setup';
import { NavigationService } from '@/modules/navigation/NavigationService';
import { Screen } from '@/modules/navigation/screenNames';
import { renderScreens } from '@/modules/render.test.setup';
import { getReportedParams, setConnected, signIn, resetApp } from '@/modules/startedApp.test.setup';
import { getStoreValue, globalStorage, store } from '@/store';
import { callTestControl, getLoggedRequestFields, send } from '../../../service/testClient';
import { ScreenFilterNew } from './filters/ScreenFilterNew';
import ScreenHub from './hubs/ScreenHub';
import ScreenHubs from './hubs/ScreenHubs';
import './ScoreList';
import { ScreenExplore } from './ScreenExplore';

/**
 * Close callback of the filter sheet, which lets a test see that "Reset" closes it.
 */
const closeSheet = vi.fn();
const screens = [
  { name: Screen.browseMain, component: ScreenExplore },
  { name: Screen.allHubs, component: ScreenHubs },
  { name: Screen.hubMain, component: ScreenHub },
  { name: Screen.score, component: () => 'The notes' },
];
/**
 * Waits for the element to appear, so it can be used right after a step that loads or opens
 * something.
 */
const press = async (name: string | RegExp, role = 'button') =>
  userEvent.click(await screen.findByRole(role, { name }));
const waitUntilLoaded = () => waitFor(() => expect(getStoreValue(getIsExploreLoading)).toBe(false));
/**
 * Considers only requests for page 1, because loading more pages of the same search would
 * otherwise hide the start of the latest one.
 */
const getLastSearch = async () =>
  (await getLoggedRequestFields('GET /score/search')).findLast(({ page }) => page === '1');
const getSearchField = () => screen.getByTestId('Explore search input');

/**
 * Needs at least one row to appear. A test in which no scores can load has to call `renderScreens`
 * itself.
 */
async function renderExplore({ withFilters = false } = {}) {
  const view = renderScreens(screens, withFilters && <ScreenFilterNew onClose={closeSheet} />);
  await screen.findAllByTestId('score-row');
  await waitUntilLoaded();
  return view;
}
/**
 * Adds the term to the text already in the field. With an empty term, it only presses Enter.
 */
async function search(term: string) {
  await userEvent.type(getSearchField(), `${term}{Enter}`);
  await waitUntilLoaded();
}

beforeEach(async () => {
  await resetApp();
  // Keeps the sign-in invitation away, because the screen shows it while this flag is missing.
  globalStorage.set('authShowedAfterMigration', true);
});

test('a guest is asked to sign in once per installation', async () => {
  globalStorage.delete('authShowedAfterMigration');
  const { unmount } = await renderExplore();
  expect(getStoreValue(authStoreChunk.props.getIsVisible)).toBe(true);
  unmount();
  // Hides the first invitation. If the value is true after the second render, the screen has asked
  // again.
  store.dispatch(authStoreChunk.actions.setIsVisible(false));
  await renderExplore();
  expect(getStoreValue(authStoreChunk.props.getIsVisible)).toBe(false);
});

test('after clearing the search field, the user can continue typing and gets new suggestions', async () => {
  await renderExplore();
  await userEvent.type(getSearchField(), 'xylo');
  await userEvent.click(screen.getByTestId('Explore search delete'));
  expect(screen.queryByRole('option')).toBeNull();
  // Types into whatever has the focus, without clicking the field. This works only if the delete
  // button leaves the focus in the field.
  await userEvent.keyboard('moonl');
  expect(await screen.findByRole('option', { name: 'moonlight walk' })).toBeTruthy();
});

test('screen readers announce the suggestion selected with the arrow keys', async () => {
  await renderExplore();
  await userEvent.type(getSearchField(), 'moonl');
  const option = await screen.findByRole('option', { name: 'moonlight walk' });
  // No suggestion is active until an arrow key is pressed, although the list is already open.
  expect(getSearchField().getAttribute('aria-activedescendant')).toBeNull();
  await userEvent.keyboard('{ArrowDown}');
  // The focus stays in the field, so screen readers learn the active option from its id in this
  // attribute.
  expect(getSearchField().getAttribute('aria-activedescendant')).toBe(option.id);
});

test('clearing a search shows the personal feed if the user signed in during the search', async () => {
  await renderExplore();
  await search('xylo');
  await screen.findByText('No Results Found');
  // Signs in while the results of the search are shown, so the feed has to appear later, when the
  // search is cleared.
  await act(() => signIn(1));
  await userEvent.click(screen.getByTestId('Explore search delete'));
  // This title requires a signed-in user and a list that isn't empty.
  await screen.findByText('Selected for you');
  await screen.findByText('Recently viewed');
  expect(getReportedParams('Search: cancel')).toHaveLength(2);
});

test('submitting a search hides the hubs, and erasing the term ends the search', async () => {
  await renderExplore();
  await userEvent.type(getSearchField(), 'xylo');
  // Typing alone doesn't start a search, so the hubs are still there.
  expect(screen.getByText('Top hubs')).toBeTruthy();
  // Submits the "xylo" that is already in the field.
  await search('');
  expect(screen.queryByText('Top hubs')).toBeNull();
  // No Enter follows: emptying the field is enough to return to the normal list.
  await userEvent.clear(getSearchField());
  await screen.findByText('Moonlight Walk');
});

test('the back key or a tap outside the recent searches closes them', async () => {
  await renderExplore();
  await search('xylo');
  // Empties the field, so that focusing it later offers the recent search "xylo" instead of
  // suggestions.
  await userEvent.click(screen.getByTestId('Explore search delete'));
  // Can't pass by accident when there are no rows, because `getAllByTestId` throws if it finds
  // none.
  const isCovered = () => screen.getAllByTestId('score-row').every((row) => row.closest('[inert]'));
  // The click lands on the list box itself, not on one of its options, and so counts as a tap
  // outside them.
  const closeActions = [() => userEvent.keyboard('{Escape}'), () => userEvent.click(screen.getByRole('listbox'))];
  for (const close of closeActions) {
    await userEvent.click(getSearchField());
    await screen.findByRole('option', { name: 'xylo' });
    expect(isCovered()).toBe(true);
    await close();
    await waitFor(() => expect(screen.queryByRole('option')).toBeNull());
    expect(isCovered()).toBe(false);
  }
});

test('the back key first closes the suggestions, then clears the search', async () => {
  await renderExplore();
  await search('moon');
  await userEvent.click(getSearchField());
  // Turns the submitted "moon" into "moonl" without submitting it.
  await userEvent.keyboard('l');
  await screen.findByRole('option', { name: 'moonlight walk' });
  act(pressBack);
  await waitFor(() => expect(screen.queryByRole('option')).toBeNull());
  // The first press only closes the suggestions and keeps the unsubmitted text.
  expect(getSearchField()).toHaveProperty('value', 'moonl');
  act(pressBack);
  await screen.findByText('Top hubs');
  expect(getSearchField()).toHaveProperty('value', '');
});

test('the back key first clears the search term, then the filters', async () => {
  await renderExplore({ withFilters: true });
  await search('polonaise');
  await press('Instruments');
  // Patterns are used because the label of a filter can end with the number of matching scores in
  // parentheses.
  await press(/^Strings/);
  await press(/^Violin/, 'checkbox');
  await waitUntilLoaded();
  act(pressBack);
  await waitUntilLoaded();
  // After the first press, the term is sent as an empty string while the instrument is still set.
  // The pattern accepts any numeric id.
  expect(await getLastSearch()).toMatchObject({ text: '', instrument: expect.stringMatching(/^\d+$/) });
  act(pressBack);
  await waitUntilLoaded();
  // The parameter has to be absent, not just empty.
  expect(await getLastSearch()).not.toHaveProperty('instrument');
  await screen.findByText('Top hubs');
});

test('a failed search shows an error, and is repeated when the network is back', async () => {
  await renderExplore();
  // Fails only the search for this term, so the scores loaded at the start aren't affected.
  await callTestControl('next', { path: '/v2/score/search', where: { text: 'nocturne' }, status: 500 });
  await search('nocturne');
  await screen.findByText('Something went wrong');
  // Being offline replaces the general error with a message about the connection.
  act(() => void setConnected(false));
  screen.getByText('No Internet connection');
  // Nothing is pressed after this: the return of the connection alone has to repeat the search.
  act(() => void setConnected(true));
  await screen.findAllByText(/Nocturne/);
});

test('if both the scores and the hubs fail to load, "Try again" loads both', async () => {
  await callTestControl('next', { path: '/v2/score/search', status: 500, times: 2 });
  await callTestControl('next', { path: '/v2/hub/list', status: 500 });
  // Doesn't use `renderExplore`, which would wait for rows that can't appear before "Try again" is
  // pressed.
  renderScreens(screens);
  // A single press has to bring back both the scores and the hubs.
  await press('Try again');
  await screen.findByText('Moonlight Walk');
  await screen.findByText('Education');
});

test('if the filters failed to load, the filter sheet offers to try again', async () => {
  // With a signed-in user, the personal feed can fill the list while the catalog search fails.
  // `renderExplore` needs those rows.
  await signIn(5);
  await callTestControl('next', { path: '/v2/score/search', status: 500, times: 2 });
  await renderExplore({ withFilters: true });
  await press('Try again');
  await screen.findByRole('radio', { name: 'Rating' });
});

test('a blocked score shows an alert instead of opening, and only scores that open are reported', async () => {
  // Takes a regular response and blocks its first score, so the rest of the data stays realistic.
  // It has to be in place before the screen renders and requests page 1.
  const { body } = await send('GET /score/search');
  body.scores[0].score_blocked_by_country = true;
  await callTestControl('next', { path: '/v2/score/search', where: { page: 1 }, body: JSON.stringify(body) });
  await renderExplore();
  await userEvent.click(screen.getByText('Moonlight Walk'));
  await userEvent.click(within(await screen.findByRole('alertdialog', { name: 'Score blocked' })).getByText('Cancel'));
  // The blocked score must not count as read.
  expect(getReportedParams('Score: read')).toEqual([]);

  await userEvent.click(screen.getByText('The Glass Staircase'));
  await screen.findByText('The notes');
  // The list has exactly one click, that of the second score, so the press on the blocked one left
  // no trace here either.
  expect(getReportedParams('Score Click')).toMatchObject([{ secondary_score_id: 1002, score_type: 'official' }]);
});

test('filters apply immediately, even during a search, and "Reset" keeps the search term', async () => {
  await renderExplore({ withFilters: true });
  await search('polonaise');
  await press('Instruments');
  await press(/^Strings/);
  await press(/^Violin/, 'checkbox');
  await waitUntilLoaded();
  expect(await getLastSearch()).toMatchObject({ text: 'polonaise', instrument: expect.stringMatching(/^\d+$/) });
  // Opening "Instruments" and then "Strings" gives one report, not two.
  expect(getReportedParams('Browse: expand instrument filter')).toHaveLength(1);

  // Holds back the response for the first order until the second one is chosen. The late answer
  // must not undo the newer choice.
  const { release } = holdResponse('sort=rating');
  await press('Rating', 'radio');
  await press('View Count', 'radio');
  await release();
  await waitUntilLoaded();
  // `getByRole` throws if nothing matches, so these two lines are checks without `expect`.
  screen.getByRole('radio', { name: 'View Count', checked: true });
  screen.getByRole('checkbox', { name: /^Violin/, checked: true });

  // Only the digit is kept: "a" and the comma leave the stored value unchanged and start no
  // search, while "2" starts one.
  await userEvent.type(screen.getByLabelText('From'), 'a2,');
  await userEvent.type(screen.getByLabelText('To'), '12');
  await waitUntilLoaded();
  expect(await getLastSearch()).toMatchObject({ parts_min: '2', parts_max: '12', sort: 'view_count' });

  await press('Reset');
  await waitUntilLoaded();
  // `toEqual` allows no further parameters, which proves that the instrument and both limits are
  // gone while the term remains.
  expect(await getLastSearch()).toEqual({ text: 'polonaise', page: '1', sort: 'relevance', v: '1.2' });
  expect(closeSheet).toHaveBeenCalledOnce();
});

test('a hub can be opened from the list of all hubs, and followed', async () => {
  await signIn(5);
  await renderExplore();
  await screen.findByText('Education');
  expect(within(screen.getByTestId('Hubs scroll view')).getAllByRole('button')).toHaveLength(6);
  await press('Top hubs');
  await press('Trumpet');
  await press('Follow');
  await screen.findByRole('button', { name: 'Unfollow' });
  // Compares the whole list, so opening the hub has to be reported exactly once.
  expect(getReportedParams('Browse: open hub')).toEqual([{ hub: 'Trumpet', featured: 0 }]);
  expect(getReportedParams('Browse: subscribe hub')).toMatchObject([
    { hub: 'Trumpet', subscribed: 1, value: 'follow' },
  ]);
});

test('the scores of a hub wait for the card above them, but not longer than a second', async () => {
  const { release } = holdResponse('/hub/info');
  // Only these two functions are faked, so the test controls the one-second limit while other
  // clocks keep running.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  // Restores the timers even if the test fails before it does so itself.
  onTestFinished(() => void vi.useRealTimers());
  // An empty view replaces the Browse tab, whose own rows would otherwise be counted below.
  renderScreens([
    { name: Screen.browseMain, component: View },
    { name: Screen.hubMain, component: ScreenHub },
  ]);
  act(() => NavigationService.navigate(Screen.hubMain, { hubId: 1 }));
  // Waits until the scores are in the store. Their absence on the screen then means that they are
  // held back, not that they are still loading.
  await act(() => expect.poll(() => getHubScores(store.getState(), 1).items).not.toEqual([]));
  expect(screen.queryAllByTestId('score-row')).toEqual([]);
  await act(() => vi.advanceTimersByTimeAsync(1000));
  // The card's response is still on hold here, so the rows appear because of the time limit.
  expect(screen.queryAllByTestId('score-row')).not.toEqual([]);
  // The search for the button below waits in real time.
  vi.useRealTimers();
  await act(release);
  await screen.findByRole('button', { name: 'Follow' });
});

// The cases differ in the permission before the switch is pressed. Both have to end with the
// switch off.
test.each([
  ['notifications are blocked', 'denied'],
  ['the user denies the permission', 'prompt'],
] as const)('turning on the weekly reminder opens the site settings if %s', async (_, permission) => {
  setPermission('notifications', permission, 'denied');
  store.dispatch(changeNotificationSubscribeStatus(null));
  await renderExplore();
  await press('New for you');
  await press('Weekly reminder', 'switch');
  await screen.findByRole('dialog', { name: 'Site settings' });
  pressBack();
  expect(screen.getByRole('switch').getAttribute('aria-checked')).toBe('false');
});

test('the site settings don’t open if the user leaves the screen before denying the permission', async () => {
  setPermission('notifications', 'prompt', 'denied');
  // Starts from null, so that waiting for false below can't succeed before the denial has been
  // handled.
  store.dispatch(changeNotificationSubscribeStatus(null));
  await renderExplore();
  await press('New for you');
  const reminderSwitch = await screen.findByRole('switch', { name: 'Weekly reminder' });
  // Both steps run in one synchronous block, so the screen is left before an answer to the
  // permission request can be processed.
  act(() => {
    reminderSwitch.click();
    NavigationService.goBack();
  });
  // Only after the denial has reached the store does a missing dialog prove anything.
  await waitFor(() => expect(getStoreValue(getNotificationSubscribeStatus)).toBe(false));
  expect(screen.queryByRole('dialog', { name: 'Site settings' })).toBeNull();
});
