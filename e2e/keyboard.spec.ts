/*
 * Works the app mostly by keyboard in a wide window and checks which element holds the focus after
 * each step. The tests cover lists, sheets, the pages of a score, comments and the first-start
 * tour. Some click with the mouse instead and check that the browser draws no focus ring then. A
 * typical test opens the app at a link, sends keys one after the other, and then waits with a
 * retrying assertion, because the app moves the focus in its own time.
 */
import type { Page } from '@playwright/test';
import { markTipsAsSeen } from '../tools/knownDevice.mjs';
import { expect, getButton, getField, openApp, signIn, test } from './test';

/**
 * Keys are sent strictly in order, but nothing waits for the app to react between two of them. A
 * test that depends on an intermediate state has to split the call and put an assertion in
 * between.
 */
async function pressKeys(page: Page, ...keys: string[]) {
  for (const key of keys) await page.keyboard.press(key);
}

// The column layout depends on this width. In the first test, ArrowRight goes from row 0 to row 1
// and ArrowDown from there to row 3, which works out only with two rows side by side.
test.use({ viewport: { width: 1440, height: 900 } });

test('a list has a single Tab stop: the row that was last reached with the arrow keys', async ({ page }) => {
  await openApp(page);
  const rows = page.getByTestId('score-row');
  // The arrow keys need a row to move to, so wait until the fourth one is loaded and in view.
  await expect(rows.nth(3)).toBeInViewport();
  await expect(getButton(page, 'Refresh')).toBeAttached();
  await rows.first().focus();
  await pressKeys(page, 'ArrowRight', 'ArrowDown');
  await expect(rows.nth(3)).toBeFocused();
  // Two Tabs are enough to leave the list and reach the tab bar. If each row were a stop, the
  // focus would still be among the rows. On the way back it must land on row 3 again, not on the
  // first row.
  await pressKeys(page, 'Tab', 'Tab');
  await expect(page.getByRole('tab', { name: 'Scores' })).toBeFocused();
  await pressKeys(page, 'Shift+Tab', 'Shift+Tab');
  await expect(rows.nth(3)).toBeFocused();
});

test('Tab stays within an open sheet, and closing the sheet returns the focus to the button that opened it', async ({
  page,
}) => {
  // Init scripts run when a page loads, so this has to come before the app is opened.
  await page.addInitScript(markTipsAsSeen);
  await openApp(page, { link: 'vellora://score/1009' });
  await getButton(page, 'Zoom').press('Enter');
  // press() focuses the button before it sends the key, so Tab starts from here and must come
  // round to "Reduce" instead of leaving the sheet.
  await getButton(page, 'Set Default Size').press('Tab');
  await expect(getButton(page, 'Reduce')).toBeFocused();
  await pressKeys(page, 'Escape');
  await expect(getButton(page, 'Zoom')).toBeFocused();
  await pressKeys(page, 'Tab', 'Shift+Tab');
  await expect(getButton(page, 'Zoom')).toBeFocused();
});

test('the arrow keys move between the options of a sheet', async ({ page }) => {
  await signIn(page);
  await openApp(page, { link: 'vellora://my_scores' });
  await getButton(page, 'Sort by').press('Enter');
  const options = page.getByRole('radio');
  await expect(page.getByRole('dialog')).toBeFocused();
  // The sheet itself has the focus at first, and the first arrow key goes to the checked option.
  // After that, Down and the first Up cancel out unless an end of the list gets in the way, and
  // the second Up leads to index 2.
  await pressKeys(page, 'ArrowDown');
  await expect(page.getByRole('radio', { checked: true })).toBeFocused();
  await pressKeys(page, 'ArrowDown', 'ArrowUp', 'ArrowUp');
  await expect(options.nth(2)).toBeFocused();
});

