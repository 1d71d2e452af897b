/*
 * Runs sign-in, sign-up, token refresh and sign-out through the app's own store and API layer,
 * against a test service that each test can steer. A test usually scripts the next reply with
 * `callTestControl`, dispatches a thunk, and then compares three records: the store, the service's
 * request log and the recorded device calls. Store, browser storage and service are shared by the
 * tests, so the `beforeEach` hook has to bring them back to a signed-out state. Tests that need an
 * exact order of events hold a response back or use fake timers.
 */
import { render, screen } from '@testing-library/react';
import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest';
import type { BaseAlertArguments } from '@platform';
import { setNetwork } from '@platform/device/netInfo';
import { clearDeviceCalls, failNextDeviceCalls, getDeviceCalls } from '@platform/deviceHooks';
import { webStorage } from '@platform/storage/webStorage';
import { apiStoreChunk, baseResponse, getApi } from '@/api';
import { asyncStorage, createStorage } from '@/core';
import { debugStoreChunk } from '@/modules/debug/debugStoreChunk';
import { quizStoreChunk } from '@/modules/quiz/quizStoreChunk';
import { sendMessage } from '@/reporting';
import { AuthChangeContainer } from '@/root/effects/AuthChangeContainer';
import { InitStoreChunksContainer } from '@/root/startUp/InitStoreChunksContainer';
import { SetupApiContainer } from '@/root/startUp/SetupApiContainer';
import {
  getStoreValue,
  globalStorage,
  reloadPersistedState,
  resetStoreState,
  type Selector,
  store,
  StoreProvider,
} from '@/store';
import { callTestControl, getLoggedRequests } from '../../../service/testClient';
import { holdResponse } from '../holdResponse.test.setup';
import {
  authStorage,
  authStoreChunk,
  getHasSessionEnded,
  getIsAuthorized,
  getNeedsSeparateConsents,
  getUserId,
} from './authStoreChunk';
import { authThunks } from './authThunks';
import type { AuthResponse } from './authTypes';
import { followOtherTab, loadMissingServerValues } from './sessionThunks';
import '@/root/wiring';

const { actions, props } = authStoreChunk;
const { dispatch } = store;
/**
 * The service knows this account as user 1, and "ben", who has the same password, as user 2. The
 * debug log test searches for this password literally, so a change here has to be made there too.
 */
const anna = { login: 'anna', password: 'practice-1' };

// Mounted at module level, outside the hooks, so one tree with its store set-up and API set-up
// serves the tests below.
render(
  <StoreProvider store={store}>
    <InitStoreChunksContainer>
      <SetupApiContainer>
        <AuthChangeContainer />
      </SetupApiContainer>
    </InitStoreChunksContainer>
  </StoreProvider>,
);

/**
 * Adds the `/v2` prefix itself, so callers pass the path without it. The tests compare exact
 * counts, which include requests whose reply was dropped.
 */
const countRequests = async (path: string) => (await getLoggedRequests(`/v2${path}`)).length;
/**
 * Returns one entry per matching event in the order of the reports. A length therefore counts
 * reports, and `toEqual` also proves that none of the other requested titles was reported.
 */
const getReportedTitles = (...titles: string[]) =>
  getDeviceCalls().flatMap(({ api, args }) =>
    api === 'AppMetrica.reportEvent' && titles.includes(String(args[0])) ? [args[0]] : [],
  );
const getStoreValues = (...selectors: Selector<unknown>[]) => selectors.map((selector) => getStoreValue(selector));
const getAlerts = () =>
  getDeviceCalls().flatMap(({ api, args }) =>
    api === 'BaseAlert.alertWithArgs' ? [(args[0] as BaseAlertArguments).message] : [],
  );
/**
 * Joins the values of all storage keys, so a test can prove that a token is gone without knowing
 * which key might have held it.
 */
const getStoredText = () =>
  Array.from({ length: webStorage.length }, (_, index) => webStorage.getItem(webStorage.key(index)!)).join();

async function waitForTimer(milliseconds: number) {
  // Reads the recorded calls of `setTimeout`, so the test must have spied on it first.
  // `setImmediate` must stay real: it lets pending requests proceed between two looks. If no timer
  // with this delay is ever set, the loop goes on until the test times out.
  while (!vi.mocked(setTimeout).mock.calls.some(([, delay]) => delay === milliseconds)) await new Promise(setImmediate);
}

