/*
 * Tests the songbooks tab of the app, from its shelves and long lists to search, reading and
 * reviews. Most tests start with `openTab` as a guest, reach a songbook through a list or through
 * `openBook`, and return with the app's own button "Go back". Screens stack up on the way, so the
 * number of steps back has to match the number of screens that were opened. Several tests change
 * the size of the window or scroll, and then check positions instead of mere visibility.
 */
import type { Page } from '@playwright/test';
import { signInWithPassword } from './signInSteps';
import { expect, getButton, openApp, signIn, swipe, test } from './test';

const getSearchField = (page: Page) => page.getByRole('textbox', { name: 'Search for Songbooks' });
/**
 * Rows can be in the page without being visible, so leave those out, or `first` and `nth` could
 * pick one of them.
 */
const getRows = (page: Page) => page.getByTestId('ebook-row').filter({ visible: true });
const getCovers = (page: Page, name: string) => page.getByRole('group', { name }).getByTestId('ebook-cover');
const goBack = (page: Page) => getButton(page, 'Go back').click();

async function openTab(page: Page) {
  await openApp(page);
  await page.getByRole('tab', { name: 'Songbooks' }).click();
  // Wait for the content of the tab, so that callers can use it immediately.
  await expect(getButton(page, 'Popular')).toBeVisible();
}

async function openBook(page: Page, name: string) {
  await getSearchField(page).fill(name);
  await page.keyboard.press('Enter');
  await getRows(page).filter({ hasText: name }).click();
  await expect(getButton(page, 'Read')).toBeVisible();
}

test('a long list of songbooks only renders a few rows, and keeps its scroll position while a songbook is open', async ({
  page,
}) => {
  // The last row of the list, so it comes into view only at the very end.
  const leastPopularTitle = 'Duets for Flute and Harp';
  await signIn(page);
  await openTab(page);
  await getButton(page, 'Popular').click();
  // The wheel acts on what is under the pointer, so the pointer has to be over the list.
  await getRows(page).first().hover();
  const lastRow = getRows(page).filter({ hasText: leastPopularTitle });
  // One turn of the wheel may not reach the end. Each round scrolls further and then gives the row
  // 200 ms to appear.
  await expect(async () => {
    await page.mouse.wheel(0, 10_000);
    await expect(lastRow).toBeInViewport({ timeout: 200 });
  }).toPass({ intervals: [100] });
  // The list is at its end now. If rows stayed in the page after scrolling past, far more than 25
  // would have piled up.
  expect(await getRows(page).count()).toBeLessThan(25);

  await lastRow.click();
  await expect(getButton(page, 'Read')).toBeVisible();
  await goBack(page);
  await expect(lastRow).toBeInViewport();
  // The first step back led to the list, and this one leads to the shelves, where the opened
  // songbook must now be listed.
  await goBack(page);
  await expect(getCovers(page, 'Recently viewed').filter({ hasText: leastPopularTitle })).toBeInViewport({ ratio: 1 });
});

test('the focus ring of a cover isn’t cut off by its shelf', async ({ page }) => {
  await openTab(page);
  const cover = getCovers(page, 'Popular').first();
  const { x, y, width } = (await cover.boundingBox())!;
  // The clip is 10 pixels wide and covers the space from 4 to 2 pixels above the cover, where its
  // focus ring is drawn. For a cover at y = 200, that is 196 to 198.
  const getStripAbove = () => page.screenshot({ clip: { x: x + width / 2, y: y - 4, width: 10, height: 2 } });
  await getButton(page, 'Popular').focus();
  // Reach the cover with the keyboard, because browsers show a focus ring for that kind of focus.
  await page.keyboard.press('Tab');
  await expect(cover).toBeFocused();
  const stripWithRing = await getStripAbove();
  await page.keyboard.press('Tab');
  // The focus has moved on, so the ring is gone. If the shelf had cut it off, both strips would be
  // equal.
  expect(stripWithRing.equals(await getStripAbove())).toBe(false);
});

