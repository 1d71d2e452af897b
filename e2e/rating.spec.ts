import type { Page } from '@playwright/test';
import { expect, test } from './test';

async function signIn(page: Page) {
  const reply = await page.request.post('/__test/session', { data: { user: 1 } });
  const { token, refresh_token: refreshToken } = await reply.json();
  await page.addInitScript((auth) => {
    localStorage.setItem('kv/default/currentUserId', '1');
    localStorage.setItem('kv/1-persist/auth_modules', auth);
  }, JSON.stringify({ token, refreshToken, user: { id: 1 } }));
}

test('a score is rated from its screen; a refusal loses nothing', async ({ page }) => {
  await signIn(page);
  await page.goto('/');
  await page.getByRole('button', { name: 'Clementine for Trombone' }).click({ timeout: 15_000 });
  // The first score comes with a tour of its screen.
  await page.getByTestId('Close tooltip button').click({ timeout: 15_000 });

  await page.getByRole('button', { name: 'Rate', exact: true }).click();
  await page.getByRole('radio', { name: '5' }).click();
  await page.getByRole('textbox').fill('Made for my trombone');

  await page.request.post('/__test/next', { data: { path: '/v2/rating/score', status: 429 } });
  await page.getByRole('button', { name: 'Rate Score' }).click();
  await page.getByRole('alertdialog', { name: 'Error' }).getByRole('button', { name: 'Ok' }).click();
  await expect(page.getByRole('textbox')).toHaveValue('Made for my trombone');

  await page.getByRole('button', { name: 'Rate Score' }).click();
  await expect(page.getByRole('heading', { name: 'Rating Saved!' })).toBeVisible();
  await page.goBack();
  await expect(page.getByText('Thank you for rating this score!')).toBeVisible();
});
