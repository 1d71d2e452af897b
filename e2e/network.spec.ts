/*
 * Checks that the app judges the connection by its requests and not by what the browser reports.
 * The browser claims to be offline throughout, while the network is cut only for one attempt to
 * send a comment.
 */
import type { Page } from '@playwright/test';
import { openSignIn, signInWithPassword } from './signInSteps';
import { expect, getButton, openApp, test } from './test';

const getAlert = (page: Page) => page.getByRole('alertdialog', { name: 'No connection' });

async function search(page: Page, term: string) {
  const field = page.getByRole('textbox', { name: 'Search for Scores' });
  await field.fill(term);
  await field.press('Enter');
}

test('if the browser wrongly says that it’s offline, the app works, and only reports a connection that is really lost', async ({
  page,
  context,
}) => {
  // The getter hides the browser's own value, and is in place before any code of the app runs, on
  // each page load. Even setOffline() doesn't change what the app reads here.
  await page.addInitScript(() => Object.defineProperty(navigator, 'onLine', { get: () => false }));
  await openApp(page);
  await openSignIn(page);
  await signInWithPassword(page, 'anna');
  await page.getByRole('tab', { name: 'Scores' }).click();
  await search(page, 'moonlight walk');
  const row = page.getByTestId('score-row').filter({ hasText: 'Moonlight Walk', visible: true }).first();
  await expect(row).toBeVisible();

  await openApp(page, { link: 'vellora://comments?scoreId=1001' });
  const field = page.getByRole('textbox', { name: 'Add a comment' });
  await field.fill('Written on the train');
  await context.setOffline(true);
  await getButton(page, 'Send').click();
  await getAlert(page).getByRole('button', { name: 'Ok' }).click();
  await context.setOffline(false);
  await getButton(page, 'Send').click();
  // The text survives the failed attempt, and sending it again must create one comment, not two.
  await expect(page.getByTestId('comment').filter({ hasText: 'Written on the train' })).toHaveCount(1);
  await expect(getAlert(page)).toBeHidden();
});