test('after a foldable phone is folded, songbooks and their details are in one column', async ({ page }) => {
  await page.setViewportSize({ width: 690, height: 829 });
  await openTab(page);
  await getButton(page, 'Popular').click();
  const getSecondRowLeft = async () => (await getRows(page).nth(1).boundingBox())?.x;
  // 345 is half the width of 690, so the second row is to the right of the first one. Once the
  // window is 344 wide, it has to start near the left edge.
  await expect.poll(getSecondRowLeft).toBeGreaterThan(345);
  await page.setViewportSize({ width: 344, height: 882 });
  await expect.poll(getSecondRowLeft).toBeLessThan(100);
  await getRows(page).first().click();
  await expect(getButton(page, 'Read')).toBeInViewport();
});

test('after a phone is rotated, even while a songbook is open, the same ones are in view', async ({ page }) => {
  await openTab(page);
  await getButton(page, 'Popular').click();
  await getRows(page).first().hover();
  await page.mouse.wheel(0, 2000);
  const row = getRows(page).filter({ hasText: 'Amazing Grace' });
  await expect(row).toBeInViewport();
  await page.setViewportSize({ width: 844, height: 390 });
  // The upright window was just 390 wide, so a position above 400 proves that the new layout with
  // a second column is there. Without this wait, the next check could still see the old one.
  await expect.poll(async () => (await row.boundingBox())?.x).toBeGreaterThan(400);
  await expect(row).toBeInViewport({ ratio: 1 });

  await row.click();
  await expect(getButton(page, 'Read')).toBeInViewport({ ratio: 1 });
  // Rotate while the songbook covers the list, so the list has to find its place again when it
  // returns.
  await page.setViewportSize({ width: 390, height: 844 });
  await goBack(page);
  await expect(row).toBeInViewport({ ratio: 1 });
});

const getSuggestion = (page: Page) => page.getByRole('option', { name: 'duets for violin and piano' });
const selectMethods = {
  // The button stays down for 100 ms. A list that closes as soon as the field loses the focus
  // would be gone before the release, and the click would be lost.
  mouse: (page: Page) => getSuggestion(page).click({ delay: 100 }),
  finger: (page: Page) => getSuggestion(page).click(),
  async screenReader(page: Page) {
    // The option itself gets the focus, and then a click without any pointer events before it.
    await getSuggestion(page).focus();
    await getSuggestion(page).dispatchEvent('click');
  },
  async keyboard(page: Page) {
    // The wanted suggestion is the second one, so it takes two steps down.
    for (const key of ['ArrowDown', 'ArrowDown', 'Enter']) await page.keyboard.press(key);
  },
};

test('a search suggestion can be chosen by mouse, touch, keyboard and screen reader', async ({ page }) => {
  await openTab(page);
  for (const selectSuggestion of Object.values(selectMethods)) {
    await getSearchField(page).fill('Du');
    await expect(getSuggestion(page)).toBeVisible();
    await selectSuggestion(page);
    await expect(getSearchField(page)).toHaveValue('duets for violin and piano');
    await expect(getRows(page).filter({ hasText: 'Duets for Violin and Piano' })).toBeVisible();
    await expect(page.getByRole('listbox')).toBeHidden();
    // Clear the field, so that the next method starts from the same state.
    await page.getByTestId('Ebooks search delete').click();
    await expect(getButton(page, 'Popular')).toBeVisible();
  }
});

