/*
 * Tests the list of sets, a single set, "Add to set" and the set editor as rendered screens,
 * against a test service that stores the changes. Before each test, the app is reset, a user signs
 * in and the screens are rendered. A test then opens a screen through a thunk or the navigation,
 * acts on it through the helpers, and compares the outcome with the screen, the store or the data
 * that the service returns. Errors and held responses have to be prepared before the step that
 * sends the request. The tests rely on the service's initial data, such as titles, IDs and the
 * order of scores.
 */
import { View } from 'react-native';
import { act, fireEvent, screen, waitFor, within } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { beforeEach, describe, expect, test } from 'vitest';
import { platform } from '@/core';
import { changeSortInBrowse } from '@/legacy/filters';
import { getSetWithScoresFn } from '@/legacy/users';
import { authStoreChunk } from '@/modules/auth/authStoreChunk';
import { holdResponse } from '@/modules/holdResponse.test.setup';
import { NavigationService } from '@/modules/navigation/NavigationService';
import { Screen } from '@/modules/navigation/screenNames';
import { renderScreens } from '@/modules/render.test.setup';
import { fetchSetWithScores, reloadSetWithScores } from '@/modules/sets/openSetThunks';
import { addIntoSet, openMySets } from '@/modules/sets/setEntries';
import { setConnected, signIn, resetApp } from '@/modules/startedApp.test.setup';
import { getStoreValue, store } from '@/store';
import { NewAlertNotifications } from '@/ui';
import { callTestControl, getLoggedRequests, send, createAccessToken } from '../../../service/testClient';
import UserAddSetContainer from './UserAddSetContainer';
import UserCreateEditSetContainer from './UserCreateEditSetContainer';
import UserSetScreenContainer from './UserSetScreenContainer';
import UserSetsScreenContainer from './UserSetsScreenContainer';

/**
 * IDs of users in the service's data. The first one is signed in. The second owns a set that the
 * signed-in user can't edit, and the third has no sets.
 */
const [annaId, benId, doraId] = [1, 2, 5];
const score = { id: 1009, title: 'Aria' };

const getRouteName = () => NavigationService.getEventSource().routeName;
/**
 * Screens below the top one stay rendered, so a search in the whole document could find their
 * buttons, too. A route's name is also the test ID of its screen. If the same route is open twice,
 * as with a set above another set, the last one is on top.
 */
const getTopScreen = () => within(screen.getAllByTestId(getRouteName()!).at(-1)!);
/**
 * Waits for the button, but picks the top screen only once, at the call. If the step before opens
 * a screen with a delay, wait for that screen first.
 */
const pressButton = async (name: string | RegExp) =>
  userEvent.click(await getTopScreen().findByRole('button', { name }));
const toggleCheckbox = async (name: string) => userEvent.click(await screen.findByRole('checkbox', { name }));
/**
 * Searches the whole document for the dialog instead of only the top screen.
 */
const pressInDialog = async (name: string) =>
  userEvent.click(await within(await screen.findByRole('dialog')).findByRole('button', { name }));
/**
 * Prepares one error, which is used up by the first request that matches, so trying again
 * succeeds. The optional parameters narrow the match, for example to one page or one set. Their
 * values are strings, as in { page: '3' }.
 */
const failNextRequest = (method: string, path: string, where?: object) =>
  callTestControl('next', { method, path: `/v2${path}`, where, status: 500 });
/** Waits until the prepared errors have occurred and the button has stopped loading. */
const waitForButton = (name: string) =>
  waitFor(async () => {
    // Without a new rule, the call returns those that are still waiting. Checking only the button
    // could succeed too early, before the request has even been sent. A prepared error that no
    // request meets makes this time out.
    expect((await callTestControl('next')).body).toMatchObject({ rules: [] });
    // A missing attribute counts as not loading, too.
    expect(screen.getByRole('button', { name }).getAttribute('aria-busy')).not.toBe('true');
  });
