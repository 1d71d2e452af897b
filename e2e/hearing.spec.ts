/*
 * Walks through the app the way a screen reader drives it, and checks where the focus lands and
 * which buttons can still be pressed. The tests find elements by role, accessible name or test id
 * and press them one after another. Locators are evaluated anew at each use, so one that was
 * created before a view changed also finds its element in the view that comes after.
 */
import { markTipsAsSeen } from '../tools/knownDevice.mjs';
import { expect, getButton, openApp, signIn, test } from './test';

// Tests for users of a screen reader, which taps the center of the element that it has read.

test('a sheet that fills the window has a close button, and restores the focus when it closes', async ({ page }) => {
  await openApp(page);
  await page.getByRole('tab', { name: 'Songbooks' }).click();
  const opener = page.getByRole('button', { name: 'Quick filters' }).filter({ visible: true });
  await opener.click();
  const sheet = page.getByRole('dialog', { name: 'Quick filters' });
  await expect(sheet.getByRole('checkbox').first()).toBeVisible();
  await sheet.getByRole('button', { name: 'Close' }).click();
  await expect(sheet).toBeHidden();
  await expect(opener).toBeFocused();
});

test('going back from a score focuses its row in the list, or the next row if the score was deleted', async ({
  page,
}) => {
  await signIn(page);
  await page.addInitScript(() => {
    const tips = { storeVersion: 1, onboarded: true, practiceModeTooltipShown: true };
    localStorage.setItem('kv/1-persist/score_modules', JSON.stringify(tips));
  });
  await openApp(page, { link: 'vellora://my_scores' });
  const rows = page.getByTestId('score-row').filter({ visible: true });
  await rows.nth(3).click();
  await expect(page.getByRole('img', { name: 'Page 1' })).toBeVisible();
  await page.goBack();
  await expect(rows.nth(3)).toBeFocused();

  // Index 4 is of no use after the deletion, because the row that was there moves up to 3. Its
  // text is read beforehand, so that the row can be recognized wherever it ends up.
  const nextRowText = (await rows.nth(4).textContent())!;
  await rows.nth(3).click();
  await page.getByRole('button', { name: 'Delete' }).click();
  await page.getByRole('alertdialog').getByRole('button').first().click();
  await expect(rows.filter({ hasText: nextRowText })).toBeFocused();
});

test('a screen reader user can refresh a list, and play a score after scrolling through its details', async ({
  page,
}) => {
  await page.addInitScript(markTipsAsSeen);
  await openApp(page);
  // The wait starts before the click. Otherwise a fast response could arrive unnoticed, and the
  // test would wait for one that never comes.
  const searchResponse = page.waitForResponse('**/score/search?*');
  await getButton(page, 'Refresh').click();
  await searchResponse;

  await page.getByTestId('score-row').first().click();
  await expect(getButton(page, 'Play')).toBeEnabled();
  // A screen reader scrolls to what it reads, and doesn't scroll back.
  await getButton(page, 'Follow').scrollIntoViewIfNeeded();
  await getButton(page, 'Play').click();
  await expect(getButton(page, 'Pause')).toBeVisible();
});