/** Waits until a timer with this delay has been set, then advances the time by the same delay. */
async function runTimer(milliseconds: number) {
  // Advancing the time too early would have no effect on a timer that is set afterwards, and that
  // timer would then never fire.
  await waitForTimer(milliseconds);
  await vi.advanceTimersByTimeAsync(milliseconds);
}

// The order matters. The service is reset first, so that no scripted reply left by the previous
// test hits the sign-out. The device calls are cleared last, because signing out records some
// itself.
beforeEach(async () => {
  await callTestControl('reset', {});
  await dispatch(authThunks.logout());
  dispatch(resetStoreState());
  setNetwork(null);
  clearDeviceCalls();
});
// Spies are restored before the real timers return. The `setTimeout` spy wraps the fake timer, so
// restoring it afterwards would put the fake one back in place for the next test.
afterEach(() => {
  vi.restoreAllMocks();
  vi.useRealTimers();
});

describe('a session', () => {
  /** Signs in with an access token that the service rejects as expired, but the device still considers valid. */
  async function signInWithOldToken(lifetimes: object = {}) {
    await dispatch(authThunks.login(anna));
    // A negative lifetime creates a token that has already expired. `lifetimes` is spread last, so
    // `{ refresh_s: -5 }` makes the refresh token expired as well.
    const session: AuthResponse = (await callTestControl('session', { user: 1, access_s: -5, ...lifetimes })).body;
    dispatch(actions.setAuthData(session));
    // Set after `setAuthData`, so that this time is the one that remains. With 60 seconds
    // apparently left, the app learns only from the service's reply that the token is no longer
    // accepted.
    dispatch(actions.setTokenExpiresAt(Date.now() + 60_000));
    return session;
  }

  // Covers both ways of sending a request: four calls through `getApi()`, which reject by
  // themselves, and two through `baseResponse`, which resolves even on failure. The latter are
  // turned into rejections, so `Promise.all` fails if any of the six does.
  const sendSixRequests = () =>
    Promise.all([
      ...[1001, 1002, 2044, 2071].map((id) => getApi().get({ url: '/score/info', params: { id } })),
      ...[1, 2].map(
        async (hub_id) => (await baseResponse('/hub/info', undefined, 'get', { hub_id }))?.ok || Promise.reject(),
      ),
    ]);

  test('is refreshed only once if six parallel requests find its token expired, and all of them succeed', async () => {
    const { token } = await signInWithOldToken();
    await sendSixRequests();
    expect(await countRequests('/auth/refresh')).toBe(1);
    expect(getStoreValue(props.getToken)).not.toBe(token);
    // The old expiry was only one minute ahead, so a value more than 50 minutes ahead must come
    // from the new tokens.
    expect(getStoreValue(props.getTokenExpiresAt)).toBeGreaterThan(Date.now() + 50 * 60_000);
  });

  test.each([
    ['rejected', {}],
    ['expired', { refresh_s: -5 }],
  ])('ends if its refresh token is %s, but continues if the request for new tokens is lost', async (_, lifetimes) => {
    const { refresh_token } = await signInWithOldToken(lifetimes);
    // `before` loses the request before the service handles it, so the old refresh token has not
    // been used up.
    await callTestControl('next', { path: '/v2/auth/refresh', drop: 'before' });
    await expect(dispatch(authThunks.refreshToken(refresh_token))).rejects.toThrow();
    expect(getStoreValue(getIsAuthorized)).toBe(true);

    await callTestControl('next', { path: '/v2/auth/refresh', status: 401, times: 9 });
    // Not awaited, because requests can stay pending once the session has ended. The test waits
    // for the end of the session instead.
    void sendSixRequests();
    await vi.waitUntil(() => getStoreValue(getHasSessionEnded));
    // One is the lost request above, the other is shared by all six requests. The scripted 401
    // would apply up to nine times, so further attempts would show up in this count.
    expect(await countRequests('/auth/refresh')).toBe(2);
    expect(getReportedTitles('Dev: force logout')).toHaveLength(1);
  });

  test.each([
    ['once', 1],
    ['several times', 5],
  ])('continues if the response to a token refresh is lost %s', async (_, times) => {
    const { refresh_token } = await signInWithOldToken();
    // `after` loses only the response: the service has already handled the refresh, while the app
    // still holds the old refresh token.
    await callTestControl('next', { path: '/v2/auth/refresh', drop: 'after', times });
    // Without a body, `next` returns the rules that are still waiting. The loop repeats the
    // refresh with the same old token until all lost responses are used up, and ignores the
    // failures on the way.
    while ((await callTestControl('next')).body.rules.length)
      await dispatch(authThunks.refreshToken(refresh_token)).catch(() => {});
    await sendSixRequests();
    expect(getReportedTitles('Dev: force logout')).toEqual([]);
    expect(getStoreValue(props.getRefreshToken)).not.toBe(refresh_token);
  });

  test('retries a lost token refresh for a request that changes data, but not for one that reads data', async () => {
    await signInWithOldToken();
    const dropNextRefresh = () => callTestControl('next', { path: '/v2/auth/refresh', drop: 'before' });
    const score = { id: 1001 };
    for (const sendRequest of [
      () => getApi().get({ url: '/score/info', params: score }),
      async () => (await baseResponse('/score/info', undefined, 'get', score)) ?? Promise.reject(new Error('Lost')),
    ]) {
      await dropNextRefresh();
      await expect(sendRequest()).rejects.toThrow();
    }
    // Two lost refreshes for two reads means that neither read tried a second time.
    expect(await countRequests('/auth/refresh')).toBe(2);

    // The refresh is lost here too, so the request below can only succeed if another refresh
    // follows.
    await dropNextRefresh();
    const favoriteRequest = { url: '/collection/favorites', payload: { score_id: 1003 }, needs: [] };
    expect(await getApi().post<object>(favoriteRequest)).toEqual({});
  });

  describe('that the service ends', () => {
    // Runs after the outer hook. As both tokens are expired, the first rejected request ends the
    // session. The quiz user name stands for personal data, which should survive or disappear
    // depending on who signs in next.
    beforeEach(async () => {
      await signInWithOldToken({ refresh_s: -5 });
      dispatch(quizStoreChunk.actions.setUserName('Anna'));
    });

    /** Adds a favorite after the session has expired. Returns a mock that is called when the request settles. */
    async function addFavorite() {
      // Passed for both success and failure, so a mock without calls proves that the request is
      // still pending.
      const onEnd = vi.fn();
      const favoriteRequest = { url: '/collection/favorites', payload: { id: 1003 } };
      void getApi().post(favoriteRequest).then(onEnd, onEnd);
      await vi.waitFor(() => expect(getStoreValue(getHasSessionEnded)).toBe(true));
      return onEnd;
    }
    const getRequestUsers = async () =>
      (await getLoggedRequests('/v2/collection/favorites', 'POST')).map(({ user }) => user);

    test.each([
      ['first', 0],
      ['after another request', 300],
    ])('repeats a rejected request if the same user signs in again (rejected %s)', async (_, delay_ms) => {
      await callTestControl('next', { path: '/v2/collection/favorites', delay_ms });
      // With a delay of 300 ms for the favorite, this request is rejected first and ends the
      // session. The favorite's own 401 then arrives when the session is already over, and must
      // still lead to a repetition.
      if (delay_ms) void getApi().get({ url: '/score/info', params: { id: 1001 } });
      const onEnd = await addFavorite();
      const isRejected = async () => (await getLoggedRequests('/v2/collection/favorites', 'POST'))[0]?.status === 401;
      // In the delayed case `addFavorite` returns before the favorite has been answered. Signing
      // in before that 401 would test a different situation.
      await vi.waitUntil(isRejected);
      expect(getReportedTitles('Dev: force logout')).toHaveLength(1);
      // Only the tokens are removed at this point. The user name is still there after the next
      // sign-in, as the last check shows.
      expect(getStoredText()).not.toMatch(/eyJ/);
      await dispatch(authThunks.login(anna));
      await vi.waitFor(() => expect(onEnd).toHaveBeenCalledOnce());
      expect((await getRequestUsers()).at(-1)).toBe(1);
      expect(getStoreValues(getHasSessionEnded, quizStoreChunk.props.getUserName)).toEqual([false, 'Anna']);
    });

    test.each([
      ['a guest', () => authThunks.logout(), null],
      ['another user', () => authThunks.login({ ...anna, login: 'ben' }), 2],
    ])('leaves no data and no waiting request behind for %s', async (_, changeUser, id) => {
      const onEnd = await addFavorite();
      await dispatch(changeUser());
      expect(getStoreValues(getHasSessionEnded, getUserId, quizStoreChunk.props.getUserName)).toEqual([false, id, '']);
      // A complete round trip for the new user gives a waiting favorite the chance to be sent, so
      // its absence below means something.
      await getApi().get({ url: '/score/info', params: { id: 1001 } });
      // `slice(1)` skips the original request, which was sent before the session ended. Anything
      // after it would be a repetition under the wrong user.
      expect([onEnd.mock.calls, (await getRequestUsers()).slice(1)]).toEqual([[], []]);
    });
  });

  test('is deleted from the device when someone else signs in from another tab', async () => {
    await dispatch(authThunks.login(anna));
    const token = getStoreValue(props.getToken)!;
    // Another tab signs in as the user "ben".
    globalStorage.set('currentUserId', 2);
    // Each user's data is stored under a prefix with their ID, and `currentUserId` selects which
    // is loaded. The test writes both by hand and then calls `followOtherTab` directly.
    createStorage('2-persist').set('auth_modules', { token: 'of ben', user: { id: 2 } });
    followOtherTab();
    expect(getStoreValues(props.getToken, getUserId)).toEqual(['of ben', 2]);
    // The previous user's token must also be gone from storage, not just replaced in the store.
    expect(getStoredText()).not.toContain(token);
  });

  test.each([
    ['the service responds to a token refresh with 500', { status: 500 }],
    ['a proxy responds to a token refresh with a 401 page', { status: 401, body: '<h1>Log in</h1>' }],
    ['a proxy responds to a token refresh with a 401 as JSON', { status: 401, body: '{"message":"Unauthorized"}' }],
  ])('stays if %s', async (_, response) => {
    const { refresh_token } = await signInWithOldToken();
    const previousToken = getStoreValue(props.getToken);
    await callTestControl('next', { path: '/v2/auth/refresh', ...response });
    await expect(dispatch(authThunks.refreshToken(refresh_token))).rejects.toMatchObject({ status: response.status });
    expect(getStoreValues(props.getToken, props.getRefreshToken)).toEqual([previousToken, refresh_token]);
    // The scripted reply applies once. These requests now have to refresh again, which proves that
    // the refresh token that was kept still works.
    await sendSixRequests();
  });

  test('does not come back if the user signs out during a token refresh', async () => {
    const { refresh_token } = await signInWithOldToken();
    // Deliberately not awaited, so that the sign-out overtakes the refresh. Its result arrives
    // later and must not bring the session back.
    const refresh = dispatch(authThunks.refreshToken(refresh_token));
    await dispatch(authThunks.logout());
    await refresh;
    expect(getStoreValue(getIsAuthorized)).toBe(false);
    expect(getStoredText()).not.toMatch(/eyJ/);
  });

  test('leaves no token on the device after a sign-out, but restores the user’s data at the next sign-in', async () => {
    await dispatch(authThunks.login(anna));
    dispatch(quizStoreChunk.actions.setUserName('Anna'));
    // Proves that the pattern matches while a user is signed in. Without this, the check after the
    // sign-out could pass for the wrong reason.
    expect(getStoredText()).toMatch(/eyJ/);

    await dispatch(authThunks.logout());
    expect(getStoredText()).not.toMatch(/eyJ/);
    expect(globalStorage.get('currentUserId')).toBeUndefined();
    expect(getStoreValues(getIsAuthorized, getUserId)).toEqual([false, null]);
    // One call comes from the sign-in, which forgets the previous identity through
    // `resetIdentity`, and one from the sign-out.
    expect(getDeviceCalls().filter(({ api }) => api === 'CustomerSupportModule.logout')).toHaveLength(2);

    // The guest's name and the sign-in as another user try to overwrite the stored name. Each must
    // stay apart from the first user's data.
    dispatch(quizStoreChunk.actions.setUserName('Guest'));
    await dispatch(authThunks.login({ ...anna, login: 'ben' }));
    expect(getStoreValue(getUserId)).toBe(2);
    await dispatch(authThunks.logout());
    await dispatch(authThunks.login(anna));
    // Reads the state from storage again, so the name below is proven to be stored and not just
    // left in memory.
    dispatch(reloadPersistedState());
    expect(getStoreValue(quizStoreChunk.props.getUserName)).toBe('Anna');
  });

  test('leaves no token or password in the debug log, in events or in crash reports', async () => {
    dispatch(debugStoreChunk.actions.setIsEnabled(true));
    await dispatch(authThunks.login(anna));
    // Signing in switches the store to the user's own data, so logging has to be turned on again.
    dispatch(debugStoreChunk.actions.setIsEnabled(true));
    await dispatch(authThunks.refreshToken(getStoreValue(props.getRefreshToken)));
    // Two failures, one for each way of sending a request below, so that both kinds of error reach
    // the log or the reports.
    await callTestControl('next', { path: '/v2/score/info', status: 500, times: 2 });
    await getApi()
      .get({ url: '/score/info' })
      .catch((error) => sendMessage('openScore', error));
    await baseResponse('/score/info');
    await vi.waitFor(() => expect(getReportedTitles('errorOpenScore')).toHaveLength(1));

    const logText = JSON.stringify(debugStoreChunk.getRoot(store.getState()));
    // Makes sure the log has content, as an empty one would pass the search for secrets. The newer
    // request is expected before the older one.
    expect(logText).toMatch(/score\/info.*auth\/login/s);
    const reports = getDeviceCalls().filter(({ api }) => /^(AppMetrica|CrashClient)/.test(api));
    for (const text of [logText, JSON.stringify(reports)]) expect(text).not.toMatch(/eyJ|practice-1/);
  });
});