test('the arrow and page keys turn the pages of a focused score, and Enter moves the cursor to the page in view', async ({
  page,
}) => {
  await page.addInitScript(markTipsAsSeen);
  await openApp(page, { link: 'vellora://score/1001' });
  await expect(getButton(page, 'Settings')).toBeVisible();
  const pages = page.locator('.score-sheet > div:has(svg)');
  // With exactly two pages, a hidden first page means that the second one is in view.
  await expect(pages).toHaveCount(2);
  await pressKeys(page, 'Tab', 'ArrowRight');
  await expect(pages.first()).toBeHidden();
  const cursor = page.locator('.score-cursor');
  // Turning the page leaves the cursor behind on the first page, so it's out of sight until Enter
  // brings it over.
  await expect(cursor).toBeHidden();
  await pressKeys(page, 'Enter');
  await expect(cursor).toBeVisible();
  await pressKeys(page, 'PageUp');
  await expect(pages.first()).toBeVisible();

  // The first press doesn't turn the page yet. It scrolls to the part of the page that the details sheet covers.
  const getScrollTop = () => page.getByTestId('score-view').evaluate(({ scrollTop }) => scrollTop);
  await pressKeys(page, 'PageDown');
  await expect.poll(getScrollTop).toBeGreaterThan(200);
  await expect(pages.first()).toBeVisible();
  // End scrolls to the bottom of the page, so that the next PageDown has nothing left to scroll
  // and turns the page.
  await page.keyboard.press('End');
  await pressKeys(page, 'PageDown');
  await expect(pages.first()).toBeHidden();
  // This reads the position just once, so the new page must already start at its top when the old
  // one is hidden.
  expect(await getScrollTop()).toBe(0);
});

test('clicking a button shows no focus ring, even if the app was opened by a link', async ({ page }) => {
  await openApp(page, { link: 'vellora://my_scores' });
  const link = getButton(page, 'More about the music editor');
  const focusVisible = page.locator(':focus-visible');
  await link.click();
  await expect(link).toBeFocused();
  await expect(focusVisible).toHaveCount(0);
  // Returning to the same button by keyboard must show the ring. This also proves that the locator
  // can match, so the count of zero above means something.
  await pressKeys(page, 'Tab', 'Shift+Tab');
  await expect(focusVisible).toHaveAccessibleName('More about the music editor');
});

test('going back to a list shows no focus ring on the row that was clicked', async ({ page }) => {
  await page.addInitScript(markTipsAsSeen);
  await openApp(page, { link: 'vellora://hub_section/1' });
  const row = page.getByTestId('HubMain').getByTestId('score-row').nth(1);
  await row.click();
  await expect(getButton(page, 'Settings')).toBeVisible();
  await page.goBack();
  // Wait for the focus first. Without it, the check for a missing ring would pass before the row
  // is focused again.
  await expect(row).toBeFocused();
  await expect(page.locator(':focus-visible')).toHaveCount(0);
});

test('in an app opened by a link, a click on a button that disappears leaves no focus ring', async ({ page }) => {
  await openApp(page, { link: 'vellora://comments?scoreId=1001' });
  const replies = getButton(page, '3 replies');
  await replies.click();
  await expect(replies).toHaveCount(0);
  // Some other button must have taken over the focus, or the next line would pass merely because
  // nothing is focused.
  await expect(page.locator('button:focus')).toBeVisible();
  await expect(page.locator(':focus-visible')).toHaveCount(0);
});

test('when a focused button disappears, the element next to it gets the focus', async ({ page }) => {
  await signIn(page);
  await openApp(page, { link: 'vellora://comments?scoreId=1009' });
  const field = page.getByRole('textbox', { name: 'Add a comment' });
  await field.fill('A fine sketch');
  await getButton(page, 'Send').press('Enter');
  await expect(field).toBeFocused();
});

test.describe('in the tour', () => {
  // This option comes from the extended test object, and applies only inside this group.
  test.use({ isFirstStart: true });

  test('the focus moves to a form that fades in, and to each new question', async ({ page }) => {
    await openApp(page);
    await getButton(page, 'Continue with email').press('Enter');
    // Wait until the button has stopped moving. When pressed, it disappears, and the focus goes to the nearest element.
    await getButton(page, 'Login').hover();
    await getButton(page, 'Login').press('Enter');
    await expect(getButton(page, 'Sign up')).toBeFocused();
    await page.getByRole('textbox', { name: 'Username or email' }).fill('dora');
    await getField(page, 'Password').fill('practice-1');
    await pressKeys(page, 'Enter');
    await expect(page.getByRole('dialog')).toBeHidden();
    await getButton(page, 'Continue').press('Enter');
    // The element with the focus contains the question, so the next Tab leads to the first answer.
    await expect(page.locator(':focus')).toContainText('What do you play?');
    const piano = page.getByRole('checkbox', { name: 'Piano' });
    await pressKeys(page, 'Tab');
    await expect(piano).toBeFocused();
    // Retry until all answers have moved into place, because the arrow keys go by their positions.
    await expect(async () => {
      // Each try starts from "Piano" again, because a failed one may have moved the focus
      // elsewhere. The short timeout below leaves time for many tries.
      await piano.focus();
      await pressKeys(page, 'ArrowDown');
      await expect(page.getByRole('checkbox', { name: 'Violin' })).toBeFocused({ timeout: 300 });
    }).toPass();
  });
});
