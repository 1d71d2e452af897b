import { render, screen } from '@testing-library/react';
import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest';
import type { BaseAlertArguments } from '@platform';
import { clearCalls, fail, getCalls } from '@platform/deviceHooks';
import { webStorage } from '@platform/storage/webStorage';
import { apiStoreChunk, baseResponse, getApi } from '@/api';
import { asyncStorage, createStorage, systemStoreChunk } from '@/core';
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
import { callTestControl, getRequests } from '../../../service/testClient';
import { holdAnswer } from '../holdAnswer.test.setup';
import {
  authStorage,
  authStoreChunk,
  getHasSessionEnded,
  getIsAuthorized,
  getNeedsConsents,
  getUserId,
} from './authStoreChunk';
import { authThunks } from './authThunks';
import type { AuthResponse } from './authTypes';
import '@/root/wiring';

const { actions, props } = authStoreChunk;
const { dispatch } = store;
const anna = { login: 'anna', password: 'practice-1' };

render(
  <StoreProvider store={store}>
    <InitStoreChunksContainer>
      <SetupApiContainer>
        <AuthChangeContainer />
      </SetupApiContainer>
    </InitStoreChunksContainer>
  </StoreProvider>,
);

const countOf = async (path: string) => (await getRequests(`/v2${path}`)).length;
const eventsOf = (...titles: string[]) =>
  getCalls().flatMap(({ api, args }) =>
    api === 'AppMetrica.reportEvent' && titles.includes(String(args[0])) ? [args[0]] : [],
  );
const valuesOf = (...selectors: Selector<unknown>[]) => selectors.map((selector) => getStoreValue(selector));
const getAlerts = () =>
  getCalls().flatMap(({ api, args }) =>
    api === 'BaseAlert.alertWithArgs' ? [(args[0] as BaseAlertArguments).message] : [],
  );
const storedText = () =>
  Array.from({ length: webStorage.length }, (_, index) => webStorage.getItem(webStorage.key(index)!)).join();

/** Lets the time pass that somebody has begun to wait for. */
async function pass(milliseconds: number) {
  while (!vi.mocked(setTimeout).mock.calls.some(([, delay]) => delay === milliseconds)) await new Promise(setImmediate);
  await vi.advanceTimersByTimeAsync(milliseconds);
}

beforeEach(async () => {
  await callTestControl('reset', {});
  await dispatch(authThunks.logout());
  dispatch(resetStoreState());
  dispatch(systemStoreChunk.actions.setNetwork({ isConnected: true, type: 'wifi' }));
  clearCalls();
});
afterEach(() => {
  vi.restoreAllMocks();
  vi.useRealTimers();
});

