// What all benchmarks share. Each is a file here with one function, `(browser, address) => figures`.
import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { chromium } from '@playwright/test';
import { markAsKnownDevice } from '../knownDevice.mjs';
import { findChromium } from '../setup.mjs';

export const scoreRowSelector = '[data-testid=score-row]';

export const median = (values) => values.toSorted((a, b) => a - b)[values.length >> 1];

/** One measurement. With a `limit` it is over when it's higher; `note` is printed beside it. */
export const createMeasurement = (name, value, { unit = 'ms', digits = 0, limit, note } = {}) => ({
  name,
  value,
  unit,
  digits,
  limit,
  note,
});

/** The browser tells only of tasks over 50 ms, so without any the value is 0. */
export const createLongTaskMeasurement = (name, longest) =>
  createMeasurement(name, longest, { limit: 50, note: longest ? undefined : 'none over 50 ms' });

const phoneSize = { width: 390, height: 844 };

/** Uses a browser that keeps the code that it has compiled, as a phone's does. One without a profile forgets it at each page. */
export async function withPhoneBrowser(work) {
  const profile = mkdtempSync(join(tmpdir(), 'phone-'));
  const phone = await chromium.launchPersistentContext(profile, {
    executablePath: findChromium(),
    viewport: phoneSize,
  });
  try {
    await work(phone);
  } finally {
    await phone.close();
    rmSync(profile, { recursive: true, maxRetries: 9 });
  }
}

/** A page of somebody who has the app's first start behind them. */
export async function newPhonePage(browser, viewport = phoneSize) {
  const page = await browser.newPage({ viewport });
  await page.addInitScript(markAsKnownDevice);
  return page;
}
