import { expect, test } from './test';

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

// The app doesn't show pushes yet.
test.fixme('a push that arrives while the app is open is shown by the browser', async ({ page, context }) => {
  await context.grantPermissions(['notifications']);
  await page.goto('/');
  const push = { id: '7', data: { attributes: { campaign_id: '3', title: 'New scores', message: 'Three nocturnes' } } };
  await page.evaluate((payload) => __device.push.deliver(payload, 'foreground'), push);
  await expect
    .poll(() => page.evaluate(() => __device.notifications.shown()))
    .toMatchObject([{ title: 'New scores', message: 'Three nocturnes', visible: true }]);
});
