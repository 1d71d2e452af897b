import type { Page } from '@playwright/test';
import { expect, test } from './test';

/** A user comes back whose session has ended long ago. */
async function openExpired(page: Page) {
  const reply = await page.request.post('/__test/session', { data: { user: 1, access_s: -60, refresh_s: -60 } });
  const { token, refresh_token: refreshToken } = (await reply.json()) as Record<string, string>;
  await page.addInitScript((auth) => {
    localStorage.setItem('kv/default/currentUserId', '1');
    localStorage.setItem('kv/1-persist/auth_modules', auth);
  }, JSON.stringify({ token, refreshToken, user: { id: 1 } }));
  await page.goto('/');
  // A pointer comes to rest only on what stands still.
  await page.getByText('Your session has expired').hover({ timeout: 15_000 });
}

const ways: Record<string, (page: Page) => Promise<unknown>> = {
  'a drag': async (page) => {
    await page.mouse.down();
    await page.mouse.move(195, 830, { steps: 10 });
    await page.mouse.up();
  },
  'a tap outside': (page) => page.mouse.click(195, 40),
  'the back key': (page) => page.goBack(),
  Escape: (page) => page.keyboard.press('Escape'),
};

for (const [name, close] of Object.entries(ways)) {
  test(`the sheet closes by ${name}, and the screen below goes on`, async ({ page }) => {
    await openExpired(page);
    await close(page);
    await expect(page.getByText('Your session has expired')).toBeHidden();
    await page.getByRole('tab', { name: 'Profile' }).click();
    await expect(page.getByRole('tab', { name: 'Profile' })).toHaveAttribute('aria-selected', 'true');
  });
}

test('its button leads to the sign-in', async ({ page }) => {
  await openExpired(page);
  await page.getByRole('button', { name: 'Log In' }).click();
  await expect(page.getByRole('button', { name: 'Continue with Google' })).toBeVisible();
});
