import { expect, type Locator, type Page, test } from '@playwright/test';

/** Types of input fields whose value is picked instead of typed. */
const picked = ['date', 'time', 'range'];

type Methods = 'click' | 'fill' | 'tap';
type Locators = { [Name in Methods]: (this: Locator, ...parameters: Parameters<Locator[Name]>) => Promise<void> };

/** Runs a step of a test. Failures point to the line of the test, not to this file. */
const step = (title: string, body: () => Promise<void>) => test.step(title, body, { box: true });

/**
 * Changes Playwright's methods for all tests of this worker, so that they only do what a user can do: `fill` clicks the
 * field and types, `click` taps on a touchscreen, and `goBack` presses the back button of a mouse, which skips the same
 * history entries as the browser's own button.
 */
export function makeInputRealistic(page: Page) {
  const pages = Object.getPrototypeOf(page) as Page;
  pages.goBack = async function () {
    const mouse = await this.context().newCDPSession(this);
    const isBack = this.waitForEvent('framenavigated');
    // Only send the release, because pressing the button down would count as a click in the page.
    await mouse.send('Input.dispatchMouseEvent', { type: 'mouseReleased', button: 'back', x: 0, y: 0, clickCount: 1 });
    await isBack;
    return null;
  };

  const locators = Object.getPrototypeOf(page.locator('body')) as Locators;
  const { click, fill, tap } = locators;

  locators.click = async function (options = {}) {
    const { button, clickCount, delay, ...rest } = options;
    await step(`Press ${String(this)}`, async () => {
      const hasTouch = await this.page().evaluate(() => navigator.maxTouchPoints > 0);
      if (hasTouch && !button && !clickCount && !delay) await tap.call(this, rest);
      else await click.call(this, options);
    });
  };

  locators.fill = async function (text, options) {
    await step(`Type into ${String(this)}`, async () => {
      if (picked.includes((await this.getAttribute('type')) ?? '')) return fill.call(this, text, options);
      await this.click(options);
      await expect(this).toBeFocused();
      const { keyboard } = this.page();
      if (await this.inputValue()) {
        await keyboard.press('ControlOrMeta+a');
        await keyboard.press('Backspace');
      }
      await keyboard.type(text);
    });
  };
}

/** Shrinks the page to the strip that an on-screen keyboard leaves in landscape. */
export const simulateOnScreenKeyboard = (page: Page) => page.setViewportSize({ width: 844, height: 160 });

interface Place {
  x: number;
  y: number;
}

/** Simulates a finger on the touchscreen, for gestures other than taps. */
export async function createFinger(page: Page) {
  const screen = await page.context().newCDPSession(page);
  const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd', touchPoints: Place[]) =>
    screen.send('Input.dispatchTouchEvent', { type, touchPoints });
  return {
    down: (x: number, y: number) => touch('touchStart', [{ x, y }]),
    move: (x: number, y: number) => touch('touchMove', [{ x, y }]),
    up: () => touch('touchEnd', []),
  };
}

export async function dragFinger(page: Page, from: Place, to: Place, { rests = false } = {}) {
  const finger = await createFinger(page);
  await finger.down(from.x, from.y);
  for (let step = 1; step <= 20; step++)
    await finger.move(from.x + ((to.x - from.x) * step) / 20, from.y + ((to.y - from.y) * step) / 20);
  // Pausing before the release avoids a momentum scroll, whose length would depend on the speed of the machine.
  if (rests) await page.waitForTimeout(200);
  await finger.up();
}

/** Swipes down by `down` px, or up if it's negative. The swipe starts on the element. */
export async function swipe(page: Page, on: Locator, down: number, options?: { rests?: boolean }) {
  const box = (await on.boundingBox())!;
  const from = { x: box.x + box.width / 2, y: box.y + 40 };
  await dragFinger(page, from, { x: from.x, y: from.y + down }, options);
}
