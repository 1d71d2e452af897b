import type { Page } from '@playwright/test';
import { expect, signIn, swipe, test } from './test';

/** A user comes back whose session has ended long ago. */
async function openExpired(page: Page) {
  await signIn(page, { user: 1, access_s: -60, refresh_s: -60 });
  await page.goto('/');
  // A pointer comes to rest only on what stands still, and on a busy machine the sheet may also do so on its way up.
  await expect(page.getByRole('button', { name: 'Log In' })).toBeInViewport({ ratio: 1 });
  await page.getByText('Your session has expired').hover();
}

const ways: Record<string, (page: Page) => Promise<unknown>> = {
  'a drag': (page) => swipe(page, page.getByText('Your session has expired'), 400),
  'a tap outside': (page) => page.touchscreen.tap(195, 40),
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

for (const moment of ['is in the page', 'comes up']) {
  test(`a sheet that is closed as soon as it ${moment} goes too`, async ({ page }) => {
    await signIn(page, { user: 1, access_s: -60, refresh_s: -60 });
    await page.goto('/');
    // From within the page, for a key from outside comes too late.
    await page.evaluate(async (waitsForMovement) => {
      const find = () =>
        [...document.querySelectorAll('[aria-modal] h1')].find(
          ({ textContent }) => textContent === 'Your session has expired',
        );
      while (!find() || (waitsForMovement && find()!.getBoundingClientRect().top >= innerHeight))
        await new Promise(requestAnimationFrame);
      document.activeElement?.dispatchEvent(new KeyboardEvent('keydown', { key: 'Escape', bubbles: true }));
      document.activeElement?.dispatchEvent(new KeyboardEvent('keyup', { key: 'Escape', bubbles: true }));
    }, moment === 'comes up');
    await expect(page.getByText('Your session has expired')).not.toBeAttached();
  });
}

test('its button leads to the sign-in', async ({ page }) => {
  await openExpired(page);
  await page.getByRole('button', { name: 'Log In' }).click();
  await expect(page.getByRole('button', { name: 'Continue with Google' })).toBeVisible();
});

test('a message that comes while the sheet is open lies above it', async ({ page }) => {
  await openExpired(page);
  await page.evaluate(() => {
    const store = __device.app.store as { dispatch(action: object): void };
    store.dispatch({ type: 'CHANGE_ALERT_NOTIFICATIONS', title: 'No answer' });
  });
  const message = page.getByRole('alert');
  await message.getByRole('button', { name: 'OK' }).click();
  await expect(message).toBeHidden();
  await expect(page.getByText('Your session has expired')).toBeVisible();
});
