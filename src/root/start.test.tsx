/*
 * Starts the app afresh for each test and records what happens until it opens: state added to the
 * store, requests, the loader and the app. `loadApp` replaces the storage and the device's
 * settings before it imports any module, then wraps the store and the HTTP client so that both
 * write to one log. `renderApp` adds what appears on the page. `expectStart` compares the steps,
 * then releases the request that keeps the loader open, and waits for the app. The tests differ in
 * stored values, network and app state.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { findUser } from '../../service/api/objects';
import { createTokenPair } from '../../service/http/tokens';
import '../../service/testClient';

/** Log entry for adding the app-wide state to the store. This must happen before the first request and render. */
const stateEntry = 'has its state';

/** Requests sent in parallel while the loader is shown. Analytics requests its settings from /common/hello, too. */
const loadingRequests = [
  'GET /ab/test',
  'GET /analytics/tracker',
  'GET /common/hello',
  'GET /common/hello',
  'GET /statistic/statistic',
  'POST /analytics/session',
];

/** Mocks the browser's storage, with values from earlier sessions. */
function mockStorage(storedValues: Record<string, string>, isFull = false) {
  // The app's keys have a prefix in the browser's storage: `ab/unifiedId` is stored as
  // `kv/ab/unifiedId`.
  const valueByKey = new Map(Object.entries(storedValues).map(([key, text]) => [`kv/${key}`, text]));
  vi.stubGlobal('localStorage', {
    get length() {
      return valueByKey.size;
    },
    key: (index: number) => [...valueByKey.keys()][index] ?? null,
    getItem: (key: string) => valueByKey.get(key) ?? null,
    removeItem: (key: string) => valueByKey.delete(key),
    setItem(key: string, text: string) {
      // A full storage can still be read. Only writing fails, with the error that browsers throw.
      if (isFull) throw new DOMException('No room', 'QuotaExceededError');
      valueByKey.set(key, text);
    },
  });
}

/**
 * Does nothing until `renderApp` replaces it, so the cleanup also works for a test that fails
 * before rendering.
 */
let closeApp = () => {};
afterEach(() => closeApp());

