/*
 * Tests the list screens by opening them through navigation and using them as a user would, with
 * helpers that make a request fail or take the app offline. The app is reset before each test.
 */
import { screen, waitFor } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { beforeEach, expect, test } from 'vitest';
import { failNextRequest, setConnected, signIn, resetApp } from '@/modules/ebooks/ebooks.test.setup';
import { Screen } from '@/modules/navigation/screenNames';
import { getRouteName, goBack, press, openScreen } from '../screens.test.setup';

beforeEach(resetApp);

/**
 * `queryAllByTestId` returns an empty array instead of throwing, so the wait goes on while there
 * are no rows yet.
 */
const expectRows = (count: number) => waitFor(() => expect(screen.queryAllByTestId('ebook-row')).toHaveLength(count));

test('a songbook that is no longer a favorite disappears from the search results in the favorites', async () => {
  await signIn(1);
  openScreen(Screen.ebooksFavoriteScreen);
  await expectRows(2);
  await userEvent.type(screen.getByRole('textbox'), 'nocturnes{Enter}');
  await expectRows(1);

  await press(/^Nocturnes/);
  await press('Favorite');
  // The removal has to show before going back, because the favorites reload on focus. The search
  // for `nocturnes` is then repeated and finds nothing.
  await screen.findByRole('button', { name: 'Favorite', pressed: false });
  goBack();
  await screen.findByText('No Results Found');
  await press('Clear');
  await screen.findByRole('button', { name: /^Polonaises/ });
});

test('tapping a songbook while offline shows an alert instead of opening it', async () => {
  openScreen(Screen.ebooksCategoryMain, { id: 'popular', title: 'Popular' });
  await screen.findByRole('button', { name: /^Polonaises/ });
  // Goes offline after the rows have appeared, since the section itself has to load first.
  setConnected(false);
  await press(/^Polonaises/);
  await screen.findByRole('alertdialog', { name: 'No connection' });
  expect(getRouteName()).toBe(Screen.ebooksCategoryMain);
});

test('a section that failed to load can be loaded again', async () => {
  // Set up before the screen opens, because that loads on mount. One request fails, so the retry
  // succeeds.
  await failNextRequest('/ebook/section/info');
  openScreen(Screen.ebooksCategoryMain, { id: 'popular', title: 'Popular' });
  await press('Try again');
  await screen.findByRole('button', { name: /^Polonaises/ });
});

test('the screen with similar songbooks closes if they fail to load', async () => {
  await failNextRequest('/ebook/similar');
  openScreen(Screen.ebooksSimilarScreen, { ebookId: 401 });
  // Confirms that the screen did open; otherwise the check below could pass without it.
  expect(getRouteName()).toBe(Screen.ebooksSimilarScreen);
  await waitFor(() => expect(getRouteName()).toBe(Screen.libraryMain));
});