describe('a session', () => {
  /** The service takes the access token for too old, the device doesn't yet. */
  async function signInWithOldToken(lives: object = {}) {
    await dispatch(authThunks.login(anna));
    const session: AuthResponse = (await callTestControl('session', { user: 1, access_s: -5, ...lives })).body;
    dispatch(actions.setAuthData(session));
    dispatch(actions.setTokenExpiresAt(Date.now() + 60_000));
    return session;
  }

  const sendSix = () =>
    Promise.all([
      ...[1001, 1002, 2044, 2071].map((id) => getApi().get({ url: '/score/info', params: { id } })),
      ...[1, 2].map(
        async (hub_id) => (await baseResponse('/hub/info', undefined, 'get', { hub_id }))?.ok || Promise.reject(),
      ),
    ]);

  test('that ends while six requests are under way is renewed once, and all of them succeed', async () => {
    const { token } = await signInWithOldToken();
    await sendSix();
    expect(await countOf('/auth/refresh')).toBe(1);
    expect(getStoreValue(props.getToken)).not.toBe(token);
    expect(getStoreValue(props.getTokenExpiresAt)).toBeGreaterThan(Date.now() + 50 * 60_000);
  });

  test.each([
    ['refused', {}],
    ['too old', { refresh_s: -5 }],
  ])('whose refresh token is %s ends once, and only by the word of the service', async (_, lives) => {
    const { refresh_token } = await signInWithOldToken(lives);
    await callTestControl('next', { path: '/v2/auth/refresh', drop: 'before' });
    await expect(dispatch(authThunks.refreshToken(refresh_token))).rejects.toThrow();
    expect(getStoreValue(getIsAuthorized)).toBe(true);

    await callTestControl('next', { path: '/v2/auth/refresh', status: 401, times: 9 });
    void sendSix();
    await vi.waitUntil(() => getStoreValue(getHasSessionEnded));
    expect(await countOf('/auth/refresh')).toBe(2);
    expect(eventsOf('Dev: force logout')).toHaveLength(1);
  });

  test.each([
    ['once', 1],
    ['again and again, until the user has given up and asks anew', 5],
  ])('goes on when the answer to its renewal is lost %s', async (_, times) => {
    const { refresh_token } = await signInWithOldToken();
    await callTestControl('next', { path: '/v2/auth/refresh', drop: 'after', times });
    while ((await callTestControl('next')).body.rules.length)
      await dispatch(authThunks.refreshToken(refresh_token)).catch(() => {});
    await sendSix();
    expect(eventsOf('Dev: force logout')).toEqual([]);
    expect(getStoreValue(props.getRefreshToken)).not.toBe(refresh_token);
  });

  test('whose renewal is lost is asked for once more by a change, and by nothing that reads', async () => {
    await signInWithOldToken();
    const lose = () => callTestControl('next', { path: '/v2/auth/refresh', drop: 'before' });
    const score = { id: 1001 };
    for (const read of [
      () => getApi().get({ url: '/score/info', params: score }),
      async () => (await baseResponse('/score/info', undefined, 'get', score)) ?? Promise.reject(new Error('Lost')),
    ]) {
      await lose();
      await expect(read()).rejects.toThrow();
    }
    expect(await countOf('/auth/refresh')).toBe(2);

    await lose();
    const heart = { url: '/collection/favorites', payload: { score_id: 1003 }, needs: [] };
    expect(await getApi().post<object>(heart)).toEqual({});
  });

  describe('that ends by itself while its user is at something', () => {
    beforeEach(async () => {
      await signInWithOldToken({ refresh_s: -5 });
      dispatch(quizStoreChunk.actions.setUserName('Anna'));
    });

    /** A heart that was tapped when the session turned out to be over. */
    async function tapHeart() {
      const onEnd = vi.fn();
      const heart = { url: '/collection/favorites', payload: { id: 1003 } };
      void getApi().post(heart).then(onEnd, onEnd);
      await vi.waitFor(() => expect(getStoreValue(getHasSessionEnded)).toBe(true));
      return onEnd;
    }
    const getHearts = async () => (await getRequests('/v2/collection/favorites', 'POST')).map(({ user }) => user);

    test.each([
      ['at once', 0],
      ['after another request has met its end', 300],
    ])('waits for them, and what they have begun goes on, when it is refused %s', async (_, delay_ms) => {
      await callTestControl('next', { path: '/v2/collection/favorites', delay_ms });
      if (delay_ms) void getApi().get({ url: '/score/info', params: { id: 1001 } });
      const onEnd = await tapHeart();
      const isRefused = async () => (await getRequests('/v2/collection/favorites', 'POST'))[0]?.status === 401;
      await vi.waitUntil(isRefused);
      expect(eventsOf('Dev: force logout')).toHaveLength(1);
      expect(storedText()).not.toMatch(/eyJ/);
      await dispatch(authThunks.login(anna));
      await vi.waitFor(() => expect(onEnd).toHaveBeenCalledOnce());
      expect((await getHearts()).at(-1)).toBe(1);
      expect(valuesOf(getHasSessionEnded, quizStoreChunk.props.getUserName)).toEqual([false, 'Anna']);
    });

    test.each([
      ['a guest', () => authThunks.logout(), null],
      ['another user', () => authThunks.login({ ...anna, login: 'ben' }), 2],
    ])('leaves nothing to %s', async (_, goOn, id) => {
      const onEnd = await tapHeart();
      await dispatch(goOn());
      expect(valuesOf(getHasSessionEnded, getUserId, quizStoreChunk.props.getUserName)).toEqual([false, id, '']);
      await getApi().get({ url: '/score/info', params: { id: 1001 } });
      expect([onEnd.mock.calls, (await getHearts()).slice(1)]).toEqual([[], []]);
    });
  });

  test('of two that begin at once in two tabs only the last one stays on the device', async () => {
    await dispatch(authThunks.login(anna));
    const token = getStoreValue(props.getToken)!;
    // Another tab signs ben in.
    globalStorage.set('currentUserId', 2);
    createStorage('2-persist').set('auth_modules', { token: 'of ben', user: { id: 2 } });
    dispatch(authThunks.followOtherTab());
    expect(valuesOf(props.getToken, getUserId)).toEqual(['of ben', 2]);
    expect(storedText()).not.toContain(token);
  });

  test('stays when the service fails to renew it', async () => {
    const { refresh_token } = await signInWithOldToken();
    const before = getStoreValue(props.getToken);
    await callTestControl('next', { path: '/v2/auth/refresh', status: 500 });
    await expect(dispatch(authThunks.refreshToken(refresh_token))).rejects.toMatchObject({ status: 500 });
    expect(valuesOf(props.getToken, props.getRefreshToken)).toEqual([before, refresh_token]);
  });

  test('that the user ends during its renewal does not come back', async () => {
    const { refresh_token } = await signInWithOldToken();
    const renewal = dispatch(authThunks.refreshToken(refresh_token));
    await dispatch(authThunks.logout());
    await renewal;
    expect(getStoreValue(getIsAuthorized)).toBe(false);
    expect(storedText()).not.toMatch(/eyJ/);
  });

  test('leaves no token behind, and everything else for the next time', async () => {
    await dispatch(authThunks.login(anna));
    dispatch(quizStoreChunk.actions.setUserName('Anna'));
    expect(storedText()).toMatch(/eyJ/);

    await dispatch(authThunks.logout());
    expect(storedText()).not.toMatch(/eyJ/);
    expect(globalStorage.get('currentUserId')).toBeUndefined();
    expect(valuesOf(getIsAuthorized, getUserId)).toEqual([false, null]);
    expect(getCalls().filter(({ api }) => api === 'CustomerSupportModule.logout')).toHaveLength(2);

    dispatch(quizStoreChunk.actions.setUserName('Guest'));
    await dispatch(authThunks.login({ ...anna, login: 'ben' }));
    expect(getStoreValue(getUserId)).toBe(2);
    await dispatch(authThunks.logout());
    await dispatch(authThunks.login(anna));
    dispatch(reloadPersistedState());
    expect(getStoreValue(quizStoreChunk.props.getUserName)).toBe('Anna');
  });

  test('tells no token to the debug log, to events or to reports', async () => {
    dispatch(debugStoreChunk.actions.setIsEnabled(true));
    await dispatch(authThunks.login(anna));
    dispatch(debugStoreChunk.actions.setIsEnabled(true));
    await dispatch(authThunks.refreshToken(getStoreValue(props.getRefreshToken)));
    await callTestControl('next', { path: '/v2/score/info', status: 500, times: 2 });
    await getApi()
      .get({ url: '/score/info' })
      .catch((error) => sendMessage('openScore', error));
    await baseResponse('/score/info');
    await vi.waitFor(() => expect(eventsOf('errorOpenScore')).toHaveLength(1));

    const log = JSON.stringify(debugStoreChunk.getRoot(store.getState()));
    expect(log).toMatch(/score\/info.*auth\/login/s);
    const reports = getCalls().filter(({ api }) => /^(AppMetrica|CrashClient)/.test(api));
    for (const text of [log, JSON.stringify(reports)]) expect(text).not.toMatch(/eyJ|practice-1/);
  });
});