/**
 * Reads the rows of the editor, in their order. The rows on a set's own screen have another test
 * ID, "score-row".
 */
const getRows = () => screen.getAllByTestId('set-score').map(({ textContent }) => textContent);

/**
 * Asks the service directly, so the result shows what has really been saved, whatever the app has
 * in its store. The request bypasses the app and uses its own token. It reads a single page, so a
 * set in these tests must not have more than 50 scores.
 */
async function getSavedTitles(setId: number) {
  const { body } = await send(
    'GET /collection/set',
    { set_id: setId, 'per-page': 50 },
    await createAccessToken(annaId),
  );
  return (body.scores.items as { title: string }[]).map(({ title }) => title);
}

beforeEach(async () => {
  platform.isTablet = false;
  await resetApp();
  await signIn(annaId);
  // The score screen is an empty view, because the tests only check that the user returns to it.
  // The notifications are rendered beside the screens, so that toasts can be found.
  renderScreens(
    [
      { name: Screen.score, component: View },
      { name: Screen.profileSet, component: UserSetsScreenContainer },
      { name: Screen.profileSheetmusic, component: UserSetScreenContainer },
      { name: Screen.addSet, component: UserAddSetContainer },
      { name: Screen.createEditSet, component: UserCreateEditSetContainer },
    ],
    <NewAlertNotifications />,
  );
});

/**
 * Returns once the sets are listed and the button is ready, so a test can tick sets right away. No
 * error may be waiting at this point, or the wait for the button would time out.
 */
async function openAddToSet() {
  act(() => store.dispatch(addIntoSet(score)));
  await screen.findByRole('checkbox', { name: 'Learn next' });
  await waitForButton('Add to');
}

/**
 * Loads the set before it opens the screen, so that the store already contains it when the screen
 * appears. Calling this again puts another set above the first one.
 */
async function openSet(setId: number) {
  await act(() => store.dispatch(fetchSetWithScores(setId, annaId)));
  act(() => NavigationService.navigate(Screen.profileSheetmusic, { userId: annaId, setId, edit: true }));
}

/**
 * Swaps a row with the next one through the keyboard: moveDown(0) turns A, B, C into B, A, C.
 */
async function moveDown(rowIndex: number) {
  act(() => screen.getAllByRole('slider')[rowIndex]!.focus());
  await userEvent.keyboard('{ArrowDown}');
}

test('a search for sets ignores case, but not punctuation', async () => {
  act(() => store.dispatch(openMySets()));
  // The space at the start is trimmed and the case ignored, so only the full stop prevents a match
  // with "Encore!".
  await userEvent.type(await screen.findByRole('textbox'), ' ENCORE.');
  await screen.findByText(/^Sorry, we couldn’t find anything/);
  // Replaces the full stop, so the text becomes " ENCORE!", which matches.
  await userEvent.keyboard('{Backspace}!');
  await pressButton('Encore!');
  await screen.findByRole('heading', { name: 'Encore!' });
  expect(getTopScreen().getByRole('button', { name: 'Editing set' })).toBeTruthy();
});

test('both the list of sets and a single set offer to try again if they fail to load', async () => {
  await failNextRequest('GET', '/collection/sets');
  act(() => store.dispatch(openMySets()));
  await pressButton('Try again');
  // Prepared only now, after the list has loaded, and before the press that opens the set and
  // sends this request.
  await failNextRequest('GET', '/collection/set');
  await pressButton('Encore!');
  await pressButton('Try again');
  await screen.findByRole('heading', { name: 'Encore!' });
});

test('if a set fails to reload, both its screen and its editor offer to try again', async () => {
  const [firstTitle] = await getSavedTitles(2);
  await openSet(2);
  // One error is enough for both screens, since the editor and the set's screen below it show the
  // state of the same load.
  await failNextRequest('GET', '/collection/set');
  await pressButton('Editing set');
  await getTopScreen().findByRole('button', { name: 'Try again' });
  await act(() => NavigationService.goBack());
  await pressButton('Try again');
  await getTopScreen().findByText(firstTitle!);
});

