/*
 * Checks how users find scores in the running app: searching, filtering, scrolling lists and
 * returning to them from other screens. Most tests open the app, act on the list in view and
 * compare its rows by text and position. The helpers leave out hidden elements, because screens
 * and tabs that are covered can stay in the document. Lists change some time after an action, so a
 * test first waits for a sign of the new state and then measures. Some tests prepare a delayed
 * answer, a small window or a simulated keyboard beforehand.
 */
import type { Page } from '@playwright/test';
import { expect, getButton, getField, openApp, simulateOnScreenKeyboard, signIn, swipe, test } from './test';

/**
 * Without the filter, rows of hidden screens would count too, and `first()` could return one that
 * the user doesn't see.
 */
const getRows = (page: Page) => page.getByTestId('score-row').filter({ visible: true });
const getSearchField = (page: Page) =>
  page.getByRole('textbox', { name: 'Search for Scores' }).filter({ visible: true });
/**
 * Returns the text and top edge of the rows that start below 124 and no lower than 700 pixels. It
 * sorts them by position, as the order in the document may differ from the one on the screen.
 * Rounding hides shifts of a fraction of a pixel, so two results can be compared directly. It
 * reads the page once without waiting, so callers poll it where rows are still changing.
 */
const getVisibleRows = (page: Page) =>
  getRows(page).evaluateAll((elements) =>
    elements
      .map((row) => ({ top: Math.round(row.getBoundingClientRect().top), text: row.textContent }))
      .filter(({ top }) => top > 124 && top <= 700)
      .sort((a, b) => a.top - b.top),
  );

/**
 * Replaces the text in the field, so a second call starts a new search instead of extending the
 * first. It returns before the results arrive.
 */
async function search(page: Page, term: string) {
  await getSearchField(page).fill(term);
  await page.keyboard.press('Enter');
}

/** Scrolls the visible list down and waits until other rows are in view. */
async function scrollDown(page: Page) {
  // Also leaves the mouse pointer over the list, which a test needs if it turns the wheel
  // afterwards.
  await getRows(page).first().hover();
  const previousTexts = (await getVisibleRows(page)).map(({ text }) => text);
  await getRows(page)
    .first()
    .evaluate((row) => {
      let list: Element = row;
      // Climbs from the row to the nearest ancestor that scrolls, so the helper needs no name for
      // the list. It relies on such an ancestor: without one, the loop would run past the root
      // element and fail.
      while (getComputedStyle(list).overflowY !== 'auto') list = list.parentElement!;
      list.scrollTop = 900;
    });
  // Compares texts, not elements, because a list may reuse an element for another score. At least
  // four rows with new texts must appear before the helper returns.
  const getNewRows = async () => (await getVisibleRows(page)).filter(({ text }) => !previousTexts.includes(text));
  await expect.poll(async () => (await getNewRows()).length).toBeGreaterThan(3);
}

test('a tapped search suggestion appears among the recent searches, where it can be chosen by keyboard', async ({
  page,
}) => {
  await openApp(page);
  // Typing key by key gives the app the same events as a user would, so that suggestions appear.
  // The test then taps one instead of finishing the word.
  await getSearchField(page).pressSequentially('moo');
  await page.getByRole('option', { name: 'moonlight walk', exact: true }).click();
  await expect(getSearchField(page)).toHaveValue('moonlight walk');
  await expect(getRows(page).first()).toContainText('Moonlight Walk');
  await expect(page.getByText('Top hubs')).toBeHidden();

  await page.getByTestId('Explore search delete').click();
  await expect(page.getByText('Top hubs')).toBeVisible();
  await getSearchField(page).click();
  // Passing an array requires exactly one option. The recent searches must therefore contain the
  // tapped suggestion, but not the typed `moo`.
  await expect(page.getByRole('option')).toHaveText(['moonlight walk']);
  await page.keyboard.press('ArrowDown');
  await page.keyboard.press('Enter');
  await expect(getSearchField(page)).toHaveValue('moonlight walk');
});

test('screen readers read the search suggestions right after the field, before its buttons', async ({ page }) => {
  await openApp(page);
  await getSearchField(page).pressSequentially('moo');
  // The snapshot compares the order of the elements in the accessibility tree. It would fail if
  // the button came between the field and the list.
  await expect(page.locator('body')).toMatchAriaSnapshot(`
    - textbox "Search for Scores"
    - listbox:
      - option "moonlight walk"
    - button "Clear"
  `);
});