describe('the server time and the sign-in methods', () => {
  const allMethods = { isAppleAvailable: true, isGoogleAvailable: true, isFacebookAvailable: true };
  const defaultMethods = { ...allMethods, isLegallyConsentAvailable: false, consentScreenType: null };
  const googleOnly = {
    ...defaultMethods,
    isAppleAvailable: false,
    isFacebookAvailable: false,
    consentScreenType: 'korean',
  };
  const createServiceSettings = (mobile: object) => ({ serviceSettings: { externalServices: { mobile } } });
  // The service sends seconds and the store keeps milliseconds: 1,700,000,000 becomes
  // 1,700,000,000,000. A timestamp of 0 leaves the earlier value of 1000 in place, while an
  // unreadable reply falls back to the device's time, mocked as 2000.
  test.each([
    ['a time', { timestamp: 1_700_000_000 }, 1_700_000_000_000, defaultMethods],
    ['no time', { timestamp: 0 }, 1000, defaultMethods],
    [
      'a single sign-in method',
      { consentScreenType: 'korean', ...createServiceSettings({ 'auth.google': true }) },
      1000,
      googleOnly,
    ],
    ['invalid JSON', 'Hello', 2000, defaultMethods],
  ])('are correct after a reply with %s', async (_, body, time, methods) => {
    vi.spyOn(Date, 'now').mockReturnValue(2000);
    dispatch(apiStoreChunk.actions.setServerTimestamp(1000));
    // `JSON.stringify` puts quotes around the plain text, which would make it valid JSON. The
    // replacement removes them for that case and leaves the other bodies as they are.
    await callTestControl('next', { path: '/v2/common/hello', body: JSON.stringify(body).replace('"Hello"', 'Hello') });
    await dispatch(authThunks.getServerValuesThunk());
    expect(getStoreValues(apiStoreChunk.props.getTimestamp, props.getAuthMethods)).toEqual([time, methods]);
  });
});

