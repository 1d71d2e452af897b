// Helpers for all benchmarks. Each `*.bench.mjs` exports a function `(browser, address) => measurements`.
import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { chromium } from '@playwright/test';
import { markAsKnownDevice } from '../knownDevice.mjs';
import { findChromium } from '../setup.mjs';

export const scoreRowSelector = '[data-testid=score-row]';

export const median = (values) => values.toSorted((a, b) => a - b)[values.length >> 1];

/** Creates a measurement, which fails if its value is above `limit`. `note` is printed next to it. */
export const createBenchmarkResult = (name, value, { unit = 'ms', digits = 0, limit, note } = {}) => ({
  name,
  value,
  unit,
  digits,
  limit,
  note,
});

/** Creates a measurement of the longest task. Browsers only report tasks over 50 ms, so `longestTaskTime` can be 0. */
export const createLongTaskResult = (name, longestTaskTime) =>
  createBenchmarkResult(name, longestTaskTime, { limit: 50, note: longestTaskTime ? undefined : 'none over 50 ms' });

const phoneSize = { width: 390, height: 844 };

/** Runs `work` in a browser with a profile. Like a phone's browser, it caches compiled code for the next page. */
export async function withPhoneBrowser(work) {
  const profileFolder = mkdtempSync(join(tmpdir(), 'phone-'));
  const browser = await chromium.launchPersistentContext(profileFolder, {
    executablePath: findChromium(),
    viewport: phoneSize,
  });
  try {
    await work(browser);
  } finally {
    await browser.close();
    rmSync(profileFolder, { recursive: true, maxRetries: 9 });
  }
}

/** Opens a page for a user who has finished the tour, by default in phone size. */
export async function openPhonePage(browser, viewport = phoneSize) {
  const page = await browser.newPage({ viewport });
  await page.addInitScript(markAsKnownDevice);
  return page;
}