test('the search key of an Android keyboard starts the search, although the last word is still being composed', async ({
  page,
}) => {
  await openApp(page);
  await getSearchField(page).click();
  // Uses the browser's debugging protocol, because the normal keyboard functions can't leave a
  // word in the middle of its composition. The selection at 9 puts the cursor after the nine
  // letters of `moonlight`.
  const cdp = await page.context().newCDPSession(page);
  await cdp.send('Input.imeSetComposition', { text: 'moonlight', selectionStart: 9, selectionEnd: 9 });
  const pressEnter = (keyCode: number) =>
    cdp.send('Input.dispatchKeyEvent', { type: 'rawKeyDown', key: 'Enter', windowsVirtualKeyCode: keyCode });
  // With this code, an input method has used the key to confirm a word, as when typing Japanese.
  await pressEnter(229);
  await expect(getSearchField(page)).toBeFocused();
  // Code 13 is a real Enter. It must start the search and take the focus from the field, which
  // closes the keyboard on a phone.
  await pressEnter(13);
  await expect(getSearchField(page)).not.toBeFocused();
  await expect(getRows(page).first()).toContainText('Moonlight Walk');
});

test('the recently viewed scores start with the newest one, even if it was opened while another screen covered them', async ({
  page,
}) => {
  await signIn(page);
  await openApp(page);
  const cards = page.getByTestId('score-card');
  // Scrolls the cards away from their start. Otherwise, the newest card would be in view at the
  // end even if the list didn't return there.
  await cards.first().evaluate((card) => card.closest('[data-list="horizontal"]')!.scrollBy(900, 0));
  await expect(cards.filter({ hasText: 'Moonlight Walk' })).not.toBeInViewport();
  // Opens the favorites inside the running app. Loading a new address instead would reset the
  // scroll position that the test has just prepared.
  await page.evaluate(() => __device.link('https://link.vellora.example/share?deep_link_value=favorites'));
  await getRows(page).filter({ hasText: 'Polonaise' }).first().click();
  await page.getByTestId('Close tooltip button').click();
  // The first step leaves the score and the second one leaves the favorites, which uncovers the
  // cards again.
  for (const _ of [1, 2]) await getButton(page, 'Go back').click();
  await expect(cards.filter({ hasText: 'Polonaise' })).toBeInViewport();
});

test('a search only loads the second page of results when the user scrolls down to it', async ({ page }) => {
  await openApp(page);
  await expect(getRows(page).first()).toBeVisible();
  const requestedPages: (string | null)[] = [];
  page.on('request', (request) => {
    const { pathname, searchParams } = new URL(request.url());
    // Requests without a search text come from the list on the start screen and aren't recorded.
    if (pathname.endsWith('/score/search') && searchParams.get('text')) requestedPages.push(searchParams.get('page'));
  });
  await search(page, 'a');
  await expect(page.getByText('Top hubs')).toBeHidden();
  await scrollDown(page);
  // The list has moved by 900 pixels at this point, which must not be enough to request more
  // results. Turning the wheel by 3000 then has to load page 2.
  expect(requestedPages).toEqual(['1']);
  await page.mouse.wheel(0, 3000);
  await expect.poll(() => requestedPages).toContain('2');
});

test('a late response to an earlier search is ignored, and no error or empty result is shown meanwhile', async ({
  page,
}) => {
  await signIn(page);
  await openApp(page);
  await expect(getRows(page).first()).toBeVisible();
  // Watches the page from inside, because a message that appears briefly could be missed by checks
  // from outside. Once the flag is true, it stays true. The handle refers to the live object, so
  // its value at the end covers the whole search.
  const messageState = await page.evaluateHandle(() => {
    const state = { hasAppeared: false };
    const checkText = () =>
      (state.hasAppeared ||= /No Results Found|Something went wrong/.test(document.body.textContent));
    new MutationObserver(checkText).observe(document.body, { childList: true, subtree: true });
    return state;
  });
  // Holds back the answer to `moon` for three seconds, so that `nocturne`, searched for later, can
  // be answered first.
  await page.request.post('/__test/next', {
    data: { path: '/v2/score/search', where: { text: 'moon' }, delay_ms: 3000 },
  });

  // Starts waiting before the search, so that the response can't be missed, and leaves the promise
  // open. Awaiting it here would block the test, as the request hasn't been sent yet.
  const lateResponse = page.waitForResponse(/search\?text=moon/);
  await search(page, 'moon');
  await search(page, 'nocturne');
  // The results are checked after the late response has arrived completely. Checked earlier, they
  // would be right even if the app later replaced them.
  await (await lateResponse).finished();
  await expect(getRows(page).first()).toContainText('Nocturne');
  await expect(page.getByRole('progressbar')).toHaveCount(0);
  expect(await messageState.jsonValue()).toEqual({ hasAppeared: false });
});

