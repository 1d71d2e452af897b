/*
 * Checks how the app starts and recovers when the service is slow, failing or gone, when code
 * can't be loaded, and when a newer build has replaced the open one. The tests steer this from
 * outside: they ask the test service for faults, stop a service of their own, or intercept
 * requests with page.route. Routes and listeners have to be in place before the step that triggers
 * the request. Whether the app has reloaded is judged by load events or by counting requests for
 * its page.
 */
import { readdirSync } from 'node:fs';
import type { Page } from '@playwright/test';
import { buildFolderPath } from '../tools/buildFolder.mjs';
import { runService } from '../tools/runService.mjs';
import { expect, getButton, openApp, signIn, test } from './test';

test('the app only requests an id for the device at its first start, and counts its starts', async ({ page }) => {
  const requestedPaths: string[] = [];
  page.on('request', (request) => requestedPaths.push(new URL(request.url()).pathname));
  const countExperimentRequests = () => requestedPaths.filter((path) => path === '/v2/ab/test').length;
  // Before the app has saved anything, the fallback gives undefined instead of an error, so
  // polling can go on.
  const getLaunchCount = () =>
    page.evaluate(
      () => JSON.parse(localStorage.getItem('kv/default-persist/marketing_modules') ?? '{}').launchCount as number,
    );

  await page.goto('/');
  await expect(page.getByTestId('app')).toBeVisible();
  // The first start sends one request more to this path than a later start: 2 here, 1 after the
  // reload. Both numbers are read without polling, so the requests must be out by the time the app
  // is visible.
  expect(countExperimentRequests()).toBe(2);
  await expect.poll(getLaunchCount).toBe(1);

  // Empties the array in place, because the listener, which survives the reload, keeps adding to
  // this same one.
  requestedPaths.length = 0;
  await page.reload();
  await expect(page.getByTestId('app')).toBeVisible();
  expect(countExperimentRequests()).toBe(1);
  await expect.poll(getLaunchCount).toBe(2);
});

test.describe('with a faulty service', () => {
  // Applies to as many as 1000 requests, so that retries fail or lag as well. Values in `fault`
  // come last and can replace the defaults.
  const injectFault = (page: Page, fault: object) =>
    page.request.post('/__test/next', { data: { path: '/v2/*', times: 1000, ...fault } });

  test('the app opens even if each response takes three seconds', async ({ page }) => {
    await injectFault(page, { delay_ms: 3000 });
    await page.goto('/');
    await expect(page.getByTestId('score-row').first()).toBeVisible();
  });

  test('the app shows an error, and loads after “Try again” once the service has recovered', async ({ page }) => {
    await injectFault(page, { status: 500 });
    await page.goto('/');
    await expect(page.getByText('Something went wrong')).toBeVisible();
    await page.request.post('/__test/reset', { data: {} });
    await page.getByRole('button', { name: 'Try again' }).click();
    await expect(page.getByTestId('score-row').first()).toBeVisible();
  });

  test('the user can still navigate after the service has stopped', async ({ page }) => {
    // A separate instance, because the test stops it. Stopping the one behind the relative
    // addresses would disturb other tests.
    const service = await runService();
    await page.goto(service.address);
    await page.getByText('Moonlight Walk', { exact: true }).click();
    await expect(page.getByTestId('ScoreMain')).toBeVisible();
    await page.goBack();
    await page.getByRole('tab', { name: 'My library' }).click();
    await page.getByText('Saved Scores', { exact: true }).click();
    const uploadButton = getButton(page, 'Upload');
    await expect(uploadButton).toBeVisible();

    // From here on, the app has only what it has already loaded. Screens seen before must still
    // work, while opening another score has to end in an error that can be closed.
    await service.stop();
    // A long press shows a tooltip, whose code hasn't been loaded yet.
    await uploadButton.click({ delay: 1000 });
    await page.goBack();
    await page.getByRole('tab', { name: 'Scores' }).click();
    await page.getByText('The Glass Staircase', { exact: true }).click();
    await expect(page.getByRole('alertdialog')).toContainText('Network request failed');
    await page.getByRole('button', { name: 'Close' }).click();
    await expect(page.getByTestId('BrowseMain')).toBeVisible();
  });
});

