/*
 * Tests the Songbooks tab through the rendered screen and the requests that the test service logs.
 * Each test starts from `resetApp`, plans request failures before the action that sends the
 * request, and then waits for visible results. The cases cover loading and retrying the feed,
 * clearing a search, the filter sheet and a change of user.
 */
import { act, screen, waitFor, within } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { beforeEach, expect, test } from 'vitest';
import { failNextRequest, connectionLoss, setConnected, signIn, resetApp } from '@/modules/ebooks/ebooks.test.setup';
import { Screen } from '@/modules/navigation/screenNames';
import { callTestControl, getLoggedRequestFields } from '../../../../service/testClient';
import { goBack, hasSpinner, navigate, press, openScreen } from '../screens.test.setup';

beforeEach(resetApp);

/**
 * The "Popular" button is the title of a feed section, so finding it proves that the feed has
 * loaded.
 */
const findFeed = () => screen.findByRole('button', { name: 'Popular' });
/**
 * Leaves the tab and comes back, which triggers its focus handling again.
 */
function visitAnotherScreen() {
  navigate(Screen.ebooksDigitalPromo);
  goBack();
}

test('the feed hides empty sections, and isn’t loaded again when the user returns to it', async () => {
  openScreen(Screen.ebooksMain);
  await findFeed();
  visitAnotherScreen();
  expect(screen.getAllByRole('group').map((shelf) => shelf.getAttribute('aria-label'))).toEqual(['Popular', 'New']);
  await findFeed();
  // One logged request after two visits shows that the return used the sections already in the
  // store.
  expect(await getLoggedRequestFields('GET /ebook/section/list')).toHaveLength(1);
});

// Each row holds the test name's ending, the connection state during the failure, and the action
// that should bring the feed back.
test.each([
  ['the user returns to it', true, visitAnotherScreen],
  ['the user taps "Try again"', true, () => void press('Try again')],
  ['the device is online again', false, () => act(() => void setConnected(true))],
])('a feed that failed to load shows an error, and loads when %s', async (_, isConnected, retry) => {
  setConnected(isConnected);
  // The failure must be planned before the screen opens, since opening it sends the request.
  await failNextRequest('/ebook/section/list', connectionLoss);
  openScreen(Screen.ebooksMain);
  await screen.findByRole('button', { name: 'Try again' });
  expect(hasSpinner()).toBe(false);
  retry();
  await findFeed();
});

test('a feed that failed to load is loaded again when the user clears a search', async () => {
  await failNextRequest('/ebook/section/list', connectionLoss);
  openScreen(Screen.ebooksMain);
  await screen.findByRole('button', { name: 'Try again' });
  // Enter submits the search, and its results replace the error. Clearing it then has to show a
  // feed that was never loaded.
  await userEvent.type(screen.getByRole('textbox'), 'duets{Enter}');
  await screen.findAllByTestId('ebook-row');
  await userEvent.click(screen.getByTestId('Ebooks search delete'));
  await findFeed();
});

test('the filter sheet closes if its filters fail to load, and loads them again the next time', async () => {
  openScreen(Screen.ebooksMain);
  await findFeed();
  await failNextRequest('/ebook/search');
  await press('Quick filters');
  // Waiting for the logged request first proves that the filters were asked for. Without it, a
  // missing dialog could just mean that the sheet hadn't opened yet.
  await waitFor(async () => expect(await getLoggedRequestFields('OPTIONS /ebook/search')).toHaveLength(1));
  await waitFor(() => expect(screen.queryByRole('dialog')).toBeNull());

  await press('Quick filters');
  const instruments = await screen.findByRole('group', { name: 'Instrument' });
  // The group starts with 5 checkboxes, and "Show more" brings it to 7.
  expect(within(instruments).getAllByRole('checkbox')).toHaveLength(5);
  await press('Show more', instruments);
  expect(within(instruments).getAllByRole('checkbox')).toHaveLength(7);
  expect(screen.getByRole('checkbox', { name: 'Rock' }).getAttribute('aria-disabled')).toBe('true');

  await userEvent.click(screen.getByRole('checkbox', { name: 'With reviews' }));
  // The pattern accepts any count from 10 to 59, so the test doesn't depend on the exact number.
  await press(/^Show [1-5]\d songbook/);
  await waitFor(async () =>
    expect((await getLoggedRequestFields('GET /ebook/search'))[0]).toMatchObject({ quick: '3' }),
  );
});

test('the recently viewed songbooks of one user aren’t shown to the next user', async () => {
  const [annaId, doraId] = [1, 5];
  const name = 'Recently viewed';
  openScreen(Screen.ebooksMain);
  await findFeed();
  await act(() => signIn(annaId));
  await screen.findByRole('group', { name });

  // With the reload failing, the first user's shelf can't disappear merely because new sections
  // replaced it.
  await failNextRequest('/ebook/section/list', connectionLoss);
  await act(() => signIn(doraId));
  expect(screen.queryByRole('group', { name })).toBeNull();
  // Waits until the service has no planned rules left, so the failure has been used before the
  // feed is awaited.
  await waitFor(async () => expect((await callTestControl('next')).body).toMatchObject({ rules: [] }));
  await findFeed();
});