test('the filter sheet can be scrolled by touch, and a selected filter applies immediately', async ({ page }) => {
  await openApp(page);
  await page.getByTestId('Explore search filter').click();
  // The sheet can't be scrolled before its opening animation has ended.
  await expect(getButton(page, 'Apply')).toBeInViewport({ ratio: 1 });
  await getButton(page, 'Difficulty Level').waitFor();
  await page.getByRole('radio', { name: 'Upload Date' }).hover();
  await swipe(page, page.getByRole('radio', { name: 'Upload Date' }), -250, { pauseAtEnd: true });
  // The first options must have left the view, which shows that the swipe has scrolled the sheet
  // and not just moved over it.
  await expect(page.getByRole('radio', { name: 'Relevance' })).not.toBeInViewport();

  await getButton(page, 'Difficulty Level').click();
  await page.getByRole('checkbox', { name: /^Advanced/ }).click();
  // The list behind the sheet must already show the filtered scores, although nobody has pressed
  // “Apply”.
  await expect(getRows(page).first()).toContainText('Advanced');
  await getButton(page, 'Reset').click();
  await expect(getRows(page).first()).toContainText('Moonlight Walk');
});

test.describe('in landscape', () => {
  const viewport = { width: 844, height: 390 };
  test.use({ viewport });

  test('the search field and the fields in sheets stay in view above the keyboard', async ({ page }) => {
    await openApp(page, { link: 'vellora://profile' });
    await getButton(page, 'Contact support').click();
    const emailField = page.getByRole('textbox', { name: 'Email' });
    await emailField.click();
    await simulateOnScreenKeyboard(page);
    await expect(emailField).toBeInViewport({ ratio: 1 });
    await swipe(page, page.getByText('Please, enter your email address'), -100);
    await expect(getButton(page, 'Submit')).toBeInViewport({ ratio: 1 });
    // Returns the window to its full height, which ends the simulation of the keyboard. The same
    // step separates the search field from the filter sheet below.
    await page.setViewportSize(viewport);
    await getButton(page, 'Close').press('Enter');

    await page.getByRole('tab', { name: 'Scores' }).click();
    await getSearchField(page).click();
    await simulateOnScreenKeyboard(page);
    await expect(getSearchField(page)).toBeInViewport({ ratio: 1 });
    await page.setViewportSize(viewport);

    // The third case is a number field inside the filter sheet. It must move above the keyboard
    // like the email field and the search field before it.
    await page.getByTestId('Explore search filter').click();
    const maxField = getField(page, 'To');
    await maxField.fill('4');
    await simulateOnScreenKeyboard(page);
    await expect(maxField).toBeInViewport({ ratio: 1 });
  });
});

test('the list keeps its scroll position when an opened score is added to “Recently viewed”', async ({ page }) => {
  // A score only counts as viewed once it can be played, which may take a while.
  test.slow();
  await openApp(page);
  await scrollDown(page);
  const visibleRows = await getVisibleRows(page);
  // Taps the second of the measured rows, 50 pixels below its top edge, so that the tap lands
  // inside the row. A tap at a position doesn't scroll the list first, as a click on the element
  // might.
  await page.touchscreen.tap(200, visibleRows[1]!.top + 50);
  await getButton(page, 'Settings').waitFor();
  // Sends the event straight to the button, which works even if the button is hidden or covered at
  // that moment.
  await page.getByTestId('Score back').dispatchEvent('click');

  // The new section lies above the part of the list in view, so it only has to exist. The rows
  // must then be at the same heights as before, although content was added above them.
  await expect(page.getByText('Recently viewed')).toBeAttached();
  await expect.poll(() => getVisibleRows(page)).toEqual(visibleRows);
});

test('clearing a search scrolls back to the top of the “Scores” tab', async ({ page }) => {
  await signIn(page);
  await openApp(page);
  await expect(page.getByText('Selected for you')).toBeVisible();
  await search(page, 'polonaise');
  // Waits until the results have replaced the start screen. Scrolling earlier could move the wrong
  // content.
  await expect(page.getByText('Selected for you')).toBeHidden();
  await expect(getRows(page).first()).toContainText('Polonaise');
  await scrollDown(page);
  await page.getByTestId('Explore search delete').click();
  await expect(page.getByText('Top hubs')).toBeInViewport();
});

