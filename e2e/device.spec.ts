/*
 * Checks behaviour that depends on the browser around the app: files that outlive a reload, the
 * history behind the Back button, and work that two tabs do at once. The file test calls
 * `__device.files` inside the page, and the others use the visible app after `openApp` or
 * `signIn`. In the tests with two tabs, both belong to one browser context and so share its
 * storage.
 */
import { expect, openApp, signIn, test } from './test';

const scorePath = '/device/documents/score.txt';

test('a file keeps its content after a reload, even if the reload interrupts a write to the file', async ({ page }) => {
  await page.goto('/');
  await page.evaluate((path) => __device.files.put(path, 'first'), scorePath);
  await page.reload();
  expect(await page.evaluate((path) => __device.files.read(path), scorePath)).toBe('first');

  await page.evaluate((path) => {
    // `void` drops the promise, so `evaluate` returns while the 200 MB are still being written,
    // and the reload below can cut the write off. With a returned promise, the write would finish
    // first and replace 'first'.
    void __device.files.put(path, new Uint8Array(200_000_000));
  }, scorePath);
  await page.reload();
  expect(await page.evaluate((path) => __device.files.read(path), scorePath)).toBe('first');
  expect(await page.evaluate(() => __device.files.list('/device/documents'))).toContain('score.txt');
});

test('the browser’s Back button goes back through several screens in a row without a click in between', async ({
  page,
}) => {
  await openApp(page);
  await page.getByRole('tab', { name: 'My library' }).click();
  await page.getByRole('button', { name: 'Notifications' }).click();
  await expect(page.getByTestId('Activity')).toBeVisible();
  // Don't check the page in between, because the browser counts each of Playwright's checks as a click.
  for (let times = 0; times < 3; times++) await page.goBack();
  await expect(page.getByTestId('BrowseMain')).toBeVisible();
  await expect(page.getByRole('tab', { name: 'Scores' })).toHaveAttribute('aria-selected', 'true');
});

test('after a reload, the Back button on the first screen leaves the app instead of reloading it', async ({ page }) => {
  await page.goto('/user/password');
  await openApp(page);
  // These clicks come before the reload, so Back has to pass whatever they have added to the
  // history before it reaches the password page.
  for (const name of ['My library', 'Scores']) await page.getByRole('tab', { name }).click();
  await page.reload();
  await expect(page.getByTestId('BrowseMain')).toBeVisible();
  await page.goBack();
  await expect(page.getByText('Forgot your password?')).toBeVisible();
});

test('after several reloads, the Back button skips all history entries that were added by clicks', async ({ page }) => {
  await openApp(page);
  for (let loads = 0; loads < 3; loads++) {
    await page.reload();
    await expect(page.getByTestId('BrowseMain')).toBeVisible();
    // Three loads with 20 clicks each make 60 clicks, enough to fill the history. Its last index
    // is then 49.
    for (let presses = 0; presses < 20; presses++) await page.mouse.click(195, 5);
  }
  const cdp = await page.context().newCDPSession(page);
  const getHistoryIndex = async () => (await cdp.send('Page.getNavigationHistory')).currentIndex;
  // The browser only keeps the newest 50 history entries.
  expect(await getHistoryIndex()).toBe(49);
  await page.goBack();
  // A single step back has to lead from index 49 to the oldest entry.
  await expect.poll(getHistoryIndex).toBe(0);
});

test('the HQ sound can be downloaded in two tabs at the same time', async ({ page, context }) => {
  const tabs = [page, await context.newPage()];
  for (const tab of tabs) {
    await signIn(tab);
    await tab.goto('/');
    await tab.getByRole('tab', { name: 'Profile' }).click();
    await tab.getByText('HQ sound').click();
  }
  const buttons = tabs.map((tab) => tab.getByRole('button', { name: 'Download HQ sound' }));
  await Promise.all(buttons.map((button) => button.click()));
  // Both tabs download and unpack 30 MB, which takes a busy machine a while.
  for (const button of buttons) await expect(button).toBeDisabled({ timeout: 120_000 });
});

test('a score opens even if another tab was suspended while it downloaded the same score', async ({
  page,
  context,
}) => {
  const suspendedTab = await context.newPage();
  const [link, fileUrl] = ['vellora://score/1001', '**/files/scores/1001*'];
  // A handler that neither continues nor answers the request leaves it pending, so this download
  // never gets any data.
  await suspendedTab.route(fileUrl, () => {});
  // Start waiting before the app opens, or the request could be over before anyone listens for it.
  const request = suspendedTab.waitForRequest(fileUrl);
  await openApp(suspendedTab, { link });
  await request;
  // No timer runs in a suspended tab, not even the one that ends a download without data.
  await suspendedTab.evaluate(() => {
    // Timer ids count upwards, so a new timer has the highest one. If it gets 7, the loop clears 7
    // down to 1 and ends at 0.
    for (let id = Number(setTimeout(() => {})); id; id--) clearTimeout(id);
  });
  await openApp(page, { link });
  await expect(page.locator('.score-cursor')).toBeAttached();
});