test('a sign-up waits until the app has loaded which consents are required', async () => {
  await callTestControl('settings', { consent_screen: 'korean', switches: { 'auth.consent': true } });
  const { arrived, release } = holdResponse('/common/hello');
  void dispatch(authThunks.getServerValuesThunk());
  await arrived;
  // Starts while the first request is still held back, so it has to join that request. The count
  // of 1 at the end shows that it sends none of its own.
  const settingsRequest = loadMissingServerValues();
  await release();
  await settingsRequest;
  expect(getStoreValue(getNeedsSeparateConsents)).toBe(true);
  expect(await countRequests('/common/hello')).toBe(1);
});

describe('signing in or up', () => {
  // The last column shows where an attempt stops. Only the wrong password reaches the service;
  // blank input and a missing connection are caught on the device.
  test.each([
    ['a wrong password', { ...anna, password: 'wrong' }, true, 'email', 1],
    ['no password', { ...anna, password: '' }, true, 'email', 0],
    ['a password of spaces', { ...anna, password: '  ' }, true, 'email', 0],
    ['a user name of spaces', { ...anna, login: '  ' }, true, 'email', 0],
    ['no connection, but without an error in the form', anna, false, null, 0],
  ])('fails with %s', async (_, params, isConnected, error, requestCount) => {
    setNetwork({ isConnected, type: 'wifi' });
    await dispatch(authThunks.login(params));
    expect(getStoreValues(getIsAuthorized, props.getError, props.getIsLoginLoading)).toEqual([false, error, false]);
    expect(getReportedTitles('Landing Sign In Error', 'Landing Sign In Success')).toEqual(['Landing Sign In Error']);
    expect(await countRequests('/auth/login')).toBe(requestCount);
  });

  test.each([
    ['a sign-in', '/v2/auth/login', () => authThunks.login(anna), {}],
    ['a sign-up', '/v2/auth/login', () => authThunks.createAccount(newcomer), {}],
    ["the tour's sign-up", '/v2/auth/login', () => authThunks.createAccountTour(), {}],
    ['a sign-in with Google', '/v2/auth/oauth', () => authThunks.googleLogin({ token: 'nonsense' }), {}],
    ['a sign-in that fails', '/v2/auth/login', () => authThunks.login(anna), { status: 500 }],
  ])('ignores the response to %s if the form has been closed', async (_, path, createThunk, response) => {
    const slowResponse = holdResponse(path);
    dispatch(actions.setTourEmail('tour@example.test'));
    await callTestControl('next', { path, ...response });
    const onEnd = vi.fn();
    dispatch(actions.setIsLoginLoading(true));
    void dispatch(createThunk()).then(onEnd);
    await slowResponse.arrived;
    // Cancels the running attempt through `cancelSignInAttempt`, so the response released below
    // counts as belonging to a form that the user has left.
    dispatch(authThunks.closeAuthModal());
    clearDeviceCalls();
    await slowResponse.release();
    expect(getStoreValues(getIsAuthorized, props.getError, props.getIsLoginLoading)).toEqual([false, null, false]);
    // The thunk's promise hasn't resolved either, so code that waits for the sign-in doesn't
    // continue as if it had succeeded.
    expect([getAlerts(), onEnd.mock.calls, getStoredText().includes('eyJ')]).toEqual([[], [], false]);

    // Cancelling must affect only the attempt that was running, not the next one.
    await dispatch(authThunks.login(anna));
    expect(getStoreValue(getUserId), 'user after another sign-in').toBe(1);
  });

  // Tests above may use this constant only inside functions that run later, as their tables do.
  // Reading it directly in a table above this line would throw.
  const newcomer = { login: 'newcomer', email: 'newcomer@example.test', password: 'Practice-1' };

  test.each([
    ['a sign-in', () => authThunks.login(anna)],
    ['a sign-up', () => authThunks.createAccount(newcomer)],
  ])('continues %s after the user has solved the captcha', async (_, createThunk) => {
    await callTestControl('settings', { captcha: true });
    await dispatch(createThunk());
    const { getIsRecaptchaShown, getError, getIsLoginLoading } = props;
    expect(getStoreValues(getIsRecaptchaShown, getError, getIsLoginLoading)).toEqual([true, null, false]);
    // The captcha is asked for before the credentials are sent. The interrupted action is kept,
    // and `verifyRecaptcha` resumes it.
    expect(await countRequests('/auth/login')).toBe(0);

    await dispatch(authThunks.verifyRecaptcha({ token: 'solved' }));
    expect(getStoreValues(getIsAuthorized, getIsRecaptchaShown)).toEqual([true, false]);
    expect([await countRequests('/auth/login'), await countRequests('/auth/capcha')]).toEqual([1, 1]);
  });

  test('ignores a solved captcha if no sign-in or sign-up is waiting for it', async () => {
    await dispatch(authThunks.verifyRecaptcha({ token: 'solved' }));
    expect(getStoreValues(getIsAuthorized, props.getRecaptchaToken)).toEqual([false, null]);
  });

  test.each([
    ['a sign-up', () => authThunks.createAccount(newcomer)],
    ["the tour's sign-up", () => authThunks.createAccountTour()],
  ])('succeeds at the second attempt if the form was closed during %s', async (_, createThunk) => {
    dispatch(actions.setTourEmail('tour@example.test'));
    const slowResponse = holdResponse('/v2/auth/login');
    void dispatch(createThunk());
    await slowResponse.arrived;
    dispatch(authThunks.closeAuthModal());
    await slowResponse.release();
    // The service may already have created the account when the first response was ignored.
    // Repeating the same sign-up must not fail because the name or email address is taken.
    await dispatch(createThunk());
    expect(getStoreValues(getIsAuthorized, props.getError)).toEqual([true, null]);
  });

  test.each([
    ['after a second', 'false', 1],
    ['unless a link has opened the app', 'true', 0],
  ])('runs the action that the guest had to sign in for, %s', async (_, fromDeeplink, count) => {
    // Only these two functions are faked. `setImmediate` stays real, since `waitForTimer` needs it
    // while the requests run. The spy is set up afterwards, as faking the timers would replace it.
    vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
    vi.spyOn(global, 'setTimeout');
    await asyncStorage.setItem('@fromDeeplink', fromDeeplink);
    const modalAction = vi.fn();
    dispatch(actions.presentAuthModal(modalAction));
    // Awaiting this at once would block: the sign-in completes only after the one-second wait in
    // `runModalAction`, and the fake clock doesn't move by itself.
    const login = dispatch(authThunks.login(anna));
    // With the flag set, `runModalAction` returns before its wait. No timer of 1000 ms is set
    // then, and waiting for one would never end.
    if (count) await runTimer(1000);
    await login;
    expect(modalAction.mock.calls).toEqual(Array(count).fill([]));
    expect(getStoreValue(props.getIsVisible)).toBe(false);
    // When the action is skipped it also stays in the store, because only running it clears it.
    // The flag itself is used up and set back to "false".
    expect(getStoreValue(props.getModalAction)).toBe(count ? null : modalAction);
    expect(await asyncStorage.getItem('@fromDeeplink')).toBe('false');
  });

  test('drops the action that the guest had to sign in for, if they sign out within a second', async () => {
    vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
    vi.spyOn(global, 'setTimeout');
    const modalAction = vi.fn();
    dispatch(actions.presentAuthModal(modalAction));
    const login = dispatch(authThunks.login(anna));
    await waitForTimer(1000);
    await dispatch(authThunks.logout());
    // The earlier timer is still in the list of recorded calls, so this only advances the time.
    // The action's wait ends, but `createSameUserCheck` then notices that the user has changed.
    await runTimer(1000);
    await login;
    expect(modalAction).not.toHaveBeenCalled();
  });

  test('works even if customer support fails, and reports that error', async () => {
    // Fails the call that `completeLogin` makes through `resetIdentity` before it sets the
    // session.
    failNextDeviceCalls('CustomerSupportModule.logout');
    await dispatch(authThunks.login(anna));
    expect(getStoreValue(getIsAuthorized)).toBe(true);
    expect(getReportedTitles('Dev: resetIdentity error')).toHaveLength(1);
  });

  test('stores the sign-in method with the user’s data, so that it no longer applies after a sign-out', async () => {
    await dispatch(authThunks.createAccount(newcomer));
    expect(getReportedTitles('Landing Sign Up Success', 'New Account Success')).toHaveLength(3);
    // Clears the value in the store, so that the reload has to bring it back from the user's
    // stored data.
    dispatch(actions.setPartialFieldsCustom({ authMethod: undefined }));
    dispatch(reloadPersistedState());
    expect(getStoreValue(props.getAuthMethod)).toBe('email');
    await dispatch(authThunks.logout());
    dispatch(reloadPersistedState());
    expect(getStoreValue(props.getAuthMethod)).toBe('no_auth');
  });

  test.each([
    ['by marking the field in the modal', false, []],
    ['with an alert on the sign-up screens', true, ['The email anna@example.test is already taken']],
  ])('reports a taken email address %s', async (_, shouldCloseStack, alerts) => {
    await dispatch(authThunks.createAccount({ ...newcomer, email: 'anna@example.test', shouldCloseStack }));
    // The field is marked either way. `shouldCloseStack` decides only whether an alert appears as
    // well.
    expect(getStoreValues(getIsAuthorized, props.getError)).toEqual([false, 'email']);
    expect(getAlerts()).toEqual(alerts);
  });

  test('says that an email address is taken even if an older service only sends a number', async () => {
    await callTestControl('next', { path: '/v2/auth/login', status: 422, body: '{"error":{"message":"51"}}' });
    await dispatch(authThunks.createAccount({ ...newcomer, shouldCloseStack: true }));
    expect(getAlerts()).toEqual([`The email ${newcomer.email} is already taken`]);
  });

  test('reports "Invalid login or password" if a sign-up field is empty', async () => {
    for (const field of ['login', 'email', 'password']) {
      // Replaces one field per round and keeps the other two valid. A single space counts as
      // empty.
      await dispatch(authThunks.createAccount({ ...newcomer, [field]: ' ' }));
      expect(getStoreValue(props.getError)).toBe('Invalid login or password');
    }
  });

  test.each([
    ['a sign-up', () => authThunks.createAccount(newcomer), 'Please try again later'],
    ["the tour's sign-up", () => authThunks.createAccountTour(), null],
    ['a sign-in', () => authThunks.login(anna), null],
  ])('shows an alert if %s fails with an error page', async (_, createThunk, error) => {
    for (const response of [
      { status: 502, body: '<h1>Bad Gateway</h1>' },
      { status: 403, body: '<h1>Blocked by the proxy</h1>' },
    ]) {
      // Without this, the second round would also find the alert from the first.
      clearDeviceCalls();
      await callTestControl('next', { path: '/v2/auth/login', ...response });
      await dispatch(createThunk());
      expect(getAlerts()).toEqual(['Please try again later']);
      expect(getStoreValues(getIsAuthorized, props.getError, props.getIsLoginLoading)).toEqual([false, error, false]);
    }
  });

  test.each([
    ['a sign-up', () => authThunks.createAccount(newcomer)],
    ["the tour's sign-up", () => authThunks.createAccountTour()],
    ['a sign-in', () => authThunks.login(anna)],
  ])('shows why %s is rejected, even if the response only has a message', async (_, createThunk) => {
    await callTestControl('next', { path: '/v2/auth/login', status: 403, body: '{"message":"Account locked"}' });
    await dispatch(createThunk());
    expect(getStoreValue(props.getError)).toBe('Account locked');
    expect(getAlerts()).toEqual([]);
  });

  test.each([
    ['google', authThunks.googleLogin, null],
    ['apple', authThunks.appleLogin, null],
    ['facebook', authThunks.facebookLogin, 'facebook'],
  ] as const)('works with %s, and offers to report a failure', async (provider, login, error) => {
    // The test service accepts a token in this form as a new account and rejects "nonsense", which
    // the second half of the test relies on.
    const token = btoa(JSON.stringify({ id: 'new', email: 'new@example.test' }));
    await dispatch(login({ token }));
    expect(getStoreValues(getIsAuthorized, props.getAuthMethod)).toEqual([true, provider]);

    await dispatch(authThunks.logout());
    await dispatch(login({ token: 'nonsense' }));
    expect(getStoreValues(getIsAuthorized, props.getError)).toEqual([false, error]);
    (await screen.findByRole('button', { name: 'Report this issue' })).click();
    const emailCall = await vi.waitUntil(() => getDeviceCalls().find(({ api }) => api === 'Linking.openURL'));
    expect(decodeURIComponent(String(emailCall.args[0]))).toMatch(
      /^mailto:.*Place: (Google|Apple|Facebook)\nError: {"status":422,"code":"global.bad_params",/s,
    );
  });

  test('in the tour only needs an email address, and says if it’s taken', async () => {
    dispatch(actions.setTourEmail('anna@example.test'));
    await dispatch(authThunks.createAccountTour());
    expect(getStoreValue(props.getError)).toBe('The email anna@example.test is already taken');
    dispatch(actions.setTourEmail('tour@example.test'));
    await dispatch(authThunks.createAccountTour());
    // The form has no field for a user name: "tour" is the part of the address before the @.
    expect(getStoreValue(props.getUser)).toMatchObject({ name: 'tour', email: 'tour@example.test' });
  });
});

test.each([
  [true, undefined],
  [false, true],
])('closing the sign-in modal is only remembered outside the tour (in the tour: %s)', (isInTour, isRemembered) => {
  dispatch(actions.presentAuthModal(() => {}));
  // An earlier test may have stored this value. Inside the tour nothing is written, so a leftover
  // `true` would make that case fail.
  authStorage.delete('isAuthLogsWasSend');
  dispatch(actions.setIsModalInTour(isInTour));
  dispatch(authThunks.closeAuthModal());
  expect(authStorage.get('isAuthLogsWasSend')).toBe(isRemembered);
  expect(getStoreValue(props.getModalAction), 'action to run after the sign-in').toBeNull();
});