/** Loads the app's scripts without rendering the app, and logs what it does from then on. */
async function loadApp(storedValues: Record<string, string> = {}, isStorageFull = false) {
  // Must come before the imports below, because modules may read the storage as soon as they load.
  mockStorage(storedValues, isStorageFull);
  // Start as a phone, because tablets open without the loader.
  vi.stubGlobal('__device', { start: { tablet: false } });
  // Gives each test its own store and modules. What the test shares with the app must be imported
  // after this line, because an earlier import would be a different instance from the one that the
  // app uses.
  vi.resetModules();
  const { render } = await import('@testing-library/react');
  const { testHooks: device } = await import('@platform/testHooks');
  const { http } = await import('@platform');
  const { store } = await import('@/store');
  await import('./wiring');
  const { HeadlessCheck } = await import('./HeadlessCheck');

  const log: string[] = [];
  const isOpen = () => log.includes('shows the app');
  // Ignores everything after the app has opened, so that requests from its screens don't change
  // the result.
  const addToLog = (entry: string) => isOpen() || log.push(entry);

  // Bound to the store, because the wrapper below calls it as a plain function.
  const replaceReducer = store.replaceReducer.bind(store);
  store.replaceReducer = (reducer) => {
    replaceReducer(reducer);
    // Logged once, after the reducer is in place. Later calls, which can add more state, aren't
    // logged.
    if (!log.includes(stateEntry)) addToLog(stateEntry);
  };

  /** Completes the request for experiments, which the loader waits for. */
  let resolveExperiments = () => {};
  // Stays pending until `expectStart` has seen all expected steps. Otherwise the app could open
  // before the other requests are logged.
  const experiments = new Promise<void>((resolve) => (resolveExperiments = resolve));
  const sendRequest = http.request.bind(http);
  http.request = async (url, options) => {
    // Removes everything up to the version and the query: `…/v2/ab/test?a=1` becomes `/ab/test`.
    const path = url.replace(/^.*\/v2|\?.*/g, '');
    // The same path is requested twice for a new guest. The first request gets the installation's
    // id, and nothing renders before it ends, so holding it would keep the loader from ever
    // appearing. Only a request sent after the loader has appeared is held.
    const isLoaderWaiting = path === '/ab/test' && log.includes('shows the loader');
    addToLog(`${options?.method ?? 'GET'} ${path}`);
    if (isLoaderWaiting) await experiments;
    return sendRequest(url, options);
  };

  function renderApp() {
    const view = render(<HeadlessCheck />);
    // Looks for the app first, so that a hidden element inside the open app isn't taken for the
    // loader.
    const observer = new MutationObserver(() => {
      if (view.queryByTestId('app')) addToLog('shows the app');
      else if (!log.includes('shows the loader') && view.container.querySelector('[aria-hidden]'))
        addToLog('shows the loader');
    });
    observer.observe(view.container, { childList: true, subtree: true });
    // Stops observing before unmounting, so that the removal of the page isn't examined.
    closeApp = () => {
      observer.disconnect();
      view.unmount();
    };
    return view;
  }
  /** Returns the log. Sorts the requests whose order can vary: those after the loader appears, and repeated ones. */
  function getSteps() {
    // Is 0 without a loader, and then all entries are sorted.
    const loaderIndex = log.indexOf('shows the loader') + 1;
    // An entry keeps its place if it's logged up to the loader and for the first time. In `[state,
    // GET /ab/test, loader, GET /common/hello, GET /ab/test]`, the first three stay and the last
    // two are sorted.
    const hasFixedOrder = (entry: string, index: number) => index < loaderIndex && log.indexOf(entry) === index;
    // Capitals sort before small letters, so "shows the app" ends up behind all GET and POST
    // entries, where `expectStart` expects it.
    return [...log.filter(hasFixedOrder), ...log.filter((entry, index) => !hasFixedOrder(entry, index)).toSorted()];
  }
  /** Checks that the log has exactly the `expected` steps before the app opens. */
  async function expectStart(expected: string[]) {
    // Retries until the steps match, because requests arrive one by one. The comparison after
    // opening then finds any surplus step that was logged in the meantime.
    await vi.waitFor(() => expect(getSteps()).toEqual(expected));
    resolveExperiments();
    await vi.waitFor(() => expect(isOpen()).toBe(true));
    expect(getSteps()).toEqual([...expected, 'shows the app']);
  }
  const getCalls = (api: string) => device.calls.filter((call) => call.api === api).map(({ args }) => args);
  return { device, store, getCalls, log, renderApp, expectStart };
}

test('a guest gets an id, then sees the loader while the experiments load, and then the app', async () => {
  const { renderApp, expectStart } = await loadApp();
  renderApp();
  // The first `/ab/test` gets the id, and the one in `loadingRequests` loads the experiments.
  await expectStart([stateEntry, 'GET /ab/test', 'shows the loader', ...loadingRequests]);
});

test('a token that expires soon is refreshed before anything renders', async () => {
  const user = findUser(1);
  // 14 minutes are just below the 15 minutes under which `SetupAuthTokenContainer` refreshes a
  // token.
  const { token, refresh_token: refreshToken } = createTokenPair(user, { access_s: 14 * 60 });
  const { renderApp, expectStart, getCalls } = await loadApp({
    'default/currentUserId': String(user.id),
    'ab/unifiedId': '"kept"',
    [`${user.id}-persist/auth_modules`]: JSON.stringify({
      token,
      refreshToken,
      user: { id: user.id, email: user.email },
    }),
  });
  renderApp();
  // With a stored id, no `/ab/test` comes before the loader. The refresh does, because
  // `SetupAuthTokenContainer` renders nothing until it ends or takes too long. The profile is
  // requested too, and the list is sorted again to match `getSteps`.
  await expectStart([
    stateEntry,
    'POST /auth/refresh',
    'shows the loader',
    ...[...loadingRequests, 'GET /user/profile/info'].toSorted(),
  ]);
  expect(getCalls('AppMetrica.reportEvent')).toContainEqual([
    'Dev: refresh token on start',
    expect.objectContaining({ left_to_live: 14 }),
  ]);
});

