import { expect, type Locator, type Page, test } from '@playwright/test';

/** Types of input fields whose value is picked instead of typed. */
const pickerTypes = ['date', 'time', 'range'];

type MethodName = 'click' | 'fill' | 'tap';
type LocatorMethods = {
  [Name in MethodName]: (this: Locator, ...parameters: Parameters<Locator[Name]>) => Promise<void>;
};

/** Runs a step of a test. Failures point to the line of the test, not to this file. */
const runStep = (title: string, body: () => Promise<void>) => test.step(title, body, { box: true });

/**
 * Changes Playwright's methods for all tests of this worker, so that they only do what a user can do: `fill` clicks the
 * field and types, `click` taps on a touchscreen, and `goBack` presses the back button of a mouse, which skips the same
 * history entries as the browser's own button.
 */
export function makeInputRealistic(page: Page) {
  const pagePrototype = Object.getPrototypeOf(page) as Page;
  pagePrototype.goBack = async function () {
    const cdp = await this.context().newCDPSession(this);
    const navigationPromise = this.waitForEvent('framenavigated');
    // Only send the release, because pressing the button down would count as a click in the page.
    await cdp.send('Input.dispatchMouseEvent', { type: 'mouseReleased', button: 'back', x: 0, y: 0, clickCount: 1 });
    await navigationPromise;
    return null;
  };

  const locatorPrototype = Object.getPrototypeOf(page.locator('body')) as LocatorMethods;
  const { click, fill, tap } = locatorPrototype;

  locatorPrototype.click = async function (options = {}) {
    const { button, clickCount, delay, ...rest } = options;
    await runStep(`Press ${String(this)}`, async () => {
      const hasTouch = await this.page().evaluate(() => navigator.maxTouchPoints > 0);
      if (hasTouch && !button && !clickCount && !delay) await tap.call(this, rest);
      else await click.call(this, options);
    });
  };

  locatorPrototype.fill = async function (text, options) {
    await runStep(`Type into ${String(this)}`, async () => {
      if (pickerTypes.includes((await this.getAttribute('type')) ?? '')) return fill.call(this, text, options);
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

interface Point {
  x: number;
  y: number;
}

/** Simulates a finger on the touchscreen, for gestures other than taps. */
export async function createFinger(page: Page) {
  const cdp = await page.context().newCDPSession(page);
  const dispatchTouch = (type: 'touchStart' | 'touchMove' | 'touchEnd', touchPoints: Point[]) =>
    cdp.send('Input.dispatchTouchEvent', { type, touchPoints });
  return {
    down: (x: number, y: number) => dispatchTouch('touchStart', [{ x, y }]),
    move: (x: number, y: number) => dispatchTouch('touchMove', [{ x, y }]),
    up: () => dispatchTouch('touchEnd', []),
  };
}

export async function dragFinger(page: Page, from: Point, to: Point, { pauseAtEnd = false } = {}) {
  const finger = await createFinger(page);
  await finger.down(from.x, from.y);
  for (let step = 1; step <= 20; step++)
    await finger.move(from.x + ((to.x - from.x) * step) / 20, from.y + ((to.y - from.y) * step) / 20);
  // Pausing before the release avoids a momentum scroll, whose length would depend on the speed of the machine.
  if (pauseAtEnd) await page.waitForTimeout(200);
  await finger.up();
}

/** Swipes down by `distance` px, or up if it's negative. The swipe starts on the element. */
export async function swipe(page: Page, element: Locator, distance: number, options?: { pauseAtEnd?: boolean }) {
  const box = (await element.boundingBox())!;
  const from = { x: box.x + box.width / 2, y: box.y + 40 };
  await dragFinger(page, from, { x: from.x, y: from.y + distance }, options);
}
