import { expect, type Locator, type Page, test } from '@playwright/test';

/** What one picks rather than types: the phone shows a picker of its own for it. */
const picked = ['date', 'time', 'range'];

type Methods = 'click' | 'fill' | 'tap';
type Locators = { [Name in Methods]: (this: Locator, ...parameters: Parameters<Locator[Name]>) => Promise<void> };

/** A fault is reported where the test called, not here. */
const step = (title: string, body: () => Promise<void>) => test.step(title, body, { box: true });

/**
 * Playwright puts text into fields that no hand could reach, and clicks with a mouse on a phone too. From here on, in
 * all tests of this worker, `fill` presses the field and types, and `click` taps where the device has touch.
 */
export function useHands(page: Page) {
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
