/*
 * Opens deep links of the app in an old browser engine and searches the built scripts for syntax
 * that another old browser can't parse. The launch options are resolved before the browser starts,
 * so the binary has to be unpacked by then. The deep link tests share one helper that hides the
 * tips, signs in and opens the link, and then they wait for something on the screen that shows it
 * has rendered. The last test opens no page: it reads the app's build folder, which must already
 * exist.
 */
import { createReadStream, createWriteStream, existsSync, readdirSync, readFileSync } from 'node:fs';
import { rename } from 'node:fs/promises';
import { join } from 'node:path';
import { pipeline } from 'node:stream/promises';
import { createBrotliDecompress } from 'node:zlib';
import type { Page } from '@playwright/test';
import { buildFolderPath } from '../tools/buildFolder.mjs';
import { markTipsAsSeen } from '../tools/knownDevice.mjs';
import { expect, getButton, openApp, signIn, test } from './test';

// Run the tests one after the other, so that the browser is only unpacked once.
test.describe.configure({ mode: 'default' });

/** Unpacks Chromium 109, the last version for Windows 7 and 8, and resolves to its path. */
async function unpackChromium109() {
  // The binary gets this name only after it has been unpacked completely, so a file that exists
  // here can be used as it is.
  const executablePath = 'dist/chromium109';
  if (existsSync(executablePath)) return executablePath;
  // The process ID keeps two processes that unpack at the same time from writing to the same file.
  const temporaryPath = `${executablePath}.${process.pid}`;
  const archive = createReadStream('node_modules/@sparticuz/chromium/bin/chromium.br');
  // If reading, decompressing or writing fails, pipeline rejects and the rename below is not
  // reached. The mode makes the file executable, without which the browser couldn't be launched.
  await pipeline(archive, createBrotliDecompress(), createWriteStream(temporaryPath, { mode: 0o755 }));
  await rename(temporaryPath, executablePath);
  return executablePath;
}

/** Whether Chromium 109 runs on this machine. If not, the tests use the installed Chromium. */
const hasChromium109 = process.platform === 'linux' && process.arch === 'x64';

test.use({
  launchOptions: async ({ launchOptions }, provide) =>
    provide(hasChromium109 ? { ...launchOptions, executablePath: await unpackChromium109() } : launchOptions),
});

test.describe(`in ${hasChromium109 ? 'Chromium 109' : 'the installed Chromium'}`, () => {
  const openLink = async (page: Page, link: string) => {
    // Init scripts run before the scripts of a page, so this has to be added before the first
    // navigation.
    await page.addInitScript(markTipsAsSeen);
    await signIn(page);
    await openApp(page, { link });
  };

  test('a score with notes opens', async ({ page }) => {
    await openLink(page, 'vellora://score/1001');
    await expect(page.locator('.score-sheet svg').first()).toBeVisible();
  });

  test('a PDF opens with all its texts', async ({ page }) => {
    // If a function is missing, the PDF library can leave out texts and only log a warning.
    const warnings: string[] = [];
    // Listens before the link is opened, so that warnings logged during loading are caught too.
    page.on('console', (message) => message.text().startsWith('Warning:') && warnings.push(message.text()));
    await openLink(page, 'vellora://score/1003');
    // Without this wait, the list would be compared while it is still empty because nothing has
    // loaded yet.
    await expect(getButton(page, 'Settings')).toBeVisible();
    expect(warnings).toEqual([]);
  });

  test('a course opens', async ({ page }) => {
    await openLink(page, 'vellora://course_id/301');
    await expect(page.getByRole('tab', { name: 'About' })).toBeVisible();
  });

  test('a comment can be sent', async ({ page }) => {
    await openLink(page, 'vellora://comments?scoreId=1001');
    await page.getByRole('textbox', { name: 'Add a comment' }).fill('Bar 3 is lovely');
    await page.getByRole('button', { name: 'Send' }).click();
    // Exactly one match is expected, so a comment that shows up twice fails as well.
    await expect(page.getByTestId('comment').filter({ hasText: 'Bar 3 is lovely' })).toHaveCount(1);
  });

  test('a score file can be chosen after the file dialog was canceled', async ({ page }) => {
    test.skip(!hasChromium109, 'Newer versions report a canceled dialog');
    await openApp(page);
    await page.getByTestId('Tab bar library').click();
    await page.getByText('Saved Scores').click();
    const uploadButton = getButton(page, 'Upload');
    // The wait begins before the click, as the event could otherwise fire unnoticed. No file is
    // chosen here, which leaves the first dialog without a result.
    await Promise.all([page.waitForEvent('filechooser'), uploadButton.click()]);
    // Clicks again until a second dialog opens. The limit of one second ends an attempt whose
    // click had no effect, so that the next one can begin.
    await expect(async () => {
      await Promise.all([page.waitForEvent('filechooser', { timeout: 1000 }), uploadButton.click()]);
    }).toPass();
  });

  test.describe('at the first start', () => {
    test.use({ isFirstStart: true });

    test('a link opens in a new tab', async ({ page }) => {
      await openApp(page);
      // Not awaited yet: the click below is what opens the tab.
      const tab = page.waitForEvent('popup');
      await page.getByRole('link', { name: 'Privacy Policy' }).click();
      await tab;
    });
  });
});

test('no regular expression of the app uses lookbehind, which Safari 15 doesn’t support', () => {
  const folder = `${buildFolderPath}/app`;
  const scripts = readdirSync(folder, { recursive: true, encoding: 'utf8' }).filter((name) => name.endsWith('.js'));
  // Matches (?<= and (?<! but not a named group such as (?<year>. One unsupported expression
  // literal is a syntax error that stops its whole script from running. Comparing names instead of
  // a count makes a failure list the affected files.
  expect(scripts.filter((name) => /\(\?<[=!]/.test(readFileSync(join(folder, name), 'utf8')))).toEqual([]);
});
