import { createReadStream, createWriteStream, existsSync, readdirSync, readFileSync } from 'node:fs';
import { rename } from 'node:fs/promises';
import { join } from 'node:path';
import { pipeline } from 'node:stream/promises';
import { createBrotliDecompress } from 'node:zlib';
import type { Page } from '@playwright/test';
import { buildFolder } from '../tools/buildFolder.mjs';
import { markTipsAsSeen } from '../tools/knownDevice.mjs';
import { expect, openApp, signIn, test } from './test';

// One after the other, so that the browser is unpacked once.
test.describe.configure({ mode: 'default' });

/** The last Chromium for Windows 7 and 8. */
async function unpackChromium109() {
  const program = 'dist/chromium109';
  if (existsSync(program)) return program;
  const part = `${program}.${process.pid}`;
  const packed = createReadStream('node_modules/@sparticuz/chromium/bin/chromium.br');
  await pipeline(packed, createBrotliDecompress(), createWriteStream(part, { mode: 0o755 }));
  await rename(part, program);
  return program;
}

/** Its program is for Linux on x64. Elsewhere the same must hold in the browser that is there. */
const hasChromium109 = process.platform === 'linux' && process.arch === 'x64';

test.use({
  launchOptions: async ({ launchOptions }, provide) =>
    provide(hasChromium109 ? { ...launchOptions, executablePath: await unpackChromium109() } : launchOptions),
});

test.describe(`in ${hasChromium109 ? 'Chromium 109' : 'the installed Chromium'}`, () => {
  const open = async (page: Page, link: string) => {
    await page.addInitScript(markTipsAsSeen);
    await signIn(page);
    await openApp(page, { link });
  };

  test('a score with notes opens', async ({ page }) => {
    await open(page, 'vellora://score/1001');
    await expect(page.locator('.score-sheet svg').first()).toBeVisible();
  });

  test('a PDF opens', async ({ page }) => {
    await open(page, 'vellora://score/1003');
    await expect(page.getByRole('button', { name: 'Settings', exact: true })).toBeVisible();
  });

  test('a course opens', async ({ page }) => {
    await open(page, 'vellora://course_id/301');
    await expect(page.getByRole('tab', { name: 'About' })).toBeVisible();
  });

  test('a comment is written', async ({ page }) => {
    await open(page, 'vellora://comments?scoreId=1001');
    await page.getByRole('textbox', { name: 'Add a comment' }).fill('Bar 3 is lovely');
    await page.getByRole('button', { name: 'Send' }).click();
    await expect(page.getByTestId('comment').filter({ hasText: 'Bar 3 is lovely' })).toHaveCount(1);
  });

  test.describe('at the first start', () => {
    test.use({ isFirstStart: true });

    test('a link opens in a tab of its own', async ({ page }) => {
      await openApp(page);
      const tab = page.waitForEvent('popup');
      await page.getByRole('link', { name: 'Privacy Policy' }).click();
      await tab;
    });
  });
});

test('no pattern looks behind: Safari 15 knows none that does', () => {
  const folder = `${buildFolder}/app`;
  const scripts = readdirSync(folder, { recursive: true, encoding: 'utf8' }).filter((name) => name.endsWith('.js'));
  expect(scripts.filter((name) => /\(\?<[=!]/.test(readFileSync(join(folder, name), 'utf8')))).toEqual([]);
});