test.each([
  ['the open set', []],
  ['a set below another one', [1]],
])('%s no longer shows a score after the user has unticked the set in "Add to set"', async (_, setIdsAbove) => {
  const { body } = await send('GET /collection/set', { set_id: 2 }, await createAccessToken(annaId));
  // The first score of the set, which is surely on the first page that the screen shows.
  const { id, title } = body.scores.items[0] as typeof score;
  await openSet(2);
  await getTopScreen().findByText(title);
  for (const setId of setIdsAbove) await openSet(setId);
  act(() => store.dispatch(addIntoSet({ id, title })));
  await toggleCheckbox(body.set.title);
  await pressButton('Add to');
  await pressInDialog('Done!');
  await expect.poll(getRouteName).toBe(Screen.profileSheetmusic);
  // Goes back once for each set above, so that set 2 is on top again in both cases.
  setIdsAbove.forEach(() => act(() => void NavigationService.goBack()));
  await screen.findByRole('heading', { name: body.set.title });
  await waitFor(() => expect(getTopScreen().queryByText(title)).toBeNull());
  // Exactly one row less, so the other scores are still there.
  expect(getTopScreen().queryAllByTestId('score-row').length).toBe(body.scores.items.length - 1);
});

test('another user’s set can’t be edited', async () => {
  act(() => NavigationService.navigate(Screen.profileSet, { userId: benId, userName: 'ben' }));
  await pressButton(/^Street music/);
  // Waits for the set first. Before it has loaded, the button would be missing in any case.
  await screen.findByRole('heading', { name: 'Street music' });
  expect(screen.queryByRole('button', { name: 'Editing set' })).toBeNull();
});

test.each(['My', 'anna'])('a link to the sets of "%s" opens the user’s own sets', async (userName) => {
  // Gives the signed-in user the name that the second link contains. The other fields of the user
  // stay.
  act(
    () =>
      void store.dispatch(
        authStoreChunk.actions.setUser({ ...getStoreValue(authStoreChunk.props.getUser), name: 'anna' }),
      ),
  );
  // Without a user ID, only the name can tell whose sets are meant.
  act(() => NavigationService.navigate(Screen.profileSet, { userName }));
  await pressButton('Encore!');
  await screen.findByRole('heading', { name: 'Encore!' });
});

