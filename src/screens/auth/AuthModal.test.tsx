/*
 * Tests the sign-in modal by filling in its forms and pressing its buttons, with the app's store
 * and a test service behind it. Each test sets up the service or the store first, then calls
 * openModal, and finally checks the screen, the store, the logged requests or the recorded device
 * calls. The store is shared by all tests, so it is reset before each one, and each test ends only
 * when a finished sign-in has returned the modal to its first step.
 */
import { fireEvent, screen, waitFor, within } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest';
import type { BaseAlertArguments } from '@platform';
import { clearDeviceCalls, getDeviceCalls } from '@platform/deviceHooks';
import { setNextSignInOutcome, type SignInOutcome } from '@platform/partners/signIn';
import { authStorage, AuthModalStep, authStoreChunk, getIsAuthorized } from '@/modules/auth/authStoreChunk';
import { authThunks } from '@/modules/auth/authThunks';
import { renderInApp } from '@/modules/render.test.setup';
import { resetApp } from '@/modules/startedApp.test.setup';
import { getStoreValue, store } from '@/store';
import { callTestControl, getLoggedRequests } from '../../../service/testClient';
import { fillField } from '../../../tools/fillField';
import { AuthModal } from './AuthModal';
import '@/root/wiring';

const { actions, props } = authStoreChunk;
const { dispatch } = store;
const user = userEvent.setup();

const getField = (name: string) => screen.getByLabelText<HTMLInputElement>(name);
const getButton = (name: string) => screen.getByRole('button', { name });
/**
 * Dispatches the click synchronously, so a check can follow without waiting, provided that the
 * result needs no request.
 */
const pressButton = (name: string) => fireEvent.click(getButton(name));
/**
 * Accepts the native attribute as well as the ARIA one, so the tests don't depend on how a button
 * is disabled.
 */
const isDisabled = (name: string) => getButton(name).matches(':disabled, [aria-disabled=true]');
const enterText = (name: string, text: string) => fillField(getField(name), text);
const getUserName = () => getStoreValue(props.getUser).name;

/**
 * Picks the analytics events out of all device calls, each as a pair of title and parameters.
 * Returning an empty array from flatMap drops the other calls.
 */
const getEvents = () =>
  getDeviceCalls().flatMap(({ api, args }) =>
    api === 'AppMetrica.reportEvent' ? [args as [string, Record<string, unknown>]] : [],
  );
/**
 * Cuts off the nine characters of "/v2/auth/", so a PUT request to "/v2/auth/login" becomes "PUT
 * login".
 */
const getAuthRequests = async () =>
  (await getLoggedRequests('/v2/auth/*')).map(({ method, path }) => `${method} ${path.slice(9)}`);

/**
 * Sets the state before it renders, so the modal starts at the wanted step. The tour flag is
 * written on each call, so that a value from an earlier call can't remain.
 */
function openModal(step: AuthModalStep, isInTour = false) {
  dispatch(actions.setIsModalInTour(isInTour));
  dispatch(actions.setStep(step));
  dispatch(actions.setIsVisible(true));
  return renderInApp(<AuthModal />);
}

beforeEach(async () => {
  await resetApp();
  // Removes a stored flag, so that one test can't affect what the next one reports.
  authStorage.delete('isAuthLogsWasSend');
  // Comes last, so that calls made during the reset aren't counted as the test's own.
  clearDeviceCalls();
});

// Half a second after a sign-in, the modal returns to its first step. Wait, so that this doesn't affect the next test.
afterEach(() => waitFor(() => expect(getStoreValue(getIsAuthorized) && getStoreValue(props.getStep)).toBeFalsy()));

