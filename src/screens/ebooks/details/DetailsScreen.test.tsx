/*
 * Tests the songbook details through the rendered screens, the logged requests and the chunks in
 * the store. Songbook 401 has all the facts, while 402 lacks several. The cases cover failed
 * loads, favorites, ratings, guests who have to sign in, and sharing. Many of them wait for a
 * request or a chunk before they check the screen, because the updates are asynchronous.
 */
import { fireEvent, screen, waitFor } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { beforeEach, expect, test, vi } from 'vitest';
import { Share } from '@/core';
import {
  failNextRequest,
  getRetryTitle,
  connectionLoss,
  reportEvent,
  signIn,
  resetApp,
  showToast,
} from '@/modules/ebooks/ebooks.test.setup';
import { Screen } from '@/modules/navigation/screenNames';
import { store } from '@/store';
import { getLoggedRequestFields } from '../../../../service/testClient';
import {
  getRouteName,
  finishSignIn,
  goBack,
  hasSpinner,
  isAskedToSignIn,
  navigate,
  press,
  openScreen,
} from '../screens.test.setup';

beforeEach(resetApp);

/**
 * Returns once "Read" is visible, so the details have loaded and the tests can press buttons at
 * once.
 */
async function showBook(id: number) {
  openScreen(Screen.ebookDetailsStack, { id });
  await screen.findByRole('button', { name: 'Read' });
}
/**
 * A pressed button stands for a songbook that is a favorite or has been rated.
 */
const findPressedButton = (name: string, pressed = true) => screen.findByRole('button', { name, pressed });
/**
 * Lists the store keys of the open songbooks' chunks. The fallback covers a state without a
 * `screens` part.
 */
const getDetailsChunks = () =>
  Object.keys(store.getState()['screens'] ?? {}).filter((key) => key.includes('details_ebook'));

// `textContent` joins captions, values and subtitles without spaces, so a length of 48 reads
// "LENGTH48pages". For 402 only the instrument, the topics and a dash for the ISBN remain.
test.each([
  [
    401,
    /^RELEASED\d{4}\d\d \w+LENGTH\d+pagesInstrumentPiano, .*TopicsAlbumsPUBLISHER.+ISBN\w{10}COMPOSERSElias Wendelin$/,
  ],
  [402, /^InstrumentStringsTopicsAlbumsISBN—$/],
])('the details of songbook %i leave out unknown facts, except for the ISBN', async (id, expectedText) => {
  await showBook(id);
  expect(screen.getByRole('group', { name: 'Details' }).textContent).toMatch(expectedText);
});

test('the details screen closes if it fails to load, but stays open if a reload fails', async () => {
  await failNextRequest('/ebook/info', connectionLoss);
  openScreen(Screen.ebookDetailsStack, { id: 401 });
  await waitFor(() => expect(getRouteName()).toBe(Screen.libraryMain));
  // The chunk must be gone too, not just the screen.
  await waitFor(() => expect(getDetailsChunks()).toEqual([]));

  navigate(Screen.ebookDetailsStack, { id: 402 });
  await press('Reviews');
  await failNextRequest('/ebook/info', { body: '{}' });
  goBack();
  // The three requests are the failed one for 401, the first load of 402, and the failed reload
  // when the details regain focus.
  await waitFor(async () => expect(await getLoggedRequestFields('GET /ebook/info')).toHaveLength(3));
  await screen.findByRole('heading', { name: 'Loose Leaves' });
});

test('if the same songbook is open on two screens, adding it to the favorites on one updates the other', async () => {
  await signIn(1);
  await showBook(402);
  navigate(Screen.ebookDetailsStack, { id: 401 });
  navigate(Screen.ebookDetailsStack, { id: 402 });
  await press('Favorite');
  await findPressedButton('Favorite');
  await waitFor(() => expect(hasSpinner()).toBe(false));
  // Three screens are open for two songbooks. Each screen has its own chunk, even when the ID is
  // the same.
  expect(getDetailsChunks()).toHaveLength(3);
  goBack();
  goBack();
  await findPressedButton('Favorite');
  // The two closed screens took their chunks with them.
  expect(getDetailsChunks()).toHaveLength(1);
});

