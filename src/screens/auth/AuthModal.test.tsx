import { fireEvent, render, screen, waitFor, within } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest';
import type { BaseAlertArguments } from '@platform';
import { clearCalls, getCalls } from '@platform/deviceHooks';
import { answerNextSignIn, type SignInOutcome } from '@platform/partners/signIn';
import { systemStoreChunk } from '@/core';
import { prepareApp } from '@/modules/app.test.setup';
import { authStorage, AuthModalStep, authStoreChunk, getIsAuthorized } from '@/modules/auth/authStoreChunk';
import { authThunks } from '@/modules/auth/authThunks';
import { getStoreValue, resetStoreState, store, StoreProvider } from '@/store';
import { callTestControl, getRequests } from '../../../service/testClient';
import { fillField } from '../../../tools/fillField';
import { AuthModal } from './AuthModal';
import '@/root/wiring';

prepareApp();
const { actions, props } = authStoreChunk;
const { dispatch } = store;
const user = userEvent.setup();

const field = (name: string) => screen.getByLabelText<HTMLInputElement>(name);
const button = (name: string) => screen.getByRole('button', { name });
const press = (name: string) => fireEvent.click(button(name));
const isBlocked = (name: string) => button(name).matches(':disabled, [aria-disabled=true]');
const write = (name: string, text: string) => fillField(field(name), text);
const getUserName = () => getStoreValue(props.getUser).name;

const getEvents = () =>
  getCalls().flatMap(({ api, args }) =>
    api === 'AppMetrica.reportEvent' ? [args as [string, Record<string, unknown>]] : [],
  );
const getAuthRequests = async () =>
  (await getRequests('/v2/auth/*')).map(({ method, path }) => `${method} ${path.slice(9)}`);

async function open(step: AuthModalStep, inTour = false) {
  dispatch(actions.setIsModalInTour(inTour));
  dispatch(actions.setStep(step));
  dispatch(actions.setIsVisible(true));
  return render(<AuthModal />, { wrapper: ({ children }) => <StoreProvider store={store}>{children}</StoreProvider> });
}

beforeEach(async () => {
  await callTestControl('reset', {});
  await dispatch(authThunks.logout());
  dispatch(resetStoreState());
  dispatch(systemStoreChunk.actions.setNetwork({ isConnected: true, type: 'wifi' }));
  authStorage.delete('isAuthLogsWasSend');
  clearCalls();
});

// Half a second after a sign-in the modal goes back to its first step: not in the next test.
afterEach(() => waitFor(() => expect(getStoreValue(getIsAuthorized) && getStoreValue(props.getStep)).toBeFalsy()));

