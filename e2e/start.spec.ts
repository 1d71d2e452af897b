import { expect, test } from './test';

test('the app opens, and knows the device at the next start', async ({ page }) => {
  const asked: string[] = [];
  page.on('request', (request) => asked.push(new URL(request.url()).pathname));
  const experimentsAsked = () => asked.filter((path) => path === '/v2/ab/test').length;
  const getLaunchCount = () =>
    page.evaluate(() => JSON.parse(localStorage.getItem('kv/default-persist/marketing_modules') ?? '{}').launchCount as number);

  await page.goto('/');
  await expect(page.getByTestId('app')).toBeVisible();
  expect(experimentsAsked()).toBe(2);
  await expect.poll(getLaunchCount).toBe(1);

  asked.length = 0;
  await page.reload();
  await expect(page.getByTestId('app')).toBeVisible();
  expect(experimentsAsked()).toBe(1);
  await expect.poll(getLaunchCount).toBe(2);
});

test('the app opens when the service answers nothing but errors', async ({ page }) => {
  await page.route('/v2/**', (route) => route.fulfill({ status: 500, json: { message: 'Something went wrong here' } }));
  const faults: Error[] = [];
  page.on('pageerror', (error) => faults.push(error));
  await page.goto('/');
  await expect(page.getByTestId('app')).toBeVisible();
  expect(faults).toEqual([]);
});

test('started in the background, the app waits for its user', async ({ page }) => {
  const asked: string[] = [];
  page.on('request', (request) => asked.push(new URL(request.url()).pathname));
  await page.goto('/?state=background');
  await page.waitForFunction(() => '__device' in window);
  await page.waitForLoadState('networkidle');
  expect(asked.filter((path) => path.startsWith('/v2/'))).toEqual([]);

  await page.evaluate(() => window.__device.appState('active'));
  await expect(page.getByTestId('app')).toBeVisible();
});
