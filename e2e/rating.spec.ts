/*
 * Rates a score from the button to the confirmation, with one failed request and a new page load
 * in between. The comment must outlive both, while the stars are chosen again.
 */
import { expect, getButton, signIn, test } from './test';

test('a score can be rated, and an unsent comment survives a failed request and a reload', async ({ page }) => {
  await signIn(page);
  await page.goto('/?link=vellora://score/1009');
  // The first score that a user opens shows tips about its screen.
  await page.getByTestId('Close tooltip button').click();

  await getButton(page, 'Rate').click();
  await page.getByRole('radio', { name: '5' }).click();
  await page.getByRole('textbox').fill('Made for my violin');

  // Makes the server answer the next rating with status 429. It has to come before the first
  // submission, and the second one succeeds.
  await page.request.post('/__test/next', { data: { path: '/v2/rating/score', status: 429 } });
  await page.getByRole('button', { name: 'Rate Score' }).click();
  await page.getByRole('alertdialog', { name: 'Error' }).getByRole('button', { name: 'Ok' }).click();
  await expect(page.getByRole('textbox')).toHaveValue('Made for my violin');

  // Loads the app anew, so the comment must come from storage.
  await page.goto('/?link=vellora://score/1009');
  // On this second visit, a dialog about practice mode opens first and has to be closed.
  await page.getByRole('dialog', { name: 'Practice mode' }).press('Escape');
  await getButton(page, 'Rate').click();
  await expect(page.getByRole('textbox')).toHaveValue('Made for my violin');
  await page.getByRole('radio', { name: '5' }).click();
  await page.getByRole('button', { name: 'Rate Score' }).click();
  await expect(page.getByRole('heading', { name: 'Rating Saved!' })).toBeVisible();
  await page.goBack();
  await expect(page.getByText('Thank you for rating this score!')).toBeVisible();
});
