import { expect, signIn, test } from './test';

const score = '/device/documents/score.txt';

test('a file is there after a reload, and one that a reload cuts short never replaces it', async ({ page }) => {
  await page.goto('/');
  await page.evaluate((path) => __device.files.put(path, 'first'), score);
  await page.reload();
  expect(await page.evaluate((path) => __device.files.read(path), score)).toBe('first');

  await page.evaluate((path) => {
    void __device.files.put(path, new Uint8Array(200_000_000));
  }, score);
  await page.reload();
  expect(await page.evaluate((path) => __device.files.read(path), score)).toBe('first');
  expect(await page.evaluate(() => __device.files.list('/device/documents'))).toContain('score.txt');
});

test('the browser’s Back button is the back key, and leaves the page where it is', async ({ page, baseURL }) => {
  await page.goto('/');
  await expect.poll(() => page.evaluate(() => history.state)).toBe('guard');
  const presses = () => page.evaluate(() => __device.calls.filter(({ api }) => api === 'BackHandler.exitApp').length);
  await page.goBack();
  await page.goBack();
  await expect.poll(presses).toBe(2);
  expect(page.url()).toBe(`${baseURL}/`);
});

test('the better sound that two tabs fetch at once is there in both', async ({ page, context }) => {
  const tabs = [page, await context.newPage()];
  for (const tab of tabs) {
    await signIn(tab);
    await tab.goto('/');
    await tab.getByRole('tab', { name: 'Profile' }).click();
    await tab.getByText('HQ sound').click();
  }
  const buttons = tabs.map((tab) => tab.getByRole('button', { name: 'Download HQ sound' }));
  await Promise.all(buttons.map((button) => button.click()));
  for (const button of buttons) await expect(button).toBeDisabled();
});