describe('logging in', () => {
  test('with a wrong password shows an error until the user name changes', async () => {
    openModal(AuthModalStep.Login);
    expect(isDisabled('Sign in')).toBe(true);
    // Enter in the user name field moves the focus to the password field, so the rest of the text
    // lands there.
    await user.type(getField('Username or email'), 'anna{Enter}wrong');
    expect(getField('Password').value).toBe('wrong');
    expect(getField('Username or email').getAttribute('aria-invalid')).toBe('false');
    pressButton('Sign in');
    expect((await screen.findByRole('alert')).textContent).toBe('Invalid login or password');
    expect(getField('Username or email').getAttribute('aria-invalid')).toBe('true');

    // Changing the password keeps the error. Only the change of the user name, here by "Clear",
    // removes it.
    await user.type(getField('Password'), '!');
    expect(screen.queryByRole('alert')).not.toBeNull();
    pressButton('Clear');
    expect(screen.queryByRole('alert')).toBeNull();
    expect(getField('Username or email').value).toBe('');
  });

  test('opens the keyboard for email addresses, but also accepts a user name', async () => {
    openModal(AuthModalStep.Login);
    const field = getField('Username or email');
    await user.type(field, 'anna');
    // A field of type "email" would find "anna" invalid. The input mode only selects the keyboard,
    // so both checks can hold together.
    expect([field.getAttribute('inputmode')?.toLowerCase(), field.checkValidity()]).toEqual(['email', true]);
  });

  test('shows the service’s own message if the account is blocked', async () => {
    const message = 'Nobody can use this account here';
    // The service's text has to reach the alert unchanged, not be replaced by the general message
    // about a wrong password.
    await callTestControl('next', { path: '/v2/auth/login', status: 403, message });
    openModal(AuthModalStep.Login);
    await enterText('Username or email', 'anna');
    await user.type(getField('Password'), 'practice-1{Enter}');
    expect((await screen.findByRole('alert')).textContent).toBe(message);
  });

  test('hides the error when the user switches to the sign-up form', async () => {
    openModal(AuthModalStep.Login);
    // The button is disabled while the form is empty, but Enter still submits it and so produces
    // an error.
    await user.type(getField('Password'), '{Enter}');
    expect(await screen.findByRole('alert')).toBeTruthy();
    pressButton('Create one');
    // The label has to match as a whole, so this finds the sign-up form's field and not "Username
    // or email".
    expect(getField('Email')).toBeTruthy();
    expect(screen.queryByRole('alert')).toBeNull();
  });

  test('works with the Enter key, and shows an error if the form is empty', async () => {
    openModal(AuthModalStep.Login);
    await user.type(getField('Password'), '{Enter}');
    expect(await screen.findByRole('alert')).toBeTruthy();
    // Phone keyboards add a space after a word that they complete.
    await enterText('Username or email', 'anna ');
    // This second attempt also shows that an earlier error doesn't block a new one, and that the
    // space after the name is dropped.
    await user.type(getField('Password'), 'practice-1{Enter}');
    await waitFor(() => expect(getUserName()).toBe('anna'));
    expect(getStoreValue(props.getIsVisible)).toBe(false);
  });

  test.each([
    [AuthModalStep.Login, { 'Username or email': 'anna' }, 'PUT login'],
    [AuthModalStep.CreateAccount, { Username: 'nadia', Email: 'nadia@example.test' }, 'POST login'],
  ])('sends the form only once if Enter is pressed repeatedly: $2', async (step, fields, expectedRequest) => {
    // The action runs once the user has signed in, which gives the test a moment to wait for in
    // both forms.
    const modalAction = vi.fn();
    dispatch(actions.setModalAction(modalAction));
    openModal(step);
    for (const [name, text] of Object.entries(fields)) await enterText(name, text);
    await enterText('Password', 'practice-1');
    // The three key presses follow each other without waiting, so the last two arrive before the
    // service can have answered the first.
    for (let presses = 0; presses < 3; presses++) fireEvent.keyDown(getField('Password'), { key: 'Enter' });
    await waitFor(() => expect(modalAction).toHaveBeenCalled());
    // Logging in and signing up use the same path and differ only in the method. Either is
    // preceded by one captcha request.
    expect(await getAuthRequests()).toEqual(['GET capcha', expectedRequest]);
  });

  // The number is the expected count of login requests, and also tells whether the user ends up
  // signed in.
  test.each([
    ['Close', 0],
    ['Fail', 0],
    ['Solve', 1],
  ])('only continues if the user solves the captcha (button: %s)', async (buttonName, loginCount) => {
    await callTestControl('settings', { captcha: true });
    openModal(AuthModalStep.Login);
    await enterText('Username or email', 'anna');
    await enterText('Password', 'practice-1');
    pressButton('Sign in');
    const challenge = await screen.findByRole('dialog', { name: 'Are you human?' });
    fireEvent.click(within(challenge).getByRole('button', { name: buttonName }));
    await waitFor(() => expect(screen.queryByRole('dialog', { name: 'Are you human?' })).toBeNull());
    await waitFor(() => expect(getUserName()).toBe(loginCount ? 'anna' : null));
    // The pending captcha parameters must be cleared in all three cases, not just after a solved
    // one.
    expect(getStoreValue(props.getRecaptchaActionParams)).toBeNull();
    // With a count of 0 the filled array is empty, so only the captcha request may be in the log.
    expect(await getAuthRequests()).toEqual(['GET capcha', ...Array(loginCount).fill('PUT login')]);
  });
});