test('if a guest taps "Favorite", the songbook becomes a favorite after the sign-in', async () => {
  await showBook(402);
  await press('Favorite');
  // Nothing may be sent before the sign-in, so the log of favorite requests must still be empty.
  expect([isAskedToSignIn(), await getLoggedRequestFields('POST /ebook/favorite')]).toEqual([true, []]);
  await finishSignIn(2);
  await findPressedButton('Favorite');
  await waitFor(() => expect(showToast).toHaveBeenCalledWith({ title: expect.stringMatching(/^Added to favorites/) }));
  expect(reportEvent).toHaveBeenCalledWith('Songbook Like Click', { screen: 'SongbookMain' });
});

test('if a guest taps "Favorite", but closes the songbook before signing in, it doesn’t become a favorite', async () => {
  await showBook(402);
  await press('Favorite');
  goBack();
  // Waits until the songbook's chunk is removed, so the sign-in surely happens after the screen
  // has closed.
  await waitFor(() => expect(getDetailsChunks()).toEqual([]));
  await finishSignIn(2);
  expect(reportEvent).not.toHaveBeenCalledWith('Songbook Like Click', expect.anything());
});

test('a songbook stays a favorite if the request to remove it fails, and a toast shows the error', async () => {
  await signIn(1);
  await showBook(401);
  await failNextRequest('/ebook/favorite');
  await press('Favorite');
  // The arrays must match in length, so this means exactly one DELETE request with any fields, and
  // no spinner.
  await waitFor(async () =>
    expect([await getLoggedRequestFields('DELETE /ebook/favorite'), hasSpinner()]).toMatchObject([[{}], false]),
  );
  await findPressedButton('Favorite');
  await waitFor(() => expect(getRetryTitle()).toBe('Not for you'));
});

test('a rating needs at least one star, can be sent again after a failure, and is shown when the sheet reopens', async () => {
  await signIn(2);
  await showBook(402);
  await press('Rate');
  // Clicks without a star. The check of the logged ratings below finds only two, so this click
  // sent nothing.
  fireEvent.click(await screen.findByRole('button', { name: 'Rate Songbook' }));
  await userEvent.click(screen.getByRole('radio', { name: '4' }));
  await failNextRequest('/rating/ebook');
  await press('Rate Songbook');
  await waitFor(() => expect(showToast).toHaveBeenCalledWith({ title: 'Not for you', position: 'top' }));
  await press('Rate Songbook');
  await waitFor(() => expect(screen.queryByRole('dialog')).toBeNull());
  // The first 4 is the failed attempt and the second is the retry, which shows that the sheet kept
  // the chosen star.
  expect((await getLoggedRequestFields('POST /rating/ebook')).map(({ rating }) => rating)).toEqual(['4', '4']);

  // The button is now pressed, and the reopened sheet has to start with the saved rating.
  await userEvent.click(await findPressedButton('Rate'));
  await screen.findByRole('radio', { name: '4', checked: true });
});

test('a guest who taps "Rate" is asked to sign in', async () => {
  await showBook(402);
  await press('Rate');
  expect([isAskedToSignIn(), screen.queryByRole('dialog')]).toEqual([true, null]);
});

test('sharing a songbook sends its name and URL', async () => {
  // Replaces the native share dialog, which can't open in a test, and records the message passed
  // to it.
  const share = vi.spyOn(Share, 'open').mockResolvedValue(undefined as never);
  await showBook(402);
  await press('Share');
  expect(share.mock.lastCall?.[0].message).toMatch(/^Vellora sheet music Loose Leaves\nhttp.*\/402$/);
});