test('an ended session doesn’t delay the start, and its user is asked to sign in again', async () => {
  // This token can't be decoded, so no refresh is attempted before the loader.
  const session = { token: 'ended', refreshToken: 'ended', tokenExpiresAt: 0, user: { id: 1, email: null } };
  const { renderApp, expectStart, store } = await loadApp({
    'default/currentUserId': '1',
    'ab/unifiedId': '"kept"',
    '1-persist/auth_modules': JSON.stringify(session),
  });
  const { getByText } = renderApp();
  await expectStart([stateEntry, 'shows the loader', ...loadingRequests]);
  await vi.waitFor(() => getByText('Your session has expired'));
  // The user stays in the store although the session has ended.
  expect(store.getState()).toMatchObject({ modules: { auth: { user: { id: 1 } } } });
});

test('the app opens even without a network', async () => {
  const { renderApp, device, expectStart, store } = await loadApp();
  device.network({ isConnected: false, type: 'none' });
  // Fails below the wrapper from `loadApp`, which logs a request before passing it on. Failed
  // requests therefore appear in the log, too.
  device.fail('http.request', { times: Infinity });
  renderApp();
  // The requests for the installation's id and for an analytics session wait for the network.
  const offlineRequests = ['GET /ab/test', 'GET /analytics/tracker', 'GET /common/hello', 'GET /statistic/statistic'];
  await expectStart([stateEntry, 'GET /ab/test', 'shows the loader', ...offlineRequests]);
  // Experiments count as loaded even if their request failed. Without that, the loader would stay
  // forever.
  expect(store.getState()).toMatchObject({
    modules: { ab: { experimentsLoaded: true, experiments: [], unifiedId: null } },
  });
});

test('a push in the background doesn’t start the app, which starts once when the user opens it', async () => {
  const { renderApp, device, log, expectStart, store } = await loadApp();
  device.appState('background');
  const { queryByTestId } = renderApp();
  await device.push.deliver({ id: '1', title: 'New score' }, 'background');
  // Not even the state has been added to the store, although the app is rendered and the push was
  // delivered.
  expect(log).toEqual([]);

  device.appState('active');
  await expectStart([stateEntry, 'GET /ab/test', 'shows the loader', ...loadingRequests]);
  expect(store.getState()).toMatchObject({ modules: { settings: { appState: 'active' } } });
  // Going back to the background must not remove an app that has been opened.
  device.appState('background');
  expect(queryByTestId('app')).toBeTruthy();
});

test('the app starts even if stored values are damaged and the storage is full', async () => {
  // Two values are JSON that breaks off. The others are valid JSON, but a text, a number, a list
  // or null instead of an object with fields.
  const damagedValues = {
    'default/currentUserId': '{',
    'default-persist/auth_modules': '{"token":',
    'default-persist/ab_modules': '"text"',
    'default-persist/marketing_modules': '5',
    'default-persist/quiz_modules': '[]',
    'default-persist/reviewApp_modules': 'null',
  };
  const { renderApp, expectStart, store, getCalls } = await loadApp(damagedValues, true);
  renderApp();
  await expectStart([stateEntry, 'GET /ab/test', 'shows the loader', ...loadingRequests]);
  // Nothing usable was stored, so this counts as the first launch after an installation.
  await vi.waitFor(() =>
    expect(store.getState()).toMatchObject({ modules: { marketing: { launchCount: 1, startMode: 'install' } } }),
  );
  const reports = getCalls('CrashClient.captureException').map(([error]) => (error as Error).message);
  // The full storage is reported once, however many writes fail. The values of the wrong type get
  // one report each, while the two that break off get none.
  expect(reports).toEqual([
    'This browser doesn’t store any data: full',
    ...['ab', 'marketing', 'reviewApp', 'quiz'].map(
      (chunkName) => `What is stored as kv/default-persist/${chunkName}_modules doesn't fit`,
    ),
  ]);
});