describe('logging in', () => {
  test('a failure stays until the name changes', async () => {
    await open(AuthModalStep.Login);
    expect(isBlocked('Sign in')).toBe(true);
    await user.type(field('Username or email'), 'anna{Enter}wrong');
    expect(field('Password').value).toBe('wrong');
    expect(field('Username or email').getAttribute('aria-invalid')).toBe('false');
    press('Sign in');
    expect((await screen.findByRole('alert')).textContent).toBe('Invalid login or password');
    expect(field('Username or email').getAttribute('aria-invalid')).toBe('true');

    await user.type(field('Password'), '!');
    expect(screen.queryByRole('alert')).not.toBeNull();
    press('Clear');
    expect(screen.queryByRole('alert')).toBeNull();
    expect(field('Username or email').value).toBe('');
  });

  test('who may not use an account learns it in the words of the service', async () => {
    const message = 'Nobody can use this account here';
    await callTestControl('next', { path: '/v2/auth/login', status: 403, message });
    await open(AuthModalStep.Login);
    await write('Username or email', 'anna');
    await user.type(field('Password'), 'practice-1{Enter}');
    expect((await screen.findByRole('alert')).textContent).toBe(message);
  });

  test('a failure is no concern of who then creates an account', async () => {
    await open(AuthModalStep.Login);
    await user.type(field('Password'), '{Enter}');
    expect(await screen.findByRole('alert')).toBeTruthy();
    press('Create one');
    expect(field('Email')).toBeTruthy();
    expect(screen.queryByRole('alert')).toBeNull();
  });

  test('the key of the keyboard signs in too, and says what an empty form is', async () => {
    await open(AuthModalStep.Login);
    await user.type(field('Password'), '{Enter}');
    expect(await screen.findByRole('alert')).toBeTruthy();
    // Keyboards of phones put a blank behind a word that they complete.
    await write('Username or email', 'anna ');
    await user.type(field('Password'), 'practice-1{Enter}');
    await waitFor(() => expect(getUserName()).toBe('anna'));
    expect(getStoreValue(props.getIsVisible)).toBe(false);
  });

  test.each([
    [AuthModalStep.Login, { 'Username or email': 'anna' }, 'PUT login'],
    [AuthModalStep.CreateAccount, { Username: 'nadia', Email: 'nadia@example.test' }, 'POST login'],
  ])('an impatient key sends the form once: step %i', async (step, fields, request) => {
    const wanted = vi.fn();
    dispatch(actions.setModalAction(wanted));
    await open(step);
    for (const [name, text] of Object.entries(fields)) await write(name, text);
    await write('Password', 'practice-1');
    for (let presses = 0; presses < 3; presses++) fireEvent.keyDown(field('Password'), { key: 'Enter' });
    await waitFor(() => expect(wanted).toHaveBeenCalled());
    expect(await getAuthRequests()).toEqual(['GET capcha', request]);
  });

  test.each([
    ['Close', 0],
    ['Fail', 0],
    ['Solve', 1],
  ])('with a challenge: %s', async (answer, count) => {
    await callTestControl('settings', { captcha: true });
    await open(AuthModalStep.Login);
    await write('Username or email', 'anna');
    await write('Password', 'practice-1');
    press('Sign in');
    const challenge = await screen.findByRole('dialog', { name: 'Are you human?' });
    fireEvent.click(within(challenge).getByRole('button', { name: answer }));
    await waitFor(() => expect(screen.queryByRole('dialog', { name: 'Are you human?' })).toBeNull());
    await waitFor(() => expect(getUserName()).toBe(count ? 'anna' : null));
    expect(getStoreValue(props.getRecaptchaActionParams)).toBeNull();
    expect(await getAuthRequests()).toEqual(['GET capcha', ...Array(count).fill('PUT login')]);
  });
});

describe('creating an account', () => {
  test('takes a name, an address and a password that is not weak', async () => {
    await open(AuthModalStep.CreateAccount);
    const complete = { Username: 'nadia', Email: 'nadia@example.test', Password: 'practice-9' };
    for (const [name, text] of Object.entries(complete)) {
      expect(isBlocked('Sign up')).toBe(true);
      await write(name, text);
    }
    expect(isBlocked('Sign up')).toBe(false);
    expect(field('Username').checkValidity()).toBe(true);
    await write('Password', 'practice');
    expect(isBlocked('Sign up')).toBe(true);
    expect(screen.getByText('Weak')).toBeTruthy();
  });

  test('the keyboard leads past the rules of passwords to the button', async () => {
    await open(AuthModalStep.CreateAccount);
    await write('Username', 'nadia');
    await write('Email', 'nadia@example.test');
    await user.type(field('Password'), 'practice-9');
    await user.tab();
    expect(button('Show password').matches(':focus')).toBe(true);
    await user.tab();
    expect(button('Sign up').matches(':focus')).toBe(true);
  });

  test.each([
    ['name', 'anna', 'new@example.test', 'This user name is already taken'],
    ['address', 'nadia', 'anna@example.test', 'Invalid login or password'],
  ])('tells of a taken %s, and forgets it with the step', async (_, name, email, message) => {
    await open(AuthModalStep.CreateAccount);
    await write('Username', name);
    await write('Email', email);
    await write('Password', 'practice-9');
    press('Sign up');
    expect((await screen.findByRole('alert')).textContent).toBe(message);
    await write('Username', 'other');
    expect(screen.queryByRole('alert')).not.toBeNull();
    press('Login');
    expect(getStoreValue(props.getError)).toBeNull();
  });

  test('begins without the error that the tour’s sign-up has left', async () => {
    dispatch(actions.setErrorCustom('This e-mail address is already registered'));
    await open(AuthModalStep.CreateAccount);
    expect(screen.queryByRole('alert')).toBeNull();
  });

  test.each([
    [true, 'korean', true],
    [true, 'other', false],
    [false, 'korean', false],
  ])(
    'leaves the modal where consents are asked for: %s, %s',
    async (isLegallyConsentAvailable, consentScreenType, leaves) => {
      dispatch(
        actions.setAuthMethods({
          ...getStoreValue(props.getAuthMethods),
          isLegallyConsentAvailable,
          consentScreenType,
        }),
      );
      await open(AuthModalStep.CreateAccount);
      expect(!!screen.queryByText('Sign up to Vellora')).toBe(leaves);
      expect(!!screen.queryByLabelText('Username')).toBe(!leaves);
    },
  );

  test('asks for the consents that the app could not learn of at its start', async () => {
    await callTestControl('settings', { consent_screen: 'korean', switches: { 'auth.consent': true } });
    await callTestControl('next', { path: '/v2/common/hello', status: 500 });
    await dispatch(authThunks.getServerValuesThunk());
    await open(AuthModalStep.CreateAccount);
    expect(await screen.findByText('Sign up to Vellora')).toBeTruthy();
  });
});