test('an app that starts in the background sends no requests to the service until it is opened', async ({ page }) => {
  const requestedPaths: string[] = [];
  page.on('request', (request) => requestedPaths.push(new URL(request.url()).pathname));
  await page.goto('/?state=background');
  // An empty list proves nothing until the page's scripts have run and the network has come to
  // rest, hence the two waits.
  await page.waitForFunction(() => '__device' in window);
  await page.waitForLoadState('networkidle');
  expect(requestedPaths.filter((path) => path.startsWith('/v2/'))).toEqual([]);

  await page.evaluate(() => window.__device.appState('active'));
  await expect(page.getByTestId('app')).toBeVisible();
});

test('a tab shows its header while its code is loading', async ({ page }) => {
  await openApp(page);
  // The handler neither answers nor aborts, so the requests stay pending and the tabs keep
  // loading. It's added after openApp, which still needs its code.
  await page.route('**/code/**', () => {});
  for (const name of ['Courses', 'Songbooks', 'My library', 'Profile']) {
    await page.getByRole('tab', { name }).click();
    await expect(page.getByRole('progressbar')).toBeVisible();
    await expect(page.getByRole('button', { name: 'Notifications' })).toBeInViewport();
  }
});

test('in a browser that never requests a failed module again, “Try again” reloads the app', async ({ page }) => {
  // Simulate Firefox, which doesn't request a module again after it has failed to load.
  await page.route('**/code/ScreenCourses*.js', (route) =>
    route.request().resourceType() === 'fetch' ? route.continue() : route.abort(),
  );
  await openApp(page);
  const coursesTab = page.getByRole('tab', { name: 'Courses' });
  await coursesTab.click();
  // Waiting has to begin before the tap, or a quick reload could be missed.
  const pageLoad = page.waitForEvent('load');
  await page.getByRole('button', { name: 'Try again' }).click();
  await pageLoad;
  // Otherwise, the reloaded app would fail to load the same module again.
  await page.unrouteAll();
  await coursesTab.click();
  await expect(page.getByRole('heading', { name: "Editor's picks" })).toBeVisible();
});

test('“Try again” doesn’t reload the app while offline, even if the missing code is in the browser’s cache', async ({
  page,
  context,
}) => {
  await openApp(page);
  // The name is looked up because the part after “ScreenCourses” isn't fixed. The end of the
  // pattern leaves out names such as ScreenCourses-x.js.map.
  const fileName = readdirSync(`${buildFolderPath}/app/code`).find((name) => /^ScreenCourses.*\.js$/.test(name));
  // Put the file into the HTTP cache, as the service worker does when it downloads the app.
  await page.evaluate((url) => fetch(url).then((response) => response.text()), `/code/${fileName}`);
  await context.setOffline(true);
  await page.getByRole('tab', { name: 'Courses' }).click();
  const moduleRequest = page.waitForRequest(
    (request) => request.resourceType() === 'fetch' && request.url().includes(fileName!),
  );
  await page.getByRole('button', { name: 'Try again' }).click();
  // Playwright gives null when a request fails without a response. So the app did ask the network,
  // and the cached copy didn't answer in its place.
  expect(await (await moduleRequest).response()).toBeNull();
  await expect(page.getByRole('button', { name: 'Try again' })).toBeVisible();
});

