/*
 * Runs the built app in a browser against servers that the tests start, stop and restart, and puts
 * it through lost networks, new builds, second tabs and full or broken storage. The functions that
 * start servers record them in one shared list, which is emptied after a test. The helpers build
 * on each other: saving a score first opens it through a link, and a link needs a first screen
 * that is already shown. A simulated full disk is patched in before the app's own code runs, and a
 * flag in sessionStorage switches it on and off.
 */
import { spawn } from 'node:child_process';
import { once } from 'node:events';
import { mkdirSync, readFileSync, writeFileSync } from 'node:fs';
import { type AddressInfo, connect } from 'node:net';
import { connect as connectWithTls } from 'node:tls';
import { serve } from '@hono/node-server';
import { serveStatic } from '@hono/node-server/serve-static';
import type { Page } from '@playwright/test';
import { Hono } from 'hono';
import { generate } from 'selfsigned';
import { buildFolderPath } from '../tools/buildFolder.mjs';
import { markTipsAsSeen } from '../tools/knownDevice.mjs';
import { runService } from '../tools/runService.mjs';
import { openSignIn, signInWithPassword } from './signInSteps';
import { expect, getButton, getField, openApp, signIn, test } from './test';

// The resolver rule sends piano.test to this machine, which gives the tests a host name other than
// localhost without any DNS entry. Certificate errors are ignored because the tests generate their
// own certificates. The two media switches accept the microphone prompt and supply a generated
// signal, so recording works on machines without a microphone.
test.use({
  browserArgs: [
    '--host-resolver-rules=MAP piano.test 127.0.0.1',
    '--ignore-certificate-errors',
    '--use-fake-ui-for-media-stream',
    '--use-fake-device-for-media-stream',
  ],
});

// Most of these tests start the app several times.
test.describe.configure({ timeout: 300_000 });

/** Servers that the current test has started. They are stopped after it, even if it fails. */
const startedServers: { stop(): unknown }[] = [];
// Calling splice(0) returns all entries and empties the list in one go, so the next test starts
// with none. A service that a test has already stopped itself is still in the list, so its stop
// function is called a second time here.
test.afterEach(() => Promise.all(startedServers.splice(0).map((service) => service.stop())));

async function startService(settings?: Record<string, string>) {
  const service = await runService(settings);
  startedServers.push(service);
  return service;
}

/** Starts a web server and resolves to its address. */
async function startHost({ fetch }: Hono) {
  // Port 0 lets the system pick a free port, so hosts of parallel tests don't collide. The number
  // is only known once the server listens, which is why the address is read after that event.
  const server = serve({ fetch, port: 0, hostname: '127.0.0.1' });
  await once(server, 'listening');
  startedServers.push({ stop: () => void server.close() });
  return `http://localhost:${(server.address() as AddressInfo).port}`;
}

// The script is added to the context rather than to the page, so that it also runs in the
// additional tabs that some tests open.
test.beforeEach(({ context }) => context.addInitScript(markTipsAsSeen));

const getText = (page: Page, content: string) =>
  page.getByText(content, { exact: true }).filter({ visible: true }).first();
const expectStarted = (page: Page) => expect(page.getByTestId('app')).toBeVisible();
/** A long timeout, because the first score also loads the notation library. */
const firstScoreTimeout = { timeout: 90_000 };
const expectLoaded = (page: Page) => expect(getButton(page, 'Settings')).toBeVisible(firstScoreTimeout);

const [pieceTitle, otherPieceTitle, pdfTitle] = [
  'Moonlight Walk',
  'Seven Lanterns',
  'Organ Book from a Mountain Church',
];

/**
 * Hands the link to the app while it is running, so the page isn't reloaded and keeps its state.
 * For the id 1001, the link ends with deep_link_sub1=1001.
 */
const followLink = (page: Page, id: number) =>
  page.evaluate(
    (url) => __device.link(url),
    `https://link.vellora.example/share?deep_link_value=score_id&deep_link_sub1=${id}`,
  );

async function openScore(page: Page, id: number) {
  // The app doesn't follow links before its first screen is shown.
  await expect(page.getByTestId('score-row').first()).toBeVisible();
  await followLink(page, id);
  await expectLoaded(page);
}

async function saveScore(page: Page, id: number, title: string) {
  await openScore(page, id);
  await getButton(page, 'Save').click();
  // The click returns before the score is stored. Tests that go offline, reload or look at another
  // tab next depend on the stored list, so wait until the title appears in it before leaving the
  // score.
  await expect
    .poll(() => page.evaluate(() => localStorage.getItem('kv/default-persist/songbook_modules')))
    .toContain(title);
  await getButton(page, 'Go back').click();
}

async function openSavedScores(page: Page) {
  await page.getByTestId('Tab bar library').click();
  await getText(page, 'Saved Scores').click();
}

/** Checks that a score plays: during playback, its cursor follows the synthesizer's clock. */
async function expectToPlay(page: Page) {
  const getCursorPosition = () => page.locator('.score-cursor').evaluate(({ style }) => style.transform);
  await expectLoaded(page);
  // The position has to be read before playback starts, as it is what later positions are compared
  // with. The first poll that finds another transform ends the wait. Pausing afterwards leaves the
  // score at rest for steps that follow, such as a recording.
  const initialPosition = await getCursorPosition();
  await getButton(page, 'Play').click();
  await expect.poll(getCursorPosition).not.toBe(initialPosition);
  await getButton(page, 'Pause').click();
}