describe('with a provider', () => {
  const newAccount = { id: 'new', email: 'new@example.test', name: 'Nadia' };
  test.each<[string, string, SignInOutcome, string[], string | null]>([
    ['Google', 'cancelled', 'cancel', [], null],
    ['Google', 'of a new account', newAccount, [], 'Nadia'],
    ['Facebook', 'cancelled', 'cancel', [], null],
    ['Facebook', 'without the address', 'noEmail', ['Email Permission Required'], null],
    ['Facebook', 'of a new account', newAccount, [], 'Nadia'],
  ])('%s: a sign-in %s', async (provider, _, outcome, alerts, name) => {
    answerNextSignIn(provider.toLowerCase() as 'google' | 'facebook', outcome);
    await open(AuthModalStep.WelcomeModal);
    press(`Continue with ${provider}`);
    await waitFor(() => expect(getStoreValue(props.getPendingAuthMethod)).toBeNull());
    expect(getUserName()).toBe(name);
    expect(getStoreValue(props.getIsLoginLoading)).toBe(false);
    expect(
      getCalls().flatMap(({ api, args }) =>
        api === 'BaseAlert.alertWithArgs' ? [(args[0] as BaseAlertArguments).title] : [],
      ),
    ).toEqual(alerts);
    expect(await getAuthRequests()).toEqual(name ? ['POST oauth-user-check', 'POST oauth'] : []);
  });

  test('that the service has switched off is not offered', async () => {
    dispatch(actions.setAuthMethods({ ...getStoreValue(props.getAuthMethods), isFacebookAvailable: false }));
    await open(AuthModalStep.WelcomeModal);
    expect(screen.queryByText('Continue with Facebook')).toBeNull();
    expect(screen.getByText('Continue with Google')).toBeTruthy();
  });
});

describe('the first showing is reported as one that the app has asked for', () => {
  test.each([
    [false, 'intentional', undefined],
    [true, 'unintentional', 'Tour install'],
  ])('in the tour: %s', async (inTour, next, source) => {
    const { unmount } = await open(AuthModalStep.WelcomeModal, inTour);
    expect(!!screen.queryByText('Create account')).toBe(!inTour);
    press('Skip login');
    unmount();
    await open(AuthModalStep.WelcomeModal, inTour);
    const views = getEvents().filter(([title]) => title === 'Landing Sign Up View');
    expect(views.map(([, { funnel_type }]) => funnel_type)).toEqual(['unintentional', next]);
    expect(views[0]![1]).toMatchObject({ ui: 'modal-short', have_quiz: 'no' });
    expect(views[0]![1]['funnel_source']).toBe(source);
  });
});