test.describe('after an update, a page that was already open', () => {
  // The last check for an update may still be running.
  test.afterEach(({ page }) => page.unrouteAll({ behavior: 'wait' }));

  /**
   * Simulates an update: from now on, the app finds a newer page when it checks for one. Returns a function that counts
   * how often the app has started.
   */
  async function simulateUpdate(page: Page, transformPage: (page: string) => string = renameApp) {
    // Counts page loads: 1 after the first opening, 2 after one reload. The default for
    // transformPage is read only when the function is called, so renameApp can be declared further
    // down.
    let startCount = 0;
    await page.route(
      ({ pathname }) => pathname === '/',
      async (route) => {
        // Real page loads get the unchanged page, so the app can start. Only a check from within
        // the running app sees the transformed one, in which “start-abc” has become “start-new”.
        if (route.request().isNavigationRequest()) {
          startCount++;
          return route.continue();
        }
        const response = await route.fetch();
        return route.fulfill({ response, body: transformPage(await response.text()) });
      },
    );
    return () => startCount;
  }

  /** Renames the app's own script in the page, as a new build does. Libraries keep their file names. */
  const renameApp = (html: string) => html.replace(/(?<=start-)[\w-]+/, 'new');

  test('is reloaded once if code is missing, and keeps an unsent comment', async ({ page }) => {
    // Stays in place after the reload, so the second tap on the author fails as well. The app must
    // then offer “Try again” instead of reloading in a loop.
    await page.route('**/code/UserProfile*.js', (route) => route.fulfill({ status: 404 }));
    const getStartCount = await simulateUpdate(page);
    await signIn(page);
    await openApp(page, { link: 'vellora://comments?scoreId=1001' });
    const field = page.getByRole('textbox', { name: 'Add a comment' });
    await field.fill('Bar 3 is "lovely"');
    const authorButton = page.getByTestId('comment').first().getByRole('button').first();
    await authorButton.click();
    await expect.poll(getStartCount).toBe(2);
    await expect(field).toHaveValue('Bar 3 is "lovely"');
    await authorButton.click();
    await expect(page.getByRole('button', { name: /try again/i }).filter({ visible: true })).toBeVisible();
    // Still 2: one opening and one reload, although code was missing twice.
    expect(getStartCount()).toBe(2);
  });

  test('isn’t reloaded while the login page of a Wi-Fi network responds in place of the service', async ({ page }) => {
    await page.route('**/code/UserProfile*.js', (route) => route.fulfill({ status: 404 }));
    // The replacement has a module script too, but not one named like the app's. A differing
    // script alone must not count as an update.
    const getStartCount = await simulateUpdate(
      page,
      () => '<script type="module" src="/login.js"></script>Welcome to our Wi-Fi',
    );
    await openApp(page, { link: 'vellora://comments?scoreId=1001' });
    // Matches the app's own check, not a page load. Without waiting for it, the count could be
    // read before the app has decided.
    const updateCheck = page.waitForResponse(
      (response) => new URL(response.url()).pathname === '/' && !response.request().isNavigationRequest(),
    );
    await page.getByTestId('comment').first().getByRole('button').first().click();
    await updateCheck;
    const tryAgainButton = page.getByRole('button', { name: /try again/i }).filter({ visible: true });
    await tryAgainButton.click();
    await expect(tryAgainButton).toBeVisible();
    expect(getStartCount()).toBe(1);
  });

  test('isn’t reloaded before a form is sent, even if code that loads in the background is missing', async ({
    page,
  }) => {
    // The empty function is a placeholder until the promise hands over its real resolver on the
    // next line. Until that is called, the response for AppSheets is held back.
    let resolveFormFilled = () => {};
    const formFilled = new Promise<void>((resolve) => (resolveFormFilled = resolve));
    await page.route('**/code/AppSheets*.js', async (route) => {
      await formFilled;
      await route.fulfill({ status: 404 });
    });
    const getStartCount = await simulateUpdate(page);
    await signIn(page);
    await openApp(page, { link: 'vellora://my_sets/My' });
    const createButton = page.getByRole('button', { name: 'Create new set' }).filter({ visible: true });
    await createButton.first().click();
    await page.getByRole('textbox', { name: 'Set title' }).fill('For the cellar');
    // Set up before the response is released, so that it can't be missed. The code is then known
    // to be missing while the form is filled but not sent.
    const failedResponse = page.waitForResponse(/AppSheets/);
    resolveFormFilled();
    await failedResponse;
    await createButton.click();
    await page.getByRole('button', { name: 'Done!' }).click();
    // The reload may come only after “Done!”. An earlier one could have lost the title, which is
    // checked in the list below.
    await expect.poll(getStartCount).toBe(2);
    await expect(page.getByTestId('set-row').first()).toContainText('For the cellar');
  });
});