describe('creating an account', () => {
  test('requires a user name, an email address and a password that isn’t weak', async () => {
    openModal(AuthModalStep.CreateAccount);
    const fields = { Username: 'nadia', Email: 'nadia@example.test', Password: 'practice-9' };
    // The button is checked before each field is filled, so it has to stay disabled with zero, one
    // and two fields complete.
    for (const [name, text] of Object.entries(fields)) {
      expect(isDisabled('Sign up')).toBe(true);
      await enterText(name, text);
    }
    expect(isDisabled('Sign up')).toBe(false);
    expect(getField('Username').checkValidity()).toBe(true);
    // A weak password disables the button again, although the form was complete before.
    await enterText('Password', 'practice');
    expect(isDisabled('Sign up')).toBe(true);
    expect(screen.getByText('Weak')).toBeTruthy();
  });

  test('lets the Tab key skip the list of password rules', async () => {
    openModal(AuthModalStep.CreateAccount);
    await enterText('Username', 'nadia');
    await enterText('Email', 'nadia@example.test');
    // Typing leaves the focus in the password field, where the Tab presses start. All fields have
    // valid values, because a button that is natively disabled can't take the focus.
    await user.type(getField('Password'), 'practice-9');
    await user.tab();
    expect(getButton('Show password').matches(':focus')).toBe(true);
    await user.tab();
    expect(getButton('Sign up').matches(':focus')).toBe(true);
  });

  // The service already knows the user name "anna" and her email address. Each row takes just one
  // of them, so that the error has a single cause.
  test.each([
    ['user name', 'anna', 'new@example.test', 'The username anna is already taken'],
    ['email address', 'nadia', 'anna@example.test', 'Invalid login or password'],
  ])('shows an error for a taken %s until the user switches to the login form', async (_, name, email, message) => {
    openModal(AuthModalStep.CreateAccount);
    await enterText('Username', name);
    await enterText('Email', email);
    await enterText('Password', 'practice-9');
    pressButton('Sign up');
    expect((await screen.findByRole('alert')).textContent).toBe(message);
    // Unlike in the login form, a new user name doesn't remove the error here. Only the switch to
    // the other form does.
    await enterText('Username', 'other');
    expect(screen.queryByRole('alert')).not.toBeNull();
    pressButton('Login');
    expect(getStoreValue(props.getError)).toBeNull();
  });

  test('doesn’t show an old error from the tour’s sign-up form', async () => {
    // The error is put into the store before the modal opens, as the tour's form would leave it.
    dispatch(actions.setErrorCustom('This email address is already registered'));
    openModal(AuthModalStep.CreateAccount);
    expect(screen.queryByRole('alert')).toBeNull();
  });

  // Both conditions are needed: consents must be required and their kind must be "korean". If
  // either is missing, the user name field is there at once.
  test.each([
    [true, 'korean', true],
    [true, 'other', false],
    [false, 'korean', false],
  ])(
    'only uses separate screens if Korean consents are required (consents: %s, kind: %s, separate: %s)',
    async (isLegallyConsentAvailable, consentScreenType, isSeparate) => {
      dispatch(
        actions.setAuthMethods({
          ...getStoreValue(props.getAuthMethods),
          isLegallyConsentAvailable,
          consentScreenType,
        }),
      );
      openModal(AuthModalStep.CreateAccount);
      expect(!!screen.queryByText('Sign up to Vellora')).toBe(isSeparate);
      expect(!!screen.queryByLabelText('Username')).toBe(!isSeparate);
    },
  );

  test('uses the separate screens for consents even if the service’s settings failed to load at startup', async () => {
    await callTestControl('settings', { consent_screen: 'korean', switches: { 'auth.consent': true } });
    // The failure is set up before the settings are requested, so this request gives the store no
    // consent settings.
    await callTestControl('next', { path: '/v2/common/hello', status: 500 });
    await dispatch(authThunks.getServerValuesThunk());
    openModal(AuthModalStep.CreateAccount);
    // Waits for the screen, because the consent settings can't have come from the failed request.
    expect(await screen.findByText('Sign up to Vellora')).toBeTruthy();
  });
});

