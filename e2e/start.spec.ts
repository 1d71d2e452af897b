import { readdirSync } from 'node:fs';
import type { Page } from '@playwright/test';
import { buildFolder } from '../tools/buildFolder.mjs';
import { runService } from '../tools/runService.mjs';
import { expect, openApp, signIn, test } from './test';

test('the app opens, and knows the device at the next start', async ({ page }) => {
  const asked: string[] = [];
  page.on('request', (request) => asked.push(new URL(request.url()).pathname));
  const experimentsAsked = () => asked.filter((path) => path === '/v2/ab/test').length;
  const getLaunchCount = () =>
    page.evaluate(
      () => JSON.parse(localStorage.getItem('kv/default-persist/marketing_modules') ?? '{}').launchCount as number,
    );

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

test.describe('the service has a bad day', () => {
  const spoil = (page: Page, fault: object) =>
    page.request.post('/__test/next', { data: { path: '/v2/*', times: 1000, ...fault } });
  const recover = (page: Page) => page.request.post('/__test/reset', { data: {} });
  test.afterEach(({ page }) => recover(page));

  test('each reply takes three seconds', async ({ page }) => {
    await spoil(page, { delay_ms: 3000 });
    await page.goto('/');
    await expect(page.getByTestId('score-row').first()).toBeVisible();
  });

  test('each reply is an error, until it gets better', async ({ page }) => {
    await spoil(page, { status: 500 });
    await page.goto('/');
    await expect(page.getByText('Something went wrong')).toBeVisible();
    await recover(page);
    await page.getByRole('button', { name: 'Try again' }).click();
    await expect(page.getByTestId('score-row').first()).toBeVisible();
  });

  test('it stops while the app is in use', async ({ page }) => {
    const service = await runService();
    await page.goto(service.address);
    await page.getByText('Moonlight Walk', { exact: true }).click();
    await expect(page.getByTestId('ScoreMain')).toBeVisible();
    await page.goBack();
    await page.getByRole('tab', { name: 'My library' }).click();
    await page.getByText('Saved Scores', { exact: true }).click();
    const upload = page.getByRole('button', { name: 'Upload', exact: true });
    await expect(upload).toBeVisible();

    await service.stop();
    // A long press shows a tooltip, whose code isn't there yet.
    await upload.click({ delay: 1000 });
    await page.goBack();
    await page.getByRole('tab', { name: 'Scores' }).click();
    await page.getByText('The Glass Staircase', { exact: true }).click();
    await expect(page.getByRole('alertdialog')).toContainText('Network request failed');
    await page.getByRole('button', { name: 'Close' }).click();
    await expect(page.getByTestId('BrowseMain')).toBeVisible();
  });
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

test('a tab keeps its header while its code is on its way', async ({ page }) => {
  await openApp(page);
  await page.route('**/code/**', () => {});
  for (const name of ['Courses', 'Songbooks', 'My library', 'Profile']) {
    await page.getByRole('tab', { name }).click();
    await expect(page.getByRole('progressbar')).toBeVisible();
    await expect(page.getByRole('button', { name: 'Notifications' })).toBeInViewport();
  }
});

test('a screen whose code a browser never asks for again opens after “Try again”, which starts the app anew', async ({
  page,
}) => {
  // What Firefox does once a file hasn't come.
  await page.route('**/code/ScreenCourses*.js', (route) =>
    route.request().resourceType() === 'fetch' ? route.continue() : route.abort(),
  );
  await openApp(page);
  const courses = page.getByRole('tab', { name: 'Courses' });
  await courses.click();
  const restart = page.waitForEvent('load');
  await page.getByRole('button', { name: 'Try again' }).click();
  await restart;
  await page.unrouteAll();
  await courses.click();
  await expect(page.getByRole('heading', { name: "Editor's picks" })).toBeVisible();
});

test('without a network “Try again” never leads out of the app, whatever of its code the browser has kept', async ({
  page,
  context,
}) => {
  await openApp(page);
  const file = readdirSync(`${buildFolder}/app/code`).find((name) => /^ScreenCourses.*\.js$/.test(name));
  // As the service worker does while it fetches the app.
  await page.evaluate((address) => fetch(address).then((answer) => answer.text()), `/code/${file}`);
  await context.setOffline(true);
  await page.getByRole('tab', { name: 'Courses' }).click();
  const asked = page.waitForRequest((request) => request.resourceType() === 'fetch' && request.url().includes(file!));
  await page.getByRole('button', { name: 'Try again' }).click();
  expect(await (await asked).response()).toBeNull();
  await expect(page.getByRole('button', { name: 'Try again' })).toBeVisible();
});

test.describe('a page that was open over an update', () => {
  test.afterEach(async ({ page }) => {
    await page.unrouteAll({ behavior: 'wait' }); // The last question for the newest page may still be under way.
    await page.request.post('/__test/reset', { data: {} });
  });

  /** Who looks for the newest page finds this one from now on. Gives back how often the app has started. */
  async function update(page: Page, makeNewest: (page: string) => string = renameApp) {
    let starts = 0;
    await page.route(
      ({ pathname }) => pathname === '/',
      async (route) => {
        if (route.request().isNavigationRequest()) {
          starts++;
          return route.continue();
        }
        const response = await route.fetch();
        return route.fulfill({ response, body: makeNewest(await response.text()) });
      },
    );
    return () => starts;
  }

  /** All that a new build changes in the page: libraries keep their names. */
  const renameApp = (page: string) => page.replace(/(?<=start-)[\w-]+/, 'new');

  test('makes way for the new one, once, and keeps the comment that was written', async ({ page }) => {
    await page.route('**/code/UserProfile*.js', (route) => route.fulfill({ status: 404 }));
    const getStarts = await update(page);
    await signIn(page);
    await openApp(page, { link: 'vellora://comments?scoreId=1001' });
    const field = page.getByRole('textbox', { name: 'Add a comment' });
    await field.fill('Bar 3 is "lovely"');
    const writer = page.getByTestId('comment').first().getByRole('button').first();
    await writer.click();
    await expect.poll(getStarts).toBe(2);
    await expect(field).toHaveValue('Bar 3 is "lovely"');
    await writer.click();
    await expect(page.getByRole('button', { name: /try again/i }).filter({ visible: true })).toBeVisible();
    expect(getStarts()).toBe(2);
  });

  test('stays while the log-in page of a Wi-Fi answers for the service', async ({ page }) => {
    await page.route('**/code/UserProfile*.js', (route) => route.fulfill({ status: 404 }));
    const getStarts = await update(page, () => '<script type="module" src="/login.js"></script>Welcome to our Wi-Fi');
    await openApp(page, { link: 'vellora://comments?scoreId=1001' });
    const asking = page.waitForResponse(
      (response) => new URL(response.url()).pathname === '/' && !response.request().isNavigationRequest(),
    );
    await page.getByTestId('comment').first().getByRole('button').first().click();
    await asking;
    const tryAgain = page.getByRole('button', { name: /try again/i }).filter({ visible: true });
    await tryAgain.click();
    await expect(tryAgain).toBeVisible();
    expect(getStarts()).toBe(1);
  });

  test('stays until a form is filled in, though what should come by itself is gone', async ({ page }) => {
    let tellWritten = () => {};
    const written = new Promise<void>((resolve) => (tellWritten = resolve));
    await page.route('**/code/AppSheets*.js', async (route) => {
      await written;
      await route.fulfill({ status: 404 });
    });
    const getStarts = await update(page);
    await signIn(page);
    await openApp(page, { link: 'vellora://my_sets/My' });
    const create = page.getByRole('button', { name: 'Create new set' }).filter({ visible: true });
    await create.first().click();
    await page.getByRole('textbox', { name: 'Set title' }).fill('For the cellar');
    const missing = page.waitForResponse(/AppSheets/);
    tellWritten();
    await missing;
    await create.click();
    await page.getByRole('button', { name: 'Done!' }).click();
    await expect.poll(getStarts).toBe(2);
    await expect(page.getByTestId('set-row').first()).toContainText('For the cellar');
  });
});