/** Goes through the introduction and the soundcheck of practice mode, and starts a recording. */
async function expectToRecord(page: Page) {
  await page.evaluate(() => __device.permission('microphone', 'prompt', 'granted'));
  await getButton(page, 'Practice Mode').click();
  await getButton(page, 'Sounds good').click();
  for (const step of [1, 2, 3]) {
    await expect(page.getByText(`Step ${step} / 4`)).toBeVisible();
    // Waits until exactly one such button exists, so that the click can't land on the button of a
    // step that is just being replaced. The loop covers steps 1 to 3 of 4, and the buttons after
    // it belong to what follows them.
    await expect(getButton(page, 'Continue')).toHaveCount(1);
    await getButton(page, 'Continue').click();
  }
  for (const name of ['Start Calibration', 'Continue', 'Record']) await getButton(page, name).click();
  await expect(getButton(page, 'Stop recording')).toBeVisible();
}

test.describe('with a service worker', () => {
  test.use({ serviceWorkers: 'allow' });

  // The controller is null on a first visit, until a worker has been installed, activated and has
  // taken over the page. Tests that go offline or publish a new build must wait for this, or there
  // would be no worker yet that could answer requests.
  const expectInstalled = (page: Page) =>
    expect.poll(() => page.evaluate(() => !!navigator.serviceWorker.controller), { timeout: 90_000 }).toBe(true);

  test('the app starts without a network or an HTTP cache, and shows and plays saved scores', async ({
    page,
    context,
  }) => {
    const service = await startService();
    await page.goto(service.address);
    await expectStarted(page);
    await saveScore(page, 1001, pieceTitle);
    await saveScore(page, 1003, pdfTitle);
    await expectInstalled(page);

    // The order matters: the scores are saved and the worker is in control before the service goes
    // away. Clearing the browser cache empties the HTTP cache but not the Cache Storage, so from
    // here on, files can only come from the worker or from the app's own storage.
    await service.stop();
    await context.setOffline(true);
    await (await context.newCDPSession(page)).send('Network.clearBrowserCache');
    const failedPaths: string[] = [];
    // The listener is added only now, so that requests that failed while the service was still
    // running don't count.
    context.on('requestfailed', (request) => failedPaths.push(new URL(request.url()).pathname));
    // The query makes this address differ from that of the stored /index.html, so the worker has
    // to answer a navigation without comparing the whole address.
    await page.goto(`${service.address}/?locale=en-US`);

    for (const name of ['courses', 'ebooks', 'profile', 'explore']) {
      const tab = page.getByTestId(`Tab bar ${name}`);
      await tab.click();
      await expect(tab).toHaveAttribute('aria-selected', 'true');
      await expect(page.getByRole('progressbar').filter({ visible: true })).toHaveCount(0);
    }
    await openSavedScores(page);
    await getText(page, pdfTitle).click();
    await expect(page.getByRole('img', { name: 'Page 1' })).toBeVisible();
    await getButton(page, 'Go back').click();
    await getText(page, pieceTitle).click();
    await expectToPlay(page);
    await expectToRecord(page);
    await page.goto(`${service.address}/?`);
    await openSavedScores(page);
    await getText(page, pieceTitle).click();
    await expectLoaded(page);

    // The score is already saved, so pressing the button again and confirming with Submit removes
    // it. The list expected next has one entry, and a list given to toHaveText also checks the
    // number of rows, so a leftover row would fail the test.
    await getButton(page, 'Save').click();
    await getButton(page, 'Submit').click();
    await expect(page.getByTestId('score-row').filter({ visible: true })).toHaveText([new RegExp(pdfTitle)]);
    // Requests for data are bound to fail offline, and the app has to cope with that. Only code
    // and assets must not fail, because the worker should have stored them all.
    expect(failedPaths.filter((path) => /^\/(code|assets)\//.test(path))).toEqual([]);

    const cachedPaths = await page.evaluate(async () => {
      const requests = await Promise.all((await caches.keys()).map(async (name) => (await caches.open(name)).keys()));
      return requests.flat().map(({ url }) => new URL(url).pathname);
    });
    // Besides code and assets, exactly these two files may be in the caches. Any stored response
    // of the service would show up as an additional path. Sorting makes the result independent of
    // the order in which the files were stored.
    expect(cachedPaths.filter((path) => !/^\/(code|assets)\//.test(path)).sort()).toEqual([
      '/index.html',
      '/manifest.webmanifest',
    ]);
  });

  /** Starts a server that only has the built app. `publish` replaces the app with a new build with another title. */
  async function startStaticHost() {
    let isPublished = false;
    // The replacer looks at isPublished at each request, so one running host can serve first the
    // old and then the new build. Before publishing, it returns the match itself, which leaves the
    // file unchanged. Afterwards, the title Vellora becomes New.
    const readBuiltFile = (fileName: string, pattern: RegExp, replacement: string) =>
      readFileSync(`${buildFolderPath}/app/${fileName}`, 'utf8').replace(pattern, (match) =>
        isPublished ? replacement : match,
      );
    // The two patched files are registered before the static files, because the first handler that
    // responds wins. In the worker's script, the pattern replaces the word right before the entry
    // for index.html. This alone makes the script differ from the installed one, which is how a
    // browser notices a new worker.
    const host = new Hono()
      .on('GET', ['/', '/index.html'], (c) => c.html(readBuiltFile('index.html', /<title>\w+/, '<title>New')))
      .get('/serviceWorker.js', (c) =>
        c.body(readBuiltFile('serviceWorker.js', /\w+(?=","url":"index.html")/, 'new'), 200, {
          'Content-Type': 'text/javascript',
        }),
      )
      .use(serveStatic({ root: `${buildFolderPath}/app` }));
    return { address: await startHost(host), publish: () => (isPublished = true) };
  }

  test('a new build of the app is only used after all other tabs with the old build have been closed', async ({
    page,
    context,
  }) => {
    const host = await startStaticHost();
    await page.goto(host.address);
    await expectInstalled(page);

    host.publish();
    const secondTab = await context.newPage();
    await secondTab.goto(host.address);
    // A registration has a waiting worker while a new one is installed but the old one still
    // controls a page. The browser checks for a new worker when the second tab navigates, and the
    // poll gives it time to install.
    const isWaiting = () => secondTab.evaluate(async () => !!(await navigator.serviceWorker.ready).waiting);
    await expect.poll(isWaiting, { timeout: 90_000 }).toBe(true);
    await secondTab.reload();
    await expectStarted(secondTab);
    // Reloading one of two tabs must not switch builds: both tabs still have the old title, and
    // the new worker still waits. Otherwise the first tab could be left running old code against
    // the files of the new build.
    expect([await page.title(), await secondTab.title(), await isWaiting()]).toEqual(['Vellora', 'Vellora', true]);

    await secondTab.close();
    // Request files right after loading, as a browser with a window does for the page's icons.
    await page.addInitScript(() =>
      addEventListener('load', () => {
        // Starts 20 requests, from 0 to 190 ms after the page has loaded. They keep the old worker
        // busy at the time when the new one is to take over.
        for (let delay = 0; delay < 200; delay += 10) setTimeout(() => void fetch('/assets/icon-192.png'), delay);
      }),
    );
    await page.reload();
    await expect(page).toHaveTitle('New');
    await expectStarted(page);

    // Inline scripts are blocked even if the page comes from the cache and its host sends no security policy.
    const hasRun = await page.evaluate(() => {
      // An inline script runs synchronously when it is appended, unless a policy blocks it. So the
      // next line can tell at once whether it ran.
      document.head.append(Object.assign(document.createElement('script'), { text: 'window.hasRun = true' }));
      return 'hasRun' in window;
    });
    expect(hasRun).toBe(false);
  });

  test('a web page that arrives instead of the start page or of code is not stored', async ({ page }) => {
    const htmlType = { 'Content-Type': 'text/html' };
    // Some hosts send a page without a type.
    const replacedFiles = [
      { path: '/index.html', headers: htmlType },
      { path: '/code/', headers: htmlType },
      { path: '/code/', headers: {} },
    ];
    const host = new Hono()
      .use(async (c, next) => {
        // Requests that the worker makes have its script as their referrer. Only these get a wrong
        // page, so the page itself still loads normally and can register the worker again.
        const isFromServiceWorker = c.req.header('Referer')?.endsWith('/serviceWorker.js');
        const index = replacedFiles.findIndex(({ path }) => c.req.path.startsWith(path));
        if (!isFromServiceWorker || index < 0) return next();
        // Taking the entry out of the list means that each replacement is sent once. The first
        // match wins, so of the two entries for code, the one with a type is used before the one
        // without.
        const [{ headers }] = replacedFiles.splice(index, 1) as [(typeof replacedFiles)[0]];
        // A string as the body would get a text/plain type automatically. Encoded bytes get none,
        // which is what the entry with empty headers needs.
        return new Response(new TextEncoder().encode('Another page'), { headers });
      })
      .use(serveStatic({ root: `${buildFolderPath}/app` }));
    await page.goto(await startHost(host));
    // Each failed installation is repeated at the next start.
    for (const remainingCount of [2, 1, 0]) {
      // One installation may request the start page and code together and use up two replacements.
      // The count then drops from 3 to 1, which satisfies the limits 2 and 1, hence the comparison
      // with at most instead of an exact number.
      await expect.poll(() => replacedFiles.length, { timeout: 90_000 }).toBeLessThanOrEqual(remainingCount);
      await page.reload();
    }
    await expectInstalled(page);
    const storedPages = await page.evaluate(async () => {
      const responses = await (await caches.open((await caches.keys())[0]!)).matchAll();
      const texts = await Promise.all(responses.map((response) => response.text()));
      // Keeps both the replacement text and real start pages, so the expected single entry proves
      // two things: the start page was stored once, and none of the replacements was stored with
      // it.
      return texts.filter((text) => /^Another page$|<title>Vellora/.test(text));
    });
    expect(storedPages).toEqual([expect.stringContaining('<title>Vellora')]);
  });

  test('the app starts even if the browser fails to read its cache, as Safari sometimes does', async ({
    page,
    context,
  }) => {
    await page.goto((await startStaticHost()).address);
    await expectInstalled(page);
    // This runs inside the worker, not in the page, because it is the worker that looks up files
    // when the page reloads. The page's own caches object is a different one and stays intact.
    await context.serviceWorkers()[0]!.evaluate(() => {
      caches.match = () => Promise.reject(new TypeError('Internal error'));
    });
    await page.reload();
    await expectStarted(page);
  });
});

/** Matches the files whose content type nginx 1.18 knows. It sends all others as `application/octet-stream`. */
const knownTypes = /\/$|\.(css|html|jpg|js|json|png|svg|txt|woff2)$/;

test('an app on a static host can load data, videos and scores from a service at another address', async ({ page }) => {
  // The host and the service need each other's address: the service must allow the host's origin,
  // and the code must contain the service's address. The code is patched at each request, so it is
  // enough that this is set before the first page is opened.
  let apiUrl = '';
  const host = new Hono()
    .use(async (c, next) => {
      // The static handler sets the content type, so it has to run first, and the type is
      // overridden afterwards. A path ending in .mp4, for example, isn't in the list and is sent
      // as application/octet-stream.
      await next();
      if (!knownTypes.test(c.req.path)) c.header('Content-Type', 'application/octet-stream');
    })
    .get('/code/:file{.+\\.js}', (c) => {
      const code = readFileSync(`${buildFolderPath}/app${c.req.path}`, 'utf8');
      // Set the address of the service, as a build with `VITE_API_BASE_URL` does.
      const patchedCode = code.replaceAll('{BASE_URL:', `{VITE_API_BASE_URL:"${apiUrl}",BASE_URL:`);
      return c.body(patchedCode, 200, { 'Content-Type': 'text/javascript' });
    })
    .use(serveStatic({ root: `${buildFolderPath}/app` }));
  const address = await startHost(host);
  apiUrl = `${(await startService({ ALLOWED_ORIGINS: address })).address}/v2`;
  const corsErrors: string[] = [];
  page.on('console', (message) => message.text().includes('CORS') && corsErrors.push(message.text()));

  for (const [tabName, expectedText] of [
    ['ebooks', 'Show 60 songbook(s)'],
    ['courses', 'Beginner'],
  ] as const) {
    await page.goto(address);
    await page.getByTestId(`Tab bar ${tabName}`).click();
    await getButton(page, 'Quick filters').click();
    await expect(getText(page, expectedText)).toBeVisible();
  }
  await page.goto(`${address}/?link=vellora://course_id/302`);
  // A time above 0 shows that the video is not only found but also decoded and playing, despite
  // its generic content type.
  await expect
    .poll(() => page.locator('video').evaluate((video: HTMLVideoElement) => video.currentTime))
    .toBeGreaterThan(0);
  await page.goto(`${address}/?link=vellora://score/1001`);
  await expectLoaded(page);
  await page.goto(`${address}/?link=vellora://score/1003`);
  await expect(page.getByRole('img', { name: 'Page 1' })).toBeVisible();
  expect(corsErrors).toEqual([]);
});

interface Auth {
  token: string | null;
  refreshToken: string | null;
  user: { name: string | null };
}
/**
 * Only plain values can be passed from the page to the test, so this picks the three that matter
 * out of the store and puts the user's name on the same level as the tokens.
 */
const getAuth = (page: Page) =>
  page.evaluate(() => {
    const { token, refreshToken, user } = (__device.app.store as { getState(): { modules: { auth: Auth } } }).getState()
      .modules.auth;
    return { token, refreshToken, name: user.name };
  });

test('an account, its session and its sets are still there after the service was killed and restarted', async ({
  page,
}, { outputDir }) => {
  const settings = { DATA_DIR: outputDir, TEST_CONTROLS: '' };
  const { address, stop } = await startService(settings);
  await page.goto(address);
  await openSignIn(page);
  await getButton(page, 'Create account').click();
  await getField(page, 'Username').fill('nadia');
  await getField(page, 'Email').fill('nadia@example.test');
  await getField(page, 'Password').fill('practice-9');
  await page.getByRole('dialog').getByRole('button', { name: 'Sign up', exact: true }).click();
  await expect(page.getByRole('dialog')).toBeHidden();

  await page.goto(`${address}/?link=vellora://my_sets/My`);
  await getButton(page, 'Create new set').first().click();
  await getField(page, 'Set title').fill('For the cellar');
  await getButton(page, 'Create new set').click();
  await getButton(page, 'Done!').click();
  await expect(page.getByTestId('set-row')).toContainText('For the cellar');
  // While the first service runs, a second one must refuse the same folder. It is started without
  // startService because a rejected start leaves nothing to stop.
  await expect(runService(settings)).rejects.toThrow('is in use by another service');

  await stop();
  // The port must be the same as before. It is part of the origin, and the browser keeps the
  // session per origin, so on another port the page would be signed out and the reload would not
  // reach the service.
  await startService({ ...settings, PORT: new URL(address).port });
  await page.reload();
  await expect(page.getByTestId('set-row')).toContainText('For the cellar');
  expect(await getAuth(page)).toMatchObject({ name: 'nadia' });
});

test('stopping `npm start` stops the service, which still completes its current downloads', async () => {
  const settings = { PORT: '0', DATA_DIR: '', TEST_CONTROLS: '1' };
  const npm = spawn('npm', ['start'], { env: { ...process.env, ...settings }, stdio: ['ignore', 'pipe', 'inherit'] });
  // With port 0, the address is only known from what the process prints. Output can arrive in
  // several pieces, so each is searched until one contains an address. Later matches have no
  // effect, because a promise resolves only once.
  const address = await new Promise<string>((resolve) => {
    npm.stdout.on('data', (output: Buffer) => {
      const [url] = /http:\S+/.exec(String(output)) ?? [];
      if (url) resolve(url);
    });
  });
  const isReachable = async () => {
    // A bare connection shows whether the port still accepts new clients, without starting a
    // request that the service would then have to complete. A refused connection makes once
    // reject, which counts as not reachable.
    const socket = connect(Number(new URL(address).port), '127.0.0.1');
    const isConnected = await once(socket, 'connect').then(
      () => true,
      () => false,
    );
    socket.destroy();
    return isConnected;
  };
  expect(await isReachable()).toBe(true);
  // The promise of fetch resolves as soon as the headers arrive, so the body can still be under
  // way when npm is stopped. The port must close to new clients, while this body must still arrive
  // with as many bytes as its header announced.
  const download = await fetch(`${address}/static/vellora/soundfont/original/Vellora_General.sf2.zip`);
  npm.kill();
  await expect.poll(isReachable).toBe(false);
  expect((await download.arrayBuffer()).byteLength).toBe(Number(download.headers.get('Content-Length')));
});

test.describe('two open tabs', () => {
  test('keep the scores that were saved in either of them', async ({ page, context }) => {
    const secondTab = await context.newPage();
    // Both tabs must be open before anything is saved. The second one has then loaded a list
    // without the first score, and would lose that score if it simply wrote its own list back.
    await Promise.all([openApp(page), openApp(secondTab)]);
    await saveScore(page, 1001, pieceTitle);
    await saveScore(secondTab, 1007, otherPieceTitle);
    await openSavedScores(page);
    await expect(getText(page, pieceTitle)).toBeVisible();
    await expect(getText(page, otherPieceTitle)).toBeVisible();
  });

  test('share one session, including its sign-in, token refresh and expiry', async ({ page, context, request }) => {
    const secondTab = await context.newPage();
    await Promise.all([openApp(page), openApp(secondTab)]);
    await openSignIn(page);
    await signInWithPassword(page, 'anna');
    await expect.poll(() => getAuth(secondTab)).toMatchObject({ name: 'anna' });
    const initialAuth = await getAuth(page);

    // Both tabs get a 401 at once, and the first token refresh is still running when the second tab needs one.
    await request.post('/__test/next', {
      data: { path: '/v2/score/info', where: { token: initialAuth.token }, status: 401, times: 2 },
    });
    await request.post('/__test/next', { data: { path: '/v2/auth/refresh', delay_ms: 3000 } });
    await Promise.all([page, secondTab].map((tab) => followLink(tab, 1001)));
    for (const tab of [page, secondTab]) await expect(tab.locator('.score-cursor')).toBeAttached(firstScoreTimeout);
    const refreshedAuth = await getAuth(page);
    expect(refreshedAuth).toEqual({ name: 'anna', token: expect.any(String), refreshToken: expect.any(String) });
    // Both tabs must end up with the same pair of tokens, and the list of refresh requests must
    // have exactly one entry. So the second tab has waited for the first one's refresh instead of
    // sending its own.
    expect(await getAuth(secondTab)).toEqual(refreshedAuth);
    const { requests } = await (await request.get('/__test/requests?path=/v2/auth/refresh')).json();
    expect(requests).toMatchObject([{ status: 200 }]);

    await request.post('/__test/reset', { data: {} });
    // Only the first tab makes a request here. The second one has to learn from it that the
    // session is over.
    await followLink(page, 1007);
    for (const tab of [page, secondTab])
      await expect(tab.getByRole('heading', { name: 'Your session has expired' })).toBeVisible();
  });
});

test('a token refresh doesn’t wait forever for another tab that is suspended', async ({ page, context }) => {
  const suspendedTab = await context.newPage();
  await suspendedTab.goto('/');
  // A lock is held until the promise of its callback settles, which never happens here, and locks
  // are shared by all tabs of an origin. The void keeps evaluate from waiting for that promise as
  // well.
  await suspendedTab.evaluate(() => void navigator.locks.request('session renewal', () => new Promise(() => {})));
  await signIn(page, { user: 1, access_s: -5 });
  await page.addInitScript(() => {
    // The original function is bound before it is replaced, as the replacement would otherwise
    // call itself. Whatever duration the app passes, the signal now fires after 500 ms: a timeout
    // of 10,000 ms would end 20 times sooner.
    const shortTimeout = AbortSignal.timeout.bind(AbortSignal, 500);
    AbortSignal.timeout = () => shortTimeout();
  });
  await openApp(page, { link: 'vellora://favorites' });
  await expect(page.getByTestId('score-row').first()).toBeVisible();
});

test.describe('on a host other than localhost', () => {
  const toPianoUrl = (address: string) => address.replace('localhost', 'piano.test');

  /** Writes a new certificate and its key to a folder, and returns the service's settings for them. */
  async function writeCertificate(folder: string, commonName = 'piano.test') {
    const pair = await generate([{ name: 'commonName', value: commonName }]);
    // The paths depend only on the folder, so a second call replaces the certificate in place. The
    // renewal test relies on this. The recursive option also keeps mkdirSync from failing when the
    // folder already exists.
    const settings = { TLS_CERT: `${folder}/cert.pem`, TLS_KEY: `${folder}/key.pem` };
    mkdirSync(folder, { recursive: true });
    writeFileSync(settings.TLS_CERT, pair.cert);
    writeFileSync(settings.TLS_KEY, pair.private);
    return settings;
  }

  test('notes, sound and the microphone work over HTTPS, even without requestIdleCallback', async ({ page }, {
    outputDir,
  }) => {
    const { address } = await startService({ ...(await writeCertificate(outputDir)), ALLOWED_HOSTS: 'piano.test' });

    // Deletes the function before the app's code runs, so that the app sees a browser that never
    // had it.
    await page.addInitScript(() => Reflect.deleteProperty(window, 'requestIdleCallback'));
    const soundfontRequest = page.waitForRequest(/default_font\.sf2$/, { timeout: 60_000 });
    await page.goto(toPianoUrl(address));
    await soundfontRequest;
    await getText(page, pieceTitle).click();
    await expectToPlay(page);
    await expectToRecord(page);
  });

  test('the service uses a renewed certificate without a restart', async ({}, { outputDir }) => {
    const { address } = await startService(await writeCertificate(outputDir));
    await writeCertificate(outputDir, 'renewed.test');
    const readCertificateName = async () => {
      // A connection keeps the certificate of its handshake, so each poll has to open a new one to
      // see whether the service has switched. The check of the certificate is off because it is
      // self-signed.
      const socket = connectWithTls(Number(new URL(address).port), { rejectUnauthorized: false });
      await once(socket, 'secureConnect');
      const { subject } = socket.getPeerCertificate();
      socket.destroy();
      return subject.CN;
    };
    await expect.poll(readCertificateName).toBe('renewed.test');
  });

  test('the page asks for a secure connection if it is opened without HTTPS', async ({ page }) => {
    const { address } = await startService({ ALLOWED_HOSTS: 'piano.test' });
    // Browsers treat localhost as secure even without HTTPS, so the warning can only be tested
    // under another host name.
    await page.goto(toPianoUrl(address));
    await expect(page.getByRole('alert')).toContainText('needs a secure connection');
  });
});

test('in a browser that can’t store files, a score opens, but can only be saved once storing works', async ({
  page,
}) => {
  await page.addInitScript(() => {
    // Assigning to the object hides the method of its prototype without changing it. That is why
    // deleting the property later in the test is enough to bring the real method back.
    indexedDB.open = () => {
      throw new DOMException('Not allowed', 'SecurityError');
    };
  });
  await openApp(page);
  await openScore(page, 1001);
  await getButton(page, 'Save').click();
  await expect(page.getByRole('alertdialog')).toContainText('This browser doesn’t store any data');
  await getButton(page, 'Ok').click();
  await page.evaluate(() => Reflect.deleteProperty(indexedDB, 'open'));
  await getButton(page, 'Save').click();
  await expect(page.getByText('Score has been saved for offline use')).toBeVisible();
});

test('if the browser’s storage is full, saving a score shows an alert and leaves no partial file', async ({ page }) => {
  await openApp(page);
  await openScore(page, 1001);
  // Wait for the last value that the app stores while it starts, so that the full storage only affects the score.
  await expect.poll(() => page.evaluate(() => localStorage.getItem('device/attributionId'))).toBeTruthy();
  // Fill the storage and save in one step, so that the app can't try to store anything else in between.
  await getButton(page, 'Save').evaluate((saveButton: HTMLElement) => {
    // The inner loop has no end condition: it stores entries of one size until the browser throws,
    // and then the size is halved. It goes from 4,194,304 characters down to 1, so in the end not
    // even an entry with a single character fits.
    for (let size = 2 ** 22; size >= 1; size /= 2) {
      try {
        for (let count = 0; ; count++) localStorage.setItem(`photos ${size} ${count}`, 'x'.repeat(size));
      } catch {
        // Smaller entries fill the rest.
      }
    }
    saveButton.click();
  });
  await expect(page.getByRole('alertdialog')).toContainText('No room left on this device');
  // The alert may appear before the cleanup is done, so the folder is polled until no file name
  // starts with the score's id.
  await expect
    .poll(() => page.evaluate(() => __device.files.list('/device/documents')))
    .not.toContainEqual(expect.stringMatching(/^1001/));

  // The next start needs no additional storage, so it must not show an alert.
  await page.reload();
  await openSavedScores(page);
  await expect(getText(page, 'Scores offline!')).toBeVisible();
  await expect(page.getByRole('alertdialog')).toBeHidden();
});

/** Simulates a full disk as in Chromium, which aborts the write, closes the database and can't open it again. */
function fillDisk() {
  // The flag is in sessionStorage because it has to outlive reloads, which would reset a variable.
  // The whole function is sent to the page as text, so it can't use anything that is defined
  // outside of it.
  const isFull = () => sessionStorage.getItem('isFull');
  const originalOpen = indexedDB.open.bind(indexedDB);
  indexedDB.open = (...args) => {
    if (isFull()) throw new DOMException('Internal error.', 'UnknownError');
    return originalOpen(...args);
  };
  const originalPut = Reflect.get(IDBObjectStore.prototype, 'put') as (...args: unknown[]) => IDBRequest<IDBValidKey>;
  IDBObjectStore.prototype.put = function (...args) {
    const request = originalPut.apply(this, args);
    const { transaction } = this;
    // Only the first write of a transaction triggers the fault. The error property that is defined
    // here can't be redefined, so a second attempt in the same transaction would throw.
    if (isFull() && !transaction.error) {
      const value = new DOMException('IO error: FILE_ERROR_NO_SPACE', 'UnknownError');
      // A transaction that is aborted by a script has no error of its own, so the one that a full
      // disk would cause is put there by hand. The abort waits for a microtask, so that the caller
      // gets its request first and can add its handlers.
      Object.defineProperty(transaction, 'error', { value });
      transaction.db.close();
      queueMicrotask(() => transaction.abort());
    }
    return request;
  };
}

test('a score can’t be saved on a full disk, but can as soon as there is room again', async ({ page }) => {
  const setFull = (value: string) => page.evaluate((full) => sessionStorage.setItem('isFull', full), value);
  const getSavedFiles = async () =>
    (await page.evaluate(() => __device.files.list('/device/documents'))).filter((name) => name.endsWith('.vlpz'));
  const expectSaveToFail = async () => {
    await getButton(page, 'Save').click();
    await expect(page.getByRole('alertdialog')).toContainText('No room left on this device');
    await getButton(page, 'Ok').click();
    expect(await getSavedFiles()).toEqual([]);
  };
  await page.addInitScript(fillDisk);
  await openApp(page);
  await openScore(page, 1001);
  await setFull('1');
  // The first failure closes the database, so the second attempt meets one that can't be opened
  // either. Both must lead to the same alert and leave no score behind.
  await expectSaveToFail();
  await expectSaveToFail();

  // The flag survives this new start, so the app now has to cope with a disk that was full before
  // it opened anything.
  await openApp(page);
  await openScore(page, 1001);
  await expectSaveToFail();
  await setFull('');
  await getButton(page, 'Save').click();
  await expect(page.getByText('Score has been saved for offline use')).toBeVisible();
  await page.reload();
  expect(await getSavedFiles()).toEqual([expect.stringMatching(/^1001-\d+\./)]);
});

test('if the disk is too full to be read, scores still open online, even saved ones', async ({ page }) => {
  await page.addInitScript(fillDisk);
  await openApp(page);
  await saveScore(page, 1001, pieceTitle);
  // The preview is stored last. Wait for it, and block the sound, so that the next score is the first file without room.
  const getPreviews = () => __device.files.list('/device/library/previews').catch(() => []);
  // A listing that fails counts as empty, so the poll goes on until the preview is there.
  await expect.poll(() => page.evaluate(getPreviews)).toEqual(['1001.png']);
  await page.route('**/default_font.sf2', (route) => route.abort());
  await page.evaluate(() => sessionStorage.setItem('isFull', '1'));
  await openScore(page, 1007);
  await getButton(page, 'Go back').click();
  await openSavedScores(page);
  await getText(page, pieceTitle).click();
  await expectLoaded(page);
  await expect(page.getByRole('alertdialog')).toContainText('No room left on this device');

  // Before this, the database was open until the disk became full. After a new start it can't be
  // opened at all, and the saved score must still be loaded from the service.
  await openApp(page);
  await openSavedScores(page);
  await getText(page, pieceTitle).click();
  await expectLoaded(page);
});

test('a saved score opens without the service, even if the disk has become full', async ({ page }) => {
  await page.addInitScript(fillDisk);
  await openApp(page);
  await saveScore(page, 1001, pieceTitle);
  // The app stores these files only once, but on a busy machine, perhaps not before the score is saved.
  const paths = ['documents/default_font.sf2', 'documents/fonts/fontslist.json', 'library/previews/1001.png'];
  for (const path of paths)
    await expect
      .poll(() => page.evaluate((name) => __device.files.read(`/device/${name}`), path).catch(() => ''))
      .toBeTruthy();
  // The disk becomes full only after the three files are stored, as writing one of them later
  // would close the database. Reading through the connection that is already open still works, so
  // with the service blocked, the score has to come from there.
  await page.evaluate(() => sessionStorage.setItem('isFull', '1'));
  await page.route('**/v2/**', (route) => route.abort());
  await openSavedScores(page);
  await getText(page, pieceTitle).click();
  await expectLoaded(page);

  // After a restart, the full disk can't be read until it has room again.
  await page.reload();
  await openSavedScores(page);
  await getText(page, pieceTitle).click();
  await expect(page.getByRole('alertdialog')).toContainText('No room left on this device');
  await getButton(page, 'Ok').click();
  // Room is made without a reload, so the app has to try to open the database again instead of
  // remembering that it failed.
  await page.evaluate(() => sessionStorage.setItem('isFull', ''));
  await getText(page, pieceTitle).click();
  await expectLoaded(page);
  await expect(page.getByRole('alertdialog')).toBeHidden();
});

test('if the browser gives the app no more room, scores still open, and can be saved once there is room for them', async ({
  page,
  context,
  address,
}) => {
  const browserControl = await context.newCDPSession(page);
  const setQuota = (quotaSize: number) =>
    browserControl.send('Storage.overrideQuotaForOrigin', { origin: address, quotaSize });
  const size = 60 * 2 ** 20;
  /** Also writes a large file, because Chromium doesn't check its quota before each small one. */
  async function useAllRoom() {
    // With a quota of 1 byte, the file of 60 MiB can't fit. The call is awaited without a catch,
    // so the test relies on it resolving even when there is no room.
    await setQuota(1);
    await page.evaluate((length) => __device.files.put('/device/tmp/large', new Uint8Array(length)), size);
  }
  await setQuota(size);
  await openApp(page);
  await saveScore(page, 1001, pieceTitle);
  await expect(page.getByText('Score has been saved for offline use')).toBeVisible();
  await useAllRoom();
  await page.route('**/v2/**', (route) => route.abort());
  await openSavedScores(page);
  await getText(page, pieceTitle).click();
  await expectLoaded(page);
  // The first score had to open from the device while the service was blocked. The next one was
  // never saved, so it needs the service again.
  await page.unroute('**/v2/**');

  await openApp(page);
  await useAllRoom();
  await openScore(page, 1007);
  await getButton(page, 'Save').click();
  await expect(page.getByRole('alertdialog')).toContainText('No room left on this device');
  await getButton(page, 'Ok').click();
  // Now there is room for the score, but not for the large file.
  await setQuota(size);
  await getButton(page, 'Save').click();
  await expect(page.getByText('Score has been saved for offline use')).toBeVisible();
  await page.reload();
  expect(await page.evaluate(() => __device.files.list('/device/documents'))).toContainEqual(
    expect.stringMatching(/^1007-/),
  );
});

test('two files that are written at the same time when the disk becomes full can both be read', async ({ page }) => {
  await page.addInitScript(fillDisk);
  await page.goto('/');
  const contents = await page.evaluate(async () => {
    const { files } = __device;
    const names = ['first', 'second'];
    // Both rounds write the same content, so a file is correct no matter whether the old or the
    // new version survives. The first round has room. In the second, one failing write closes the
    // database while the other is still under way.
    const writeFiles = () => Promise.all(names.map((name) => files.put(`/device/tmp/${name}`, name)));
    await writeFiles();
    sessionStorage.setItem('isFull', '1');
    await writeFiles();
    return Promise.all(names.map((name) => files.read(`/device/tmp/${name}`)));
  });
  expect(contents).toEqual(['first', 'second']);
});

test('reading a file while it is replaced returns either the whole old file or the whole new one', async ({ page }) => {
  await page.goto('/');
  const results = await page.evaluate(async () => {
    const { files } = __device;
    const path = '/device/documents/replaced.txt';
    // A file consists of one digit, repeated 100,000 times: round 13 writes only threes. A file
    // that was cut off would have a smaller length, and a mix of two versions would have two
    // different characters, so a whole file gives 100,000 and 1.
    const writeFile = (n: number) => files.put(path, String(n % 10).repeat(100_000));
    await writeFile(0);
    // All 30 rounds start without waiting for each other, so reads and writes overlap. The write
    // before them ensures that even the first read finds a file.
    const rounds = Array.from({ length: 30 }, (_, n) => Promise.all([files.read(path), writeFile(n)]));
    return (await Promise.all(rounds)).map(([content]) => [content.length, new Set(content).size]);
  });
  expect(results).toEqual(Array.from({ length: 30 }, () => [100_000, 1]));
});

test('files can be written and read even if the browser closes the database, as phones do in the background', async ({
  page,
}) => {
  await page.goto('/');
  const contents = await page.evaluate(async () => {
    const { files } = __device;
    const path = '/device/documents/saved.txt';
    const begin = Reflect.get(IDBDatabase.prototype, 'transaction') as (...args: unknown[]) => IDBTransaction;
    /** Closes the database right before the next transactions, or while they're running. */
    function closeDatabase(when: 'before' | 'during', times = 1) {
      IDBDatabase.prototype.transaction = function (...args) {
        // Restores the real method once the count is used up. With a count of 2, the first two
        // transactions fail and the third works.
        if (--times === 0) IDBDatabase.prototype.transaction = begin;
        // Starting a transaction on a closed database throws, so in this case the lines below are
        // not reached. In the other case, the transaction starts normally and is aborted right
        // after the caller has received it.
        if (when === 'before') this.close();
        const transaction = begin.apply(this, args);
        this.close();
        queueMicrotask(() => transaction.abort());
        return transaction;
      };
    }
    // While the disk fills up, Chromium can close it twice in a row.
    closeDatabase('during', 2);
    await files.put(path, 'notes');
    closeDatabase('during');
    const firstContent = await files.read(path);
    closeDatabase('before');
    return [firstContent, await files.read(path)];
  });
  expect(contents).toEqual(['notes', 'notes']);
});