describe('signing in with a provider', () => {
  const newAccount = { id: 'new', email: 'new@example.test', name: 'Nadia' };
  // The second column only serves the test's title. An empty list of alerts means that none may
  // appear, which includes a canceled sign-in.
  test.each<[string, string, SignInOutcome, string[], string | null]>([
    ['Google', 'canceled', 'cancel', [], null],
    ['Google', 'new account', newAccount, [], 'Nadia'],
    ['Facebook', 'canceled', 'cancel', [], null],
    ['Facebook', 'no email address', 'noEmail', ['Email Permission Required'], null],
    ['Facebook', 'new account', newAccount, [], 'Nadia'],
  ])(
    'signs in a new account, and only shows an alert if the email address is missing (%s, %s)',
    async (provider, _, outcome, alertTitles, userName) => {
      // The outcome must be set before the button is pressed, as the press starts the provider's
      // sign-in.
      setNextSignInOutcome(provider.toLowerCase() as 'google' | 'facebook', outcome);
      openModal(AuthModalStep.WelcomeModal);
      pressButton(`Continue with ${provider}`);
      // The pending method becomes null again however the sign-in ends, so this wait suits all the
      // rows.
      await waitFor(() => expect(getStoreValue(props.getPendingAuthMethod)).toBeNull());
      expect(getUserName()).toBe(userName);
      expect(getStoreValue(props.getIsLoginLoading)).toBe(false);
      expect(
        getDeviceCalls().flatMap(({ api, args }) =>
          api === 'BaseAlert.alertWithArgs' ? [(args[0] as BaseAlertArguments).title] : [],
        ),
      ).toEqual(alertTitles);
      // The service is first asked about the user, and then the account is created. A canceled
      // sign-in or a missing email address must not lead to any request.
      expect(await getAuthRequests()).toEqual(userName ? ['POST oauth-user-check', 'POST oauth'] : []);
    },
  );

  // A page has no message to show, so the general text appears. From JSON the message itself is
  // taken.
  test.each([
    ['a page', '<h1>Blocked</h1>', 'Please try again later'],
    ['JSON', '{"message":"Blocked"}', 'Blocked'],
  ])(
    'shows an alert instead of creating an account if a proxy responds to the check with %s',
    async (_, body, text) => {
      await callTestControl('next', { path: '/v2/auth/oauth-user-check', status: 403, body });
      setNextSignInOutcome('google', newAccount);
      openModal(AuthModalStep.WelcomeModal);
      pressButton('Continue with Google');
      expect(await screen.findByText(text)).toBeTruthy();
      // The log must end with the check: a refused check must not be mistaken for a user who has
      // no account yet.
      expect(await getAuthRequests()).toEqual(['POST oauth-user-check']);
    },
  );

  test('isn’t offered for a provider that the service has disabled', async () => {
    dispatch(actions.setAuthMethods({ ...getStoreValue(props.getAuthMethods), isFacebookAvailable: false }));
    openModal(AuthModalStep.WelcomeModal);
    expect(screen.queryByText('Continue with Facebook')).toBeNull();
    // Shows that the step has been rendered, so the missing button above isn't just due to an
    // empty screen.
    expect(screen.getByText('Continue with Google')).toBeTruthy();
  });
});

describe('reopening the modal after "Skip login"', () => {
  // Outside the tour the two views are reported as "unintentional" and then "intentional". In the
  // tour both are "unintentional", and the source is added.
  test.each([
    [false, 'intentional', undefined],
    [true, 'unintentional', 'Tour install'],
  ])('is reported as "intentional", except in the tour (in the tour: %s)', async (isInTour, funnelType, source) => {
    const { unmount } = openModal(AuthModalStep.WelcomeModal, isInTour);
    expect(!!screen.queryByText('Create account')).toBe(!isInTour);
    pressButton('Skip login');
    // Removes the modal before it is rendered again, so that the second opening is a new mount and
    // reports its own view.
    unmount();
    openModal(AuthModalStep.WelcomeModal, isInTour);
    const viewEvents = getEvents().filter(([title]) => title === 'Landing Sign Up View');
    // Comparing the whole list also proves that each opening was reported exactly once.
    expect(viewEvents.map(([, { funnel_type }]) => funnel_type)).toEqual(['unintentional', funnelType]);
    expect(viewEvents[0]![1]).toMatchObject({ ui: 'modal-short', have_quiz: 'no' });
    expect(viewEvents[0]![1]['funnel_source']).toBe(source);
  });
});