test('the back button returns through three similar songbooks one by one', async ({ page }) => {
  await openTab(page);
  await openBook(page, 'Polonaises for Winter Evenings');
  const title = page.getByTestId('SongbookMain').getByRole('heading').first();
  const names: string[] = [];
  // Each round opens two screens, the list of similar songbooks and one songbook from it. The name
  // is stored before leaving, so after three rounds a fourth songbook is open and `names` holds
  // the three below it.
  for (let depth = 0; depth < 3; depth++) {
    names.push(await title.innerText());
    await getButton(page, 'You might also like').click();
    await getRows(page).nth(1).click();
    await expect(getButton(page, 'Read')).toBeVisible();
  }
  // Go through the names from the newest to the oldest, with two steps back for each: first to the
  // list, then to the songbook.
  for (const name of names.reverse()) {
    await goBack(page);
    await expect(getRows(page).first()).toBeVisible();
    await goBack(page);
    await expect(title).toHaveText(name);
  }
});

test('a songbook can be read and scrolled, and closed with the back button or Escape', async ({ page }) => {
  await openTab(page);
  await openBook(page, 'Polonaises for Winter Evenings');
  await getButton(page, 'Read').click();
  const book = page.frameLocator('iframe');
  await book.getByRole('link', { name: 'First Snow, Op. 9 No. 2' }).click();
  await expect(book.getByRole('img', { name: 'The notes of First Snow, Op. 9 No. 2' })).toBeInViewport();
  await expect(async () => {
    // Hold the finger still before lifting it. Otherwise, the book scrolls on, and the next tap only stops it.
    await swipe(page, page.locator('iframe'), 600, { pauseAtEnd: true });
    await expect(book.getByRole('heading', { level: 1 })).toBeInViewport({ timeout: 300 });
  }).toPass();
  await goBack(page);
  await expect(getButton(page, 'Read')).toBeVisible();

  await getButton(page, 'Read').click();
  // The click moves the focus into the book's frame, so that Escape is pressed there and not in
  // the app around it.
  await book.getByRole('heading', { level: 1 }).click();
  // Don't wait for the key press. Escape closes the frame that receives it, which may then never confirm it.
  page.keyboard.press('Escape').catch(() => {});
  await expect(getButton(page, 'Read')).toBeVisible();
});

test('the field for a review grows and shrinks with its text', async ({ page }) => {
  await openTab(page);
  await openBook(page, 'Loose Leaves');
  await getButton(page, 'Reviews').click();
  const field = page.getByRole('textbox', { name: 'Add a comment' });
  const getHeight = async () => (await field.boundingBox())!.height;
  await field.fill('Short and sweet');
  const oneLineHeight = await getHeight();
  // Three line breaks make four lines. Three presses of Backspace remove them again, and the
  // height has to return to exactly its first value.
  for (let line = 2; line <= 4; line++) await field.press('Enter');
  await expect.poll(getHeight).toBeGreaterThan(oneLineHeight + 30);
  for (let line = 2; line <= 4; line++) await field.press('Backspace');
  await expect.poll(getHeight).toBe(oneLineHeight);
});

test('a guest can sign in to send a review, rate the songbook and delete the review', async ({ page }) => {
  await openTab(page);
  await openBook(page, 'Loose Leaves');
  await getButton(page, 'Reviews').click();
  await page.getByRole('textbox', { name: 'Add a comment' }).fill('Short and sweet');
  await getButton(page, 'Send').click();
  // Sending as a guest leads to the sign-in. The text must survive it and be sent without being
  // typed again.
  await signInWithPassword(page, 'ben');
  await expect(page.getByRole('article')).toContainText('Short and sweet');

  await getButton(page, 'Rate Songbook').click();
  await page.getByRole('radio', { name: '4' }).click();
  await page.getByRole('dialog').getByRole('button', { name: 'Rate Songbook' }).click();
  await expect(page.getByRole('dialog')).toBeHidden();
  await getButton(page, 'More actions').click();
  await getButton(page, 'Delete').click();
  await expect(page.getByText('No reviews yet')).toBeVisible();
  await goBack(page);
  // The rating is separate from the review, so it is still there after the review has been
  // deleted.
  await expect(page.getByText('4 · Strings')).toBeVisible();
});
