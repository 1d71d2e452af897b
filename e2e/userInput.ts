import { expect, type Locator, type Page, test } from '@playwright/test';

/** What one picks rather than types: the phone shows a picker of its own for it. */
const picked = ['date', 'time', 'range'];

type Methods = 'click' | 'fill' | 'tap';
type Locators = { [Name in Methods]: (this: Locator, ...parameters: Parameters<Locator[Name]>) => Promise<void> };

/** A fault is reported where the test called, not here. */
const step = (title: string, body: () => Promise<void>) => test.step(title, body, { box: true });

/**
 * Playwright puts text into fields that no hand could reach, clicks with a mouse on a phone too, and goes back to pages
 * that the browser's own button passes over. From here on, in all tests of this worker, `fill` presses the field and
 * types, `click` taps where the device has touch, and `goBack` presses the Back button that many mice have.
 */
export function makeInputRealistic(page: Page) {
  const pages = Object.getPrototypeOf(page) as Page;
  pages.goBack = async function () {
    const mouse = await this.context().newCDPSession(this);
    const isBack = this.waitForEvent('framenavigated');
    // Going down, it would count as a press in the page.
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

/** On a phone held sideways it leaves a strip of the page. */
export const showKeyboard = (page: Page) => page.setViewportSize({ width: 844, height: 160 });

interface Place {
  x: number;
  y: number;
}

/** For what is more than a tap. */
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

/** A finger goes down at one place and lifts at another. */
export async function drag(page: Page, from: Place, to: Place, { rests = false } = {}) {
  const finger = await createFinger(page);
  await finger.down(from.x, from.y);
  for (let step = 1; step <= 20; step++)
    await finger.move(from.x + ((to.x - from.x) * step) / 20, from.y + ((to.y - from.y) * step) / 20);
  // A finger that rests before it lifts leaves no glide, whose length would depend on the machine's pace.
  if (rests) await page.waitForTimeout(200);
  await finger.up();
}

/** A finger goes down on an element and moves so many px down, or up when they are negative. */
export async function swipe(page: Page, on: Locator, down: number, options?: { rests?: boolean }) {
  const box = (await on.boundingBox())!;
  const from = { x: box.x + box.width / 2, y: box.y + 40 };
  await drag(page, from, { x: from.x, y: from.y + down }, options);
}
