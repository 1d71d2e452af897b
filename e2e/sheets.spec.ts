/*
 * Opens the “Sort by” sheet of the score list and checks how it closes, how it shares the screen
 * with a message, and whether it leaves memory. openList signs in and waits for a visible score
 * row; openSheet builds on it and waits until the sheet is open and at rest. Tests that need the
 * moments before that call openList and click the button themselves. An open sheet is recognized
 * by its radio options, so a count of 0 means that it's gone from the page, not merely hidden.
 */
import type { JSHandle, Page } from '@playwright/test';
import { expect, openApp, signIn, swipe, test } from './test';

const getSortButton = (page: Page) => page.getByRole('button', { name: 'Sort by' });
const getOptions = (page: Page) => page.getByRole('radio');

async function openList(page: Page) {
  await signIn(page);
  await openApp(page, { link: 'vellora://my_scores' });
  await expect(page.getByTestId('score-row').filter({ visible: true }).first()).toBeVisible();
}

async function openSheet(page: Page) {
  await openList(page);
  await getSortButton(page).click();
  // `hover` only waits until the sheet stops moving. On a busy machine, that can happen before it's completely open.
  await expect(getOptions(page).last()).toBeInViewport({ ratio: 1 });
  await getOptions(page).first().hover();
}

/**
 * Each key becomes the start of a test title, and each function gets a page whose sheet is fully
 * open.
 */
const closeMethods: Record<string, (page: Page) => Promise<unknown>> = {
  'a drag': (page) => swipe(page, getOptions(page).first(), 400),
  'a tap outside': (page) => page.touchscreen.tap(195, 40),
  'the back button': (page) => page.goBack(),
  Escape: (page) => page.keyboard.press('Escape'),
};

for (const [name, close] of Object.entries(closeMethods)) {
  test(`${name} closes a sheet, and the screen below still works`, async ({ page }) => {
    await openSheet(page);
    await close(page);
    await expect(getOptions(page)).toHaveCount(0);
    // An invisible layer left behind by the sheet would catch this tap, so the sheet has to open a
    // second time.
    await getSortButton(page).click();
    await expect(getOptions(page).first()).toBeVisible();
  });
}

for (const moment of ['is in the page', 'comes up']) {
  test(`a sheet can be closed as soon as it ${moment}`, async ({ page }) => {
    await openList(page);
    // Send the key from within the page, because Playwright would press it too late.
    await getSortButton(page).evaluate(async (button: HTMLElement, shouldWaitForMovement) => {
      button.click();
      const findOption = () => document.querySelector('[aria-modal] [role=radio]');
      // Checks once per frame. For “is in the page”, the loop ends when an option exists. For
      // “comes up”, it goes on while the option is below the window: at a height of 800, a top of
      // 800 waits and 799 ends it.
      while (!findOption() || (shouldWaitForMovement && findOption()!.getBoundingClientRect().top >= innerHeight))
        await new Promise(requestAnimationFrame);
      // Goes to the focused element and bubbles, so handlers on its ancestors get the key too.
      document.activeElement?.dispatchEvent(new KeyboardEvent('keydown', { key: 'Escape', bubbles: true }));
      document.activeElement?.dispatchEvent(new KeyboardEvent('keyup', { key: 'Escape', bubbles: true }));
    }, moment === 'comes up');
    await expect(getOptions(page)).toHaveCount(0);
  });
}

test('a message that appears while a sheet is open is shown above it', async ({ page }) => {
  await openSheet(page);
  await page.evaluate(() => {
    const store = __device.app.store as { dispatch(action: object): void };
    store.dispatch({ type: 'CHANGE_ALERT_NOTIFICATIONS', title: 'No answer' });
  });
  // On iPhones, screen readers would ignore the message.
  await expect(page.locator('[aria-modal=true]')).toHaveCount(0);
  const message = page.getByRole('alert');
  const okButton = message.getByRole('button', { name: 'OK' });
  // Fails if the open sheet pulls the focus back to itself.
  await okButton.focus();
  await expect(okButton).toBeFocused();
  await okButton.click();
  await expect(message).toBeHidden();
  await expect(getOptions(page).first()).toBeVisible();
});

test('closed sheets don’t pile up in memory', async ({ page }) => {
  await openList(page);
  // The handles keep only the WeakRefs alive, not the elements, so the test itself doesn't hold a
  // sheet in memory.
  const closedSheets: JSHandle<WeakRef<Element>>[] = [];
  for (let i = 0; i < 3; i++) {
    await getSortButton(page).click();
    await expect(getOptions(page).first()).toBeVisible();
    closedSheets.push(await page.evaluateHandle(() => new WeakRef(document.querySelector('[role=radio]')!)));
    await page.keyboard.press('Escape');
    await expect(getOptions(page)).toHaveCount(0);
  }
  // Timers and animations may keep a closed sheet in memory for a little longer.
  const countRemaining = async () => {
    await page.requestGC();
    const remaining = await Promise.all(closedSheets.map((sheet) => sheet.evaluate((weakRef) => !!weakRef.deref())));
    return remaining.filter(Boolean).length;
  };
  // One of the three sheets may remain, but two or more mean that they pile up. Each poll requests
  // another garbage collection.
  await expect.poll(countRemaining).toBeLessThan(2);
});
