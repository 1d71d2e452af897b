/*
 * Tests the artist screen in a navigation stack against a test service, and the artist info sheet
 * on its own. A test first prepares the service, by holding or failing a response, then opens the
 * screen and reads the rendered rows or the logged requests. The app is reset before each test, so
 * the request log and the store don't carry over.
 */
import { act, screen, within } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { beforeEach, expect, test, vi } from 'vitest';
import { changeActionSheetModalArtist } from '@/legacy/settings';
import { holdResponse } from '@/modules/holdResponse.test.setup';
import { NavigationService } from '@/modules/navigation/NavigationService';
import { Screen } from '@/modules/navigation/screenNames';
import { renderInApp, renderScreens } from '@/modules/render.test.setup';
import { resetApp } from '@/modules/startedApp.test.setup';
import { store } from '@/store';
import { callTestControl, getLoggedRequestFields } from '../../../service/testClient';
import { fillField } from '../../../tools/fillField';
import ArtistScreenContainer from './ArtistScreenContainer';
import { ArtistInfoContainer } from './infoSheets';

/**
 * The id is optional so that a test can open the screen without one.
 */
const openArtist = (artistId?: number) => act(() => NavigationService.navigate(Screen.artist, { artistId }));
const renderStack = () =>
  renderScreens([
    { name: Screen.browseMain, component: () => null },
    { name: Screen.artist, component: ArtistScreenContainer },
  ]);

beforeEach(resetApp);

test('two stacked artist screens each show their own scores, even if the bottom one loads last', async () => {
  renderStack();
  // The hold must be in place before the first screen opens, or its scores could arrive too early.
  const { release } = holdResponse('artist_id=1');
  openArtist(1);
  await screen.findByText('Elias Wendelin');
  openArtist(2);
  // This query fails if it finds several rows, so it also shows that only the second artist's
  // single score is there while the first response is held.
  await screen.findByTestId('score-row');
  await act(release);
  await vi.waitFor(() => expect(screen.getAllByTestId('score-row').length).toBeGreaterThan(1));
  // Elements come in document order, so the screen that was opened first is the lower one.
  const [lower, upper] = screen
    .getAllByTestId('Artist')
    .map((artistScreen) => within(artistScreen).getAllByTestId('score-row'));
  expect([lower!.length > 1, upper!.length]).toEqual([true, 1]);
});

test('"Try again" reloads scores that failed to load', async () => {
  // Only the next score request fails, so the retry can succeed.
  await callTestControl('next', { path: '/v2/score/search', status: 500 });
  renderStack();
  openArtist(1);
  await userEvent.click(await screen.findByRole('button', { name: 'Try again' }));
  await screen.findAllByTestId('score-row');
  // The first two requests are the failed one and its retry, both for page 1. Later pages may
  // follow, so the rest is cut off.
  expect((await getLoggedRequestFields('GET /score/search')).slice(0, 2)).toMatchObject([{ page: '1' }, { page: '1' }]);
});

test('"Try again" reloads the name of an artist, even if the scores have loaded', async () => {
  await callTestControl('next', { path: '/v2/artist/info', status: 500 });
  renderStack();
  openArtist(1);
  await screen.findAllByTestId('score-row');
  await userEvent.click(await screen.findByRole('button', { name: 'Try again' }));
  await screen.findByText('Elias Wendelin');
});

test('a search by title requests each page of scores only once', async () => {
  renderStack();
  openArtist(18);
  await screen.findAllByTestId('score-row');
  // Starting a search makes the screen load all remaining pages without scrolling.
  await fillField(screen.getByRole('textbox'), 'Wa');
  const getPages = async () => (await getLoggedRequestFields('GET /score/search')).map(({ page }) => page).join();
  // The pages are compared in order as one string, so a repeated page such as "1,2,2" can't match.
  await expect.poll(getPages).toBe('1,2,3,4,5,6,7,8');
});

test('an artist screen opened without an id shows an error and requests no scores', async () => {
  renderStack();
  openArtist();
  await screen.findByRole('button', { name: 'Try again' });
  expect(await getLoggedRequestFields('GET /score/search')).toEqual([]);
});

/**
 * The first address contains two known site names and gets "Facebook", which comes before
 * "YouTube" in the list. The second gets "Website", because the comparison is case-sensitive.
 */
const websites = ['https://youtube.example/facebook', 'https://Instagram.example'];
// Without a bio the sheet has no buttons at all, even if there are websites.
test.each([
  [{ bio: 'Born by the sea.', websites }, ['Read more', 'Facebook', 'Website']],
  [{ bio: null, websites }, []],
])('the artist info sheet for %o has the buttons %o', (info, buttonTexts) => {
  store.dispatch(changeActionSheetModalArtist(info));
  renderInApp(<ArtistInfoContainer />);
  expect(screen.queryAllByRole('button').map(({ textContent }) => textContent)).toEqual(buttonTexts);
});