// The first two cases open the same user's empty list, so it is the name "My" that selects the
// text for one's own sets. In the third case, there is only a name, and it isn't the user's own.
test.each([
  [{ userId: doraId, userName: 'My' }, 'You have no scores in this set yet, but you can add some!'],
  [{ userId: doraId, userName: 'dora' }, 'dora have no sets yet.'],
  [{ userName: 'ben' }, /^Sorry, we couldn't find any matches/],
])('the list of sets that is opened with %o explains why it is empty', async (params, text) => {
  act(() => NavigationService.navigate(Screen.profileSet, params));
  expect(await screen.findByText(text)).toBeTruthy();
});

test('a score can be added to two sets at once, and removed from one', async () => {
  await openAddToSet();
  await toggleCheckbox('Learn next');
  await toggleCheckbox('Learn next');
  // Ticking and unticking the same set leaves nothing to save, so the button is disabled again.
  expect(screen.getByRole('button', { name: 'Add to' }).getAttribute('aria-disabled')).toBe('true');
  await toggleCheckbox('Learn next');
  await toggleCheckbox('Campfire');
  await pressButton('Add to');
  await screen.findByText('2 sets were successfully modified');
  await pressInDialog('Done!');
  await expect.poll(getRouteName).toBe(Screen.score);

  await openAddToSet();
  // The set is already ticked from the first round, so this unticks it, and the only change is a
  // removal.
  await toggleCheckbox('Campfire');
  await pressButton('Add to');
  await screen.findByText('Aria was successfully removed from set.');
  await pressInDialog('Done!');
});

test.each(['/score/sets', '/collection/sets'])(
  'if %s fails, "Add to set" offers to try again instead of showing unchecked sets',
  async (path) => {
    // Puts the score into "Learn next" beforehand. If the screen ignored the error, it would show
    // this set as unticked, and saving could then go wrong.
    await send('POST /score/sets', { set_id: 25, score_id: score.id }, await createAccessToken(annaId));
    await failNextRequest('GET', path);
    act(() => store.dispatch(addIntoSet(score)));
    await pressButton('Try again');
    expect(await screen.findByRole('checkbox', { name: 'Learn next', checked: true })).toBeTruthy();
  },
);

test('if a score can’t be added to a set, the error names that set, and the set stays checked', async () => {
  await openAddToSet();
  await toggleCheckbox('Learn next');
  await toggleCheckbox('Campfire');
  // Rejects only "Learn next", which has the ID 25. The request for "Campfire" succeeds.
  await failNextRequest('POST', '/score/sets', { set_id: '25' });
  await pressButton('Add to');
  const { parentElement: toast } = await screen.findByText('Something went wrong');
  // The title and the text of the toast follow each other without a space. The end of the pattern
  // makes sure that "Campfire" isn't named as well.
  expect(toast!.textContent).toMatch(/wrongLearn next$/);
  expect(screen.queryByRole('dialog')).toBeNull();
  expect(screen.getAllByRole('checkbox', { checked: true })).toHaveLength(2);

  await pressButton('Add to');
  // The message is the one for a single set, so "Campfire" isn't counted as a change again.
  await screen.findByText('Aria was successfully added to set.');
  await pressInDialog('Done!');
});

test('adding a score to a set offline shows an alert and sends nothing', async () => {
  await openAddToSet();
  await toggleCheckbox('Campfire');
  setConnected(false);
  await pressButton('Add to');
  await screen.findByRole('alertdialog', { name: 'No connection' });
  // The one request comes from opening the screen, which asks for the sets of the score. An
  // attempt to add it would be the second.
  expect(await getLoggedRequests('/v2/score/sets')).toHaveLength(1);
});

test.each([
  ['contains the score that it was created for', false, 'Aria was successfully added to set.', Screen.score],
  ['is created even if its score can’t be added', true, 'Rock was successfully created', Screen.addSet],
])('a new set %s', async (_, isRejected, message, routeName) => {
  await openAddToSet();
  await pressButton('Create new set');
  expect(getTopScreen().getByRole('button', { name: 'Create new set' }).getAttribute('aria-disabled')).toBe('true');
  await userEvent.type(screen.getByRole('textbox', { name: 'Set title' }), 'Rock');
  // Creating the set still works, and only adding the score to it fails. The editor then closes
  // alone, and the user is back at "Add to set". Otherwise, both screens close.
  if (isRejected) await failNextRequest('POST', '/score/sets');
  await pressButton('Create new set');
  await screen.findByText(message);
  expect(screen.queryAllByText('Something went wrong')).toHaveLength(isRejected ? 1 : 0);
  await pressInDialog('Done!');
  await expect.poll(getRouteName).toBe(routeName);
});

test('creating a set while adding a score doesn’t replace the open set', async () => {
  await openSet(2);
  await openAddToSet();
  await pressButton('Create new set');
  await userEvent.type(screen.getByRole('textbox', { name: 'Set title' }), 'Rock');
  await pressButton('Create new set');
  await pressInDialog('Done!');
  await expect.poll(getRouteName).toBe(Screen.profileSheetmusic);
  // This is the title of set 2. If the new set had taken its place in the store, the heading would
  // be "Rock".
  expect(getTopScreen().getByRole('heading', { name: 'Not ready yet' })).toBeTruthy();
});

test('a guest has to sign in to create a set', async () => {
  act(() => void store.dispatch(authStoreChunk.actions.resetAuth()));
  act(() => NavigationService.navigate(Screen.createEditSet, { userId: benId, edit: false }));
  await userEvent.type(screen.getByRole('textbox', { name: 'Set title' }), 'Rock');
  await pressButton('Create new set');
  expect(getStoreValue(authStoreChunk.props.getIsVisible)).toBe(true);
  await act(() => signIn(annaId));
  // Runs the action that was kept for after the sign-in, since the test signs in without using the
  // dialog.
  act(getStoreValue(authStoreChunk.props.getModalAction)!);
  await screen.findByText('Rock was successfully created');
  await pressInDialog('Done!');
});

test('if the service rejects a new set, the form shows the reason and keeps its text', async () => {
  act(() => NavigationService.navigate(Screen.createEditSet, { userId: annaId, edit: false }));
  const rejection = { status: 422, message: 'Too many sets' };
  // Calls the control directly, because the helper for errors can't set a message or another
  // status than 500.
  await callTestControl('next', { method: 'POST', path: '/v2/collection/set', ...rejection });
  await userEvent.type(screen.getByRole('textbox', { name: 'Set title' }), 'Rock');
  await pressButton('Create new set');
  await screen.findByText('Too many sets');
  expect(screen.getByDisplayValue('Rock')).toBeTruthy();
});

test('if loading or saving a set fails, the editor keeps the new order, and the user can save again', async () => {
  const [firstTitle, secondTitle, ...rest] = await getSavedTitles(1);
  await openSet(1);
  // The editor gets the first two pages, which makes 40 rows, but not the third.
  await failNextRequest('GET', '/collection/set', { page: '3' });
  await pressButton('Editing set');
  await getTopScreen().findByRole('button', { name: 'Try again' });
  expect(getRows()).toHaveLength(40);
  await userEvent.type(screen.getByRole('textbox', { name: 'Set title' }), '!');
  // Sets the position of the first row to 2, which swaps it with the second row.
  fireEvent.input(screen.getAllByRole('slider')[0]!, { target: { value: 2 } });

  // Saving first fetches the latest set and then sends the changes. The first round fails at the
  // fetch, the second at the update. Neither may change what is saved, or lose the title and order
  // in the editor.
  for (const method of ['GET', 'PUT']) {
    await failNextRequest(method, '/collection/set');
    await pressButton('Save changes');
    // The toast. The list below has failed to load, and shows the same text.
    await screen.findByText('Something went wrong', { selector: '[popover] *' });
    await waitForButton('Save changes');
    expect(screen.getByDisplayValue('Sunday mornings!')).toBeTruthy();
    expect(await getSavedTitles(1)).toEqual([firstTitle, secondTitle, ...rest]);
  }
  // The 40 loaded rows are the two swapped ones and the next 38.
  expect(getRows()).toEqual([secondTitle, firstTitle, ...rest.slice(0, 38)]);

  await pressButton('Save changes');
  await screen.findByRole('heading', { name: 'Sunday mornings!' });
  // The scores of the page that failed to load aren't lost. They follow in their old order.
  expect(await getSavedTitles(1)).toEqual([secondTitle, firstTitle, ...rest]);
});

describe('if another device changes a set', () => {
  const changes = { title: 'Sunday', description: 'With the choir', is_private: 1 };
  // Bypasses the app, so its store doesn't learn of the change until it loads the set again.
  const changeOnOtherDevice = async (fields?: object) =>
    send('PUT /collection/set', { set_id: 25, ...changes, ...fields }, await createAccessToken(annaId));
  const getSavedSet = async () =>
    (await send('GET /collection/set', { set_id: 25 }, await createAccessToken(annaId))).body.set as object;

  test.each([
    ['before the editor opens', true],
    ['while the editor is open', false],
  ])('%s, saving a new order keeps its title, description and privacy', async (_, isBefore) => {
    const [firstTitle, secondTitle, ...rest] = await getSavedTitles(25);
    await openSet(25);
    if (isBefore) await changeOnOtherDevice();
    await pressButton('Editing set');
    await screen.findByDisplayValue(isBefore ? 'Sunday' : 'Learn next');
    await waitFor(() => expect(getRows()).toHaveLength(3));
    // Waits until the rows are there, so that the editor has certainly loaded the old data. Its
    // form still shows "Learn next", but the title wasn't edited, so saving takes "Sunday" from
    // the latest set.
    if (!isBefore) await changeOnOtherDevice();
    await moveDown(0);
    await pressButton('Save changes');
    await screen.findByRole('heading', { name: 'Sunday' });
    expect(await getSavedSet()).toMatchObject(changes);
    expect(await getSavedTitles(25)).toEqual([secondTitle, firstTitle, ...rest]);
  });

  test('while the editor is open, saving a new title keeps its order', async () => {
    const titles = await getSavedTitles(25);
    const { body } = await send('GET /collection/set', { set_id: 25 }, await createAccessToken(annaId));
    const scoreIds = (body.scores.items as { id: number }[]).map(({ id }) => id);
    await openSet(25);
    await pressButton('Editing set');
    await waitFor(() => expect(getRows()).toEqual(titles));
    // Reverses the order on the service. In the editor no score has been moved, so its list of
    // ordered IDs is empty and the reversed order must survive the save.
    await changeOnOtherDevice({ scores: scoreIds.toReversed() });
    await userEvent.type(screen.getByRole('textbox', { name: 'Set title' }), '!');
    await pressButton('Save changes');
    await screen.findByRole('heading', { name: 'Learn next!' });
    // The edited title wins over "Sunday", while the description and privacy from the other device
    // stay.
    expect(await getSavedSet()).toMatchObject({ ...changes, title: 'Learn next!' });
    expect(await getSavedTitles(25)).toEqual(titles.toReversed());
  });
});

test('the editor starts with the saved order, even if the set’s screen has sorted the scores differently', async () => {
  const titles = await getSavedTitles(1);
  await openSet(1);
  store.dispatch(changeSortInBrowse('rating'));
  // Loads the set again with the new sorting, so the store now has an order that differs from the
  // saved one.
  await act(() => store.dispatch(reloadSetWithScores(annaId)));
  await pressButton('Editing set');
  await waitFor(() => expect(getRows()).toEqual(titles));
});

test('the editor keeps the saved order if the set’s screen only finishes sorting after it has opened', async () => {
  const titles = await getSavedTitles(1);
  await openSet(1);
  store.dispatch(changeSortInBrowse('rating'));
  // Holds the response that sorting needs. One promise tells when the request has arrived, and the
  // function lets the response through.
  const { arrived, release } = holdResponse('/score/search');
  // Not awaited here, since it can't finish before the response is released. That would block the
  // test.
  const sorting = store.dispatch(reloadSetWithScores(annaId));
  await act(() => arrived);
  await pressButton('Editing set');
  await waitFor(() => expect(getRows()).toEqual(titles));
  await act(release);
  await act(() => sorting);
  expect(getRows()).toEqual(titles);
});

test('the edit button only appears once the chosen set has loaded, and edits that set', async () => {
  await openSet(2);
  act(() => store.dispatch(openMySets()));
  // Clicks without waiting, so that the next line runs before "Campfire" has loaded, while the
  // store may still contain set 2. A button shown now could edit the wrong set.
  fireEvent.click(await getTopScreen().findByRole('button', { name: 'Campfire' }));
  expect(getTopScreen().queryByRole('button', { name: 'Editing set' })).toBeNull();
  await screen.findByRole('heading', { name: 'Campfire' });
  await pressButton('Editing set');
  expect(screen.getByDisplayValue('Campfire')).toBeTruthy();
});

test('a set and its editor keep their scores while another set is open above them', async () => {
  const titles = await getSavedTitles(1);
  await openSet(1);
  await pressButton('Editing set');
  await waitFor(() => expect(getRows()).toEqual(titles));
  await openSet(2);
  await getTopScreen().findAllByTestId('score-row');
  act(() => void NavigationService.goBack());
  // Set 2 was loaded last, but the editor must still list the scores of set 1. Saving them
  // afterwards must not alter the set.
  expect(getRows()).toEqual(titles);
  await pressButton('Save changes');
  await expect.poll(getRouteName).toBe(Screen.profileSheetmusic);
  expect(await getSavedTitles(1)).toEqual(titles);
});

test('a search in a set still loads all scores if another set was opened above it meanwhile', async () => {
  const titles = await getSavedTitles(1);
  await openSet(1);
  const { arrived, release } = holdResponse('page=2');
  // A search needs all scores, so typing makes the app load the remaining pages. Holding page 2
  // leaves time to open another set in between.
  await userEvent.type(await getTopScreen().findByRole('textbox'), 'a');
  await act(() => arrived);
  await openSet(2);
  await getTopScreen().findAllByTestId('score-row');
  await act(release);
  act(() => void NavigationService.goBack());
  await waitFor(() => expect(getStoreValue(getSetWithScoresFn(annaId)).items).toHaveLength(titles.length));
});

test('a new order can be saved before all scores have loaded', async () => {
  const [firstTitle, secondTitle, ...rest] = await getSavedTitles(1);
  await openSet(1);
  const { arrived, release } = holdResponse('page=3');
  await pressButton('Editing set');
  // From here on, the editor has only the first two pages. The saved order must nevertheless
  // include the scores of the third.
  await act(() => arrived);
  await moveDown(0);
  await pressButton('Save changes');
  await expect.poll(getRouteName).toBe(Screen.profileSheetmusic);
  expect(await getSavedTitles(1)).toEqual([secondTitle, firstTitle, ...rest]);
  // Lets the held request finish, so that it doesn't reach into the next test.
  await act(release);
});

test('a set that is saved late doesn’t replace the set that the user has opened since', async () => {
  await openSet(2);
  await pressButton('Editing set');
  await waitForButton('Save changes');
  // Catches the first request of the save, which fetches the latest set. The wait above is needed,
  // or this could hold a request of the editor's own loading instead. Set 1 can still load below
  // while this response is held.
  const { arrived, release } = holdResponse('/collection/set');
  await pressButton('Save changes');
  await arrived;
  await openSet(1);
  await act(release);
  // The save requests the list of sets right after the point where it would reload the set. Once
  // that request is logged, a wrong reload would have begun, too.
  await waitFor(async () => expect(await getLoggedRequests('/v2/collection/sets')).not.toEqual([]));
  expect(getStoreValue(getSetWithScoresFn(annaId)).set?.id).toBe(1);
});

test('a score is removed from its set after a confirmation', async () => {
  const [firstTitle, ...rest] = await getSavedTitles(2);
  await openSet(2);
  await pressButton('Editing set');
  expect(screen.getByRole('checkbox', { checked: true })).toBeTruthy();
  await pressButton(`Remove ${firstTitle}`);
  await pressInDialog('Remove');
  // Waits for the second sheet, since the confirmation before it is a dialog as well.
  await screen.findByText(`${firstTitle} was successfully removed from set.`);
  await pressInDialog('Done!');
  await expect.poll(getRouteName).toBe(Screen.profileSheetmusic);
  expect(await getSavedTitles(2)).toEqual(rest);
});

test('the editor stays open until the service has deleted the set', async () => {
  await openSet(25);
  await pressButton('Editing set');
  await failNextRequest('DELETE', '/collection/set');
  await pressButton('Delete set');
  await pressInDialog('Delete set');
  await screen.findByText('Something went wrong');
  // The failed attempt must not close anything. The error is used up, so the second attempt
  // succeeds.
  expect(getRouteName()).toBe(Screen.createEditSet);

  await pressButton('Delete set');
  await pressInDialog('Delete set');
  // Another of the user's sets, which shows that the list has opened. Only then does the absence
  // of the deleted set mean anything.
  await screen.findByText('One page only');
  expect(getTopScreen().queryByText('Learn next')).toBeNull();
});