describe('the service tells', () => {
  const everything = { isAppleAvailable: true, isGoogleAvailable: true, isFacebookAvailable: true };
  const known = { ...everything, isLegallyConsentAvailable: false, consentScreenType: null };
  const google = { ...known, isAppleAvailable: false, isFacebookAvailable: false, consentScreenType: 'korean' };
  const withMobile = (mobile: object) => ({ serviceSettings: { externalServices: { mobile } } });
  test.each([
    ['its time', { timestamp: 1_700_000_000 }, 1_700_000_000_000, known],
    ['no time', { timestamp: 0 }, 1000, known],
    ['one way to sign in', { consentScreenType: 'korean', ...withMobile({ 'auth.google': true }) }, 1000, google],
    ['nonsense', 'Hello', 2000, known],
  ])('%s', async (_, body, time, methods) => {
    vi.spyOn(Date, 'now').mockReturnValue(2000);
    dispatch(apiStoreChunk.actions.setServerTimestamp(1000));
    await callTestControl('next', { path: '/v2/common/hello', body: JSON.stringify(body).replace('"Hello"', 'Hello') });
    await dispatch(authThunks.getServerValuesThunk());
    expect(valuesOf(apiStoreChunk.props.getTimestamp, props.getAuthMethods)).toEqual([time, methods]);
  });
});

