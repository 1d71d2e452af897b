// What all benchmarks share. Each is a file here with one function, `(browser, address) => figures`.
import { markAsKnownDevice } from '../knownDevice.mjs';

export const scoreRow = '[data-testid=score-row]';

export const median = (values) => values.toSorted((a, b) => a - b)[values.length >> 1];

/** One measurement. With a `limit` it is over when it's higher; `note` is printed beside it. */
export const figure = (name, value, { unit = 'ms', digits = 0, limit, note } = {}) => ({
  name,
  value,
  unit,
  digits,
  limit,
  note,
});

/** The browser tells only of tasks over 50 ms, so without any the value is 0. */
export const longTaskFigure = (name, longest) =>
  figure(name, longest, { limit: 50, note: longest ? undefined : 'none over 50 ms' });

/** A page of somebody who has the app's first start behind them. */
export async function newPhonePage(browser, viewport = { width: 390, height: 844 }) {
  const page = await browser.newPage({ viewport });
  await page.addInitScript(markAsKnownDevice);
  return page;
}
