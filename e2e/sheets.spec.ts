import type { JSHandle, Page } from '@playwright/test';
import { expect, openApp, signIn, swipe, test } from './test';

const opener = (page: Page) => page.getByRole('button', { name: 'Sort by' });
const choices = (page: Page) => page.getByRole('radio');

async function openList(page: Page) {
  await signIn(page);
  await openApp(page, { link: 'vellora://my_scores' });
  await expect(page.getByTestId('score-row').filter({ visible: true }).first()).toBeVisible();
}

async function openSheet(page: Page) {
  await openList(page);
  await opener(page).click();
  // `hover` only waits until the sheet stops moving. On a busy machine, that can happen before it's completely open.
  await expect(choices(page).last()).toBeInViewport({ ratio: 1 });
  await choices(page).first().hover();
}

const ways: Record<string, (page: Page) => Promise<unknown>> = {
  'a drag': (page) => swipe(page, choices(page).first(), 400),
  'a tap outside': (page) => page.touchscreen.tap(195, 40),
  'the back button': (page) => page.goBack(),
  Escape: (page) => page.keyboard.press('Escape'),
};

for (const [name, close] of Object.entries(ways)) {
  test(`${name} closes a sheet, and the screen below still works`, async ({ page }) => {
    await openSheet(page);
    await close(page);
    await expect(choices(page)).toHaveCount(0);
    await opener(page).click();
    await expect(choices(page).first()).toBeVisible();
  });
}

for (const moment of ['is in the page', 'comes up']) {
  test(`a sheet can be closed as soon as it ${moment}`, async ({ page }) => {
    await openList(page);
    // Send the key from within the page, because Playwright would press it too late.
    await opener(page).evaluate(async (button: HTMLElement, waitsForMovement) => {
      button.click();
      const find = () => document.querySelector('[aria-modal] [role=radio]');
      while (!find() || (waitsForMovement && find()!.getBoundingClientRect().top >= innerHeight))
        await new Promise(requestAnimationFrame);
      document.activeElement?.dispatchEvent(new KeyboardEvent('keydown', { key: 'Escape', bubbles: true }));
      document.activeElement?.dispatchEvent(new KeyboardEvent('keyup', { key: 'Escape', bubbles: true }));
    }, moment === 'comes up');
    await expect(choices(page)).toHaveCount(0);
  });
}

test('a message that appears while a sheet is open is shown above it', async ({ page }) => {
  await openSheet(page);
  await page.evaluate(() => {
    const store = __device.app.store as { dispatch(action: object): void };
    store.dispatch({ type: 'CHANGE_ALERT_NOTIFICATIONS', title: 'No answer' });
  });
  const message = page.getByRole('alert');
  await message.getByRole('button', { name: 'OK' }).click();
  await expect(message).toBeHidden();
  await expect(choices(page).first()).toBeVisible();
});

test('closed sheets don’t pile up in memory', async ({ page }) => {
  await openList(page);
  const closed: JSHandle<WeakRef<Element>>[] = [];
  for (let opening = 0; opening < 3; opening++) {
    await opener(page).click();
    await expect(choices(page).first()).toBeVisible();
    closed.push(await page.evaluateHandle(() => new WeakRef(document.querySelector('[role=radio]')!)));
    await page.keyboard.press('Escape');
    await expect(choices(page)).toHaveCount(0);
  }
  // Timers and animations may keep a closed sheet in memory for a little longer.
  const countKept = async () => {
    await page.requestGC();
    const kept = await Promise.all(closed.map((sheet) => sheet.evaluate((choice) => !!choice.deref())));
    return kept.filter(Boolean).length;
  };
  await expect.poll(countKept).toBeLessThan(2);
});