test('a sign-up that begins while the app asks which consents are needed waits for that response', async () => {
  await callTestControl('settings', { consent_screen: 'korean', switches: { 'auth.consent': true } });
  const { arrived, release } = holdAnswer('/common/hello');
  void dispatch(authThunks.getServerValuesThunk());
  await arrived;
  const loading = dispatch(authThunks.loadMissingServerValues());
  await release();
  await loading;
  expect(getStoreValue(getNeedsConsents)).toBe(true);
  expect(await countOf('/common/hello')).toBe(1);
});

describe('signing in', () => {
  test.each([
    ['a wrong password', { ...anna, password: 'wrong' }, true, 'email', 1],
    ['no password', { ...anna, password: '' }, true, 'email', 0],
    ['a password of blanks', { ...anna, password: '  ' }, true, 'email', 0],
    ['a name of blanks', { ...anna, login: '  ' }, true, 'email', 0],
    ['no connection, which says nothing of the password', anna, false, null, 0],
  ])('with %s', async (_, params, isConnected, error, requests) => {
    dispatch(systemStoreChunk.actions.setNetwork({ isConnected, type: 'wifi' }));
    await dispatch(authThunks.login(params));
    expect(valuesOf(getIsAuthorized, props.getError, props.getIsLoginLoading)).toEqual([false, error, false]);
    expect(eventsOf('Landing Sign In Error', 'Landing Sign In Success')).toEqual(['Landing Sign In Error']);
    expect(await countOf('/auth/login')).toBe(requests);
  });

  test.each([
    ['a sign-in', '/v2/auth/login', () => authThunks.login(anna), {}],
    ['a sign-up', '/v2/auth/login', () => authThunks.createAccount(newcomer), {}],
    ["the tour's sign-up", '/v2/auth/login', () => authThunks.createAccountTour(), {}],
    ['a sign-in by Google', '/v2/auth/oauth', () => authThunks.googleLogin({ token: 'nonsense' }), {}],
    ['a sign-in that is refused', '/v2/auth/login', () => authThunks.login(anna), { status: 500 }],
  ])('%s whose form is closed before the answer comes is dropped', async (_, path, attempt, fault) => {
    const answer = holdAnswer(path);
    dispatch(actions.setTourEmail('tour@example.test'));
    await callTestControl('next', { path, ...fault });
    const onEnd = vi.fn();
    dispatch(actions.setIsLoginLoading(true));
    void dispatch(attempt()).then(onEnd);
    await answer.arrived;
    dispatch(authThunks.closeAuthModal());
    clearCalls();
    await answer.release();
    expect(valuesOf(getIsAuthorized, props.getError, props.getIsLoginLoading)).toEqual([false, null, false]);
    expect([getAlerts(), onEnd.mock.calls, storedText().includes('eyJ')]).toEqual([[], [], false]);

    await dispatch(authThunks.login(anna));
    expect(getStoreValue(getUserId), 'the next one counts').toBe(1);
  });

  const newcomer = { login: 'newcomer', email: 'newcomer@example.test', password: 'Practice-1' };

  test.each([
    ['a sign-in', () => authThunks.login(anna)],
    ['a sign-up', () => authThunks.createAccount(newcomer)],
  ])('%s that needs a challenge goes on by itself once that is solved', async (_, attempt) => {
    await callTestControl('settings', { captcha: true });
    await dispatch(attempt());
    const { getIsRecaptchaShown, getError, getIsLoginLoading } = props;
    expect(valuesOf(getIsRecaptchaShown, getError, getIsLoginLoading)).toEqual([true, null, false]);
    expect(await countOf('/auth/login')).toBe(0);

    await dispatch(authThunks.verifyRecaptcha({ token: 'solved' }));
    expect(valuesOf(getIsAuthorized, getIsRecaptchaShown)).toEqual([true, false]);
    expect([await countOf('/auth/login'), await countOf('/auth/capcha')]).toEqual([1, 1]);
  });

  test('a solved challenge that nobody waits for changes nothing', async () => {
    await dispatch(authThunks.verifyRecaptcha({ token: 'solved' }));
    expect(valuesOf(getIsAuthorized, props.getRecaptchaToken)).toEqual([false, null]);
  });

  test.each([
    ['a sign-up', () => authThunks.createAccount(newcomer)],
    ["the tour's sign-up", () => authThunks.createAccountTour()],
  ])(
    '%s whose form was closed too early leads to the account that it has made when it is sent again',
    async (_, attempt) => {
      dispatch(actions.setTourEmail('tour@example.test'));
      const answer = holdAnswer('/v2/auth/login');
      void dispatch(attempt());
      await answer.arrived;
      dispatch(authThunks.closeAuthModal());
      await answer.release();
      await dispatch(attempt());
      expect(valuesOf(getIsAuthorized, props.getError)).toEqual([true, null]);
    },
  );

  test.each([
    ['a second later', 'false', 1],
    ['not at all when a link has opened the app', 'true', 0],
  ])('does what the user wanted %s', async (_, fromDeeplink, count) => {
    vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
    vi.spyOn(global, 'setTimeout');
    await asyncStorage.setItem('@fromDeeplink', fromDeeplink);
    const wanted = vi.fn();
    dispatch(actions.presentAuthModal(wanted));
    const login = dispatch(authThunks.login(anna));
    if (count) await pass(1000);
    await login;
    expect(wanted.mock.calls).toEqual(Array(count).fill([]));
    expect(getStoreValue(props.getIsVisible)).toBe(false);
    expect(getStoreValue(props.getModalAction)).toBe(count ? null : wanted);
    expect(await asyncStorage.getItem('@fromDeeplink')).toBe('false');
  });

  test('works without the support, whose failure is reported', async () => {
    fail('CustomerSupportModule.logout');
    await dispatch(authThunks.login(anna));
    expect(getStoreValue(getIsAuthorized)).toBe(true);
    expect(eventsOf('Dev: resetIdentity error')).toHaveLength(1);
  });

  test('keeps the way in with the user, not with the guest', async () => {
    await dispatch(authThunks.createAccount(newcomer));
    expect(eventsOf('Landing Sign Up Success', 'New Account Success')).toHaveLength(3);
    dispatch(actions.setPartialFieldsCustom({ authMethod: undefined }));
    dispatch(reloadPersistedState());
    expect(getStoreValue(props.getAuthMethod)).toBe('email');
    await dispatch(authThunks.logout());
    dispatch(reloadPersistedState());
    expect(getStoreValue(props.getAuthMethod)).toBe('no_auth');
  });

  test.each([
    ['in the modal marks its field', false, []],
    ['in screens of its own says so', true, ['The email anna@example.test is already taken']],
  ])('a refused sign-up %s', async (_, shouldCloseStack, alerts) => {
    await dispatch(authThunks.createAccount({ ...newcomer, email: 'anna@example.test', shouldCloseStack }));
    expect(valuesOf(getIsAuthorized, props.getError)).toEqual([false, 'email']);
    expect(getAlerts()).toEqual(alerts);
  });

  test("a sign-up with an empty field is refused in the user's language", async () => {
    for (const field of ['login', 'email', 'password']) {
      await dispatch(authThunks.createAccount({ ...newcomer, [field]: ' ' }));
      expect(getStoreValue(props.getError)).toBe('Invalid login or password');
    }
  });

  test.each([
    ['a sign-up', () => authThunks.createAccount(newcomer), 'Please try again later'],
    ["the tour's sign-up", () => authThunks.createAccountTour(), null],
    ['a sign-in, whose password may well be right,', () => authThunks.login(anna), null],
  ])('%s that the service fails without a word is told to the user', async (_, attempt, error) => {
    await callTestControl('next', { path: '/v2/auth/login', status: 502, body: '<h1>Bad Gateway</h1>' });
    await dispatch(attempt());
    expect(getAlerts()).toEqual(['Please try again later']);
    expect(valuesOf(getIsAuthorized, props.getError, props.getIsLoginLoading)).toEqual([false, error, false]);
  });

  test.each([
    ['google', authThunks.googleLogin, null],
    ['apple', authThunks.appleLogin, null],
    ['facebook', authThunks.facebookLogin, 'facebook'],
  ] as const)('by %s, and what a refusal leaves', async (provider, login, error) => {
    const token = btoa(JSON.stringify({ id: 'new', email: 'new@example.test' }));
    await dispatch(login({ token }));
    expect(valuesOf(getIsAuthorized, props.getAuthMethod)).toEqual([true, provider]);

    await dispatch(authThunks.logout());
    await dispatch(login({ token: 'nonsense' }));
    expect(valuesOf(getIsAuthorized, props.getError)).toEqual([false, error]);
    (await screen.findByRole('button', { name: 'Report this issue' })).click();
    const letter = await vi.waitUntil(() => getCalls().find(({ api }) => api === 'Linking.openURL'));
    expect(decodeURIComponent(String(letter.args[0]))).toMatch(
      /^mailto:.*Place: (Google|Apple|Facebook)\nError: {"status":422,"code":"global.bad_params",/s,
    );
  });

  test("the tour's sign-up needs the address alone, and shows what the service says", async () => {
    dispatch(actions.setTourEmail('anna@example.test'));
    await dispatch(authThunks.createAccountTour());
    expect(getStoreValue(props.getError)).toBe('This e-mail address is already registered');
    dispatch(actions.setTourEmail('tour@example.test'));
    await dispatch(authThunks.createAccountTour());
    expect(getStoreValue(props.getUser)).toMatchObject({ name: 'tour', email: 'tour@example.test' });
  });
});

test.each([
  [true, undefined],
  [false, true],
])('closing the modal counts outside the tour alone: %s', (isInTour, counted) => {
  dispatch(actions.presentAuthModal(() => {}));
  authStorage.delete('isAuthLogsWasSend');
  dispatch(actions.setIsModalInTour(isInTour));
  dispatch(authThunks.closeAuthModal());
  expect(authStorage.get('isAuthLogsWasSend')).toBe(counted);
  expect(getStoreValue(props.getModalAction), 'what was tapped is forgotten').toBeNull();
});