test('going back restores the search on an artist screen and the scroll position on a composition screen', async ({
  page,
}) => {
  await openApp(page, { link: 'vellora://artist?artistId=1' });
  await expect(getRows(page).first()).toBeVisible();
  await getSearchField(page).fill('harbour');
  await page.getByRole('tab', { name: 'Compositions' }).click();
  await getButton(page, 'Polonaises for Winter Evenings').click();
  // Waits for the content of the composition before scrolling, so that the measured positions
  // don't change while it loads.
  await expect(page.getByText('22', { exact: true })).toBeVisible();
  await scrollDown(page);
  const visibleRows = await getVisibleRows(page);

  await getButton(page, 'Composition information').click();
  await getButton(page, 'Elias Wendelin').click();
  // The first artist screen stays in the document under the second one. The new screen must start
  // with an empty search field, while the text `harbour` is kept on the old one.
  await expect(page.getByTestId('Artist')).toHaveCount(2);
  await expect(getSearchField(page)).toHaveValue('');
  await expect(getRows(page).first()).toContainText('Northern Star');

  await getButton(page, 'Go back').click();
  // Polls, because the list may need a moment to return to its position. Both the texts and the
  // heights of the rows must match.
  await expect.poll(() => getVisibleRows(page)).toEqual(visibleRows);
  await getButton(page, 'Go back').click();
  await expect(getSearchField(page)).toHaveValue('harbour');
  await page.getByRole('tab', { name: 'Sheet music' }).click();
  await expect(getRows(page).first()).toContainText('Harbour Suite');
});

test('long names of a composition and its artist fit on a narrow screen', async ({ page }) => {
  // Names of 60 and 64 letters without a space offer no place for a normal line break, so the
  // layout has to break or shrink them by itself.
  const [name, artistName] = ['Polonaisen'.repeat(6), 'Wendelin'.repeat(8)];
  await page.setViewportSize({ width: 320, height: 568 });
  // Answers the request in the browser with the long names. The route must be set before the app
  // opens, or the real answer could arrive first.
  await page.route('**/song/info*', (route) => route.fulfill({ json: { name, artist: { id: 1, name: artistName } } }));
  await openApp(page, { link: 'vellora://songSheetmusic?compositionId=1' });
  await expect(page.getByText(name)).toBeInViewport({ ratio: 1 });
  await getButton(page, 'Composition information').click();
  await expect(page.getByText(artistName)).toBeInViewport({ ratio: 1 });
});

test('at 200 % zoom on a phone, the search field and the scores have room for their texts, and the tips of the first score can be closed', async ({
  page,
}) => {
  await page.setViewportSize({ width: 195, height: 422 });
  await openApp(page);
  await search(page, 'moonlight walk');
  // A field or title squeezed by the buttons beside it would still count as visible, so the test
  // measures the width. It requires more than 50 of the 195 pixels.
  for (const element of [getSearchField(page), getRows(page).first().getByText('Moonlight Walk')])
    expect((await element.boundingBox())!.width).toBeGreaterThan(50);
  await getRows(page).first().click();
  // Moves to the second tip before closing, since its position and size may differ from those of
  // the first one.
  await getButton(page, 'Next').click();
  await page.getByTestId('Close tooltip button').click();
  await expect(page.getByTestId('Close tooltip button')).toBeHidden();
});

test('hiding the header of the list during a search causes no ResizeObserver loop', async ({ page }) => {
  await page.setViewportSize({ width: 820, height: 1180 });
  await openApp(page, { tablet: '1' });
  await getSearchField(page).click();
  await expect(page.getByText('Top hubs')).toBeVisible();
  await expect(getRows(page).first()).toBeVisible();
  // A `ResizeObserver` loop throws no exception. The browser only reports it as an error event of the window.
  const errors = await page.evaluateHandle(() => {
    const messages: string[] = [];
    addEventListener('error', ({ message }) => messages.push(message));
    return messages;
  });

  // Searching hides the header above the results, which changes the sizes that an observer may be
  // watching. The list of messages must still be empty after the results have appeared.
  await search(page, 'moon');
  await expect(page.getByText('Top hubs')).toBeHidden();
  await expect(getRows(page).first()).toContainText('Moon');
  expect(await errors.jsonValue()).toEqual([]);
});

test('even the longest name of a difficulty level fits on the preview of a score', async ({ page }) => {
  await openApp(page, { locale: 'cs-CZ' });
  const level = page
    .getByTestId('score-row')
    .first()
    .getByText(/^Středně pokročilý/);
  // The whole label has to be in view. A ratio below 1 would mean that an edge cuts off part of
  // the long Czech name.
  await expect(level).toBeInViewport({ ratio: 1 });
});
