/*
 * Runs the sign-up screens, the auth modal and the tour's sign-up block together in a navigator,
 * against a test service that logs requests and can be told how to reply. Each test starts from a
 * reset app in which Korean consents are required and `ScoreMain` is the open screen. The tests
 * then act through labels and buttons, and check the store, the current route, the logged requests
 * and the recorded device calls. Replies and sign-in outcomes have to be set up before the press
 * that uses them.
 */
import { Text } from 'react-native';
import { act, fireEvent, screen, waitFor } from '@testing-library/react';
import { beforeEach, expect, test, vi } from 'vitest';
import type { BaseAlertArguments } from '@platform';
import { InAppBrowser } from '@platform';
import { clearDeviceCalls, getDeviceCalls } from '@platform/deviceHooks';
import { setNextSignInOutcome } from '@platform/partners/signIn';
import { authStoreChunk } from '@/modules/auth/authStoreChunk';
import { authThunks } from '@/modules/auth/authThunks';
import { holdResponse } from '@/modules/holdResponse.test.setup';
import { NavigationService } from '@/modules/navigation/NavigationService';
import type { ScreenEntry } from '@/modules/navigation/StackNavigator';
import { renderScreens } from '@/modules/render.test.setup';
import { resetApp } from '@/modules/startedApp.test.setup';
import { getStoreValue, store } from '@/store';
import { callTestControl, getLoggedRequests } from '../../../service/testClient';
import { fillField } from '../../../tools/fillField';
import { AuthModal } from './AuthModal';
import AuthStackScreen from './AuthStackScreen';
import { TourCreateAccountBlockComponent } from './TourCreateAccountBlockComponent';
import '@/root/wiring';

const { actions, props } = authStoreChunk;
const { dispatch } = store;

/**
 * `ScoreMain` is the screen that users should come back to after signing up. `TourInstall` is a
 * second way into the same consent screen.
 */
const screens: ScreenEntry[] = [
  { name: 'App', component: () => <Text>Scores</Text> },
  { name: 'ScoreMain', component: () => <Text>Nocturne</Text> },
  { name: 'TourInstall', component: () => <TourCreateAccountBlockComponent isRebrandingStyle={false} /> },
  { name: 'AuthStackScreen', component: AuthStackScreen, options: { headerShown: false } },
];

/** Returns the button at the bottom of the top screen. */
const getButton = () => screen.getAllByTestId('button').at(-1)!;
const pressButton = () => fireEvent.click(getButton());
/**
 * Accepts both the native attribute and the ARIA one, so it works however the button marks itself
 * as disabled.
 */
const isDisabled = () => getButton().matches(':disabled, [aria-disabled=true]');
const toggleCheckbox = (name: string) => fireEvent.click(screen.getByLabelText(name));
const isChecked = (name: string) => screen.getByLabelText(name).getAttribute('aria-checked') === 'true';
/**
 * Waits for the field to appear, so a test can go straight on to the next screen's field after a
 * press.
 */
const enterText = async (name: string, text: string) => fillField(await screen.findByLabelText(name), text);
const getUserName = () => getStoreValue(props.getUser).name;
const getRouteName = () => NavigationService.getEventSource().routeName;
/**
 * Calls to other device APIs give an empty array, which `flatMap` drops. What remains is the alert
 * messages in the order they were shown.
 */
const getAlerts = () =>
  getDeviceCalls().flatMap(({ api, args }) =>
    api === 'BaseAlert.alertWithArgs' ? [(args[0] as BaseAlertArguments).message] : [],
  );

const allConsentsLabel = 'I agree to all of the following';
/**
 * A string label has to match in full, so this one doesn't also find the longer label for personal
 * information, which begins with the same words.
 */
const termsLabel = 'I agree to the';
const personalDataLabel = 'I agree to the collection and use of required personal information';
const ageLabel = 'I am over 14 years old';
const newsLabel = 'I would like to receive news and offers';

/**
 * Gives one entry for each logged request that has a `consent` field, so the result also shows how
 * many requests sent consents.
 */
async function getSentConsents() {
  return (await getLoggedRequests()).flatMap(({ form }) =>
    form?.['consent'] ? [JSON.parse(String(form['consent']))] : [],
  );
}

// The order matters: the reset comes before the consent settings, which it could otherwise undo,
// and the device calls are cleared last before rendering, so that only calls from the test itself
// are counted.
beforeEach(async () => {
  await resetApp();
  dispatch(
    actions.setAuthMethods({
      ...getStoreValue(props.getAuthMethods),
      isLegallyConsentAvailable: true,
      consentScreenType: 'korean',
    }),
  );
  clearDeviceCalls();
  renderScreens(screens, <AuthModal />);
  act(() => NavigationService.navigate('ScoreMain'));
});

const openSignUp = () => act(() => NavigationService.navigate('AuthStackScreen'));

/**
 * Returns right after the press, without waiting for the checks of the email and the user name.
 * Callers wait for the outcome that they expect.
 */
async function submitAccountForm(email: string, username: string) {
  await enterText('Email', email);
  await enterText('Username', username);
  pressButton();
}

test('a user can sign up by email, even if their first email, user name and password are rejected', async () => {
  // The captcha only comes up at the very end of this test, after the consents have been
  // submitted.
  await callTestControl('settings', { captcha: true });
  openSignUp();
  // Both values are taken, and one press has to show both errors.
  await submitAccountForm('anna@example.test', 'ben');
  await screen.findByText('The email anna@example.test is already taken');
  expect(screen.getByText('The username ben is already taken')).toBeTruthy();
  await enterText('Username', 'mina');
  // The new user name alone isn't enough, because the email field still holds the rejected
  // address.
  expect(isDisabled()).toBe(true);
  await submitAccountForm('mina@example.test', 'mina');

  await enterText('Password', 'practice');
  expect(getRouteName()).toBe('AuthPasswordScreen');
  // "practice" doesn't meet the password rules, so the button stays disabled. "practice-9" does.
  expect(isDisabled()).toBe(true);
  await enterText('Password', 'practice-9');
  // Submits with the keyboard instead of the button, so both ways are covered across the tests.
  fireEvent.keyDown(screen.getByLabelText('Password'), { key: 'Enter' });

  await screen.findByText('Before you start');
  // The password must not travel as a route parameter, because it would then be part of the
  // navigation state.
  expect(JSON.stringify(NavigationService.getState())).not.toContain('practice-9');
  // The button is checked before each tick, so it must stay disabled with zero, one and two of the
  // three required consents. The press after the loop needs all three.
  for (const name of [termsLabel, personalDataLabel, ageLabel]) {
    expect(isDisabled()).toBe(true);
    toggleCheckbox(name);
  }
  pressButton();
  fireEvent.click(await screen.findByText('Solve'));
  await waitFor(() => expect(getUserName()).toBe('mina'));
  // Consents that weren't ticked are sent too, as 0. With three of the five ticked, the values for
  // types 10 to 14 are 1, 1, 0, 0, 1. The single entry in the outer array means that only one
  // request carried consents.
  expect(await getSentConsents()).toEqual([
    [10, 11, 12, 13, 14].map((type) => ({ type, value: type === 12 || type === 13 ? 0 : 1 })),
  ]);
  expect(getRouteName()).toBe('ScoreMain');
  // `AuthStackScreen` clears the sign-up data when it unmounts, so nothing is left over for a
  // later sign-up.
  expect(getStoreValue(props.getSignUp)).toEqual({});
});

// Each row holds the end of the test's name, the field tapped before the delay is over, and the
// field that should have the focus afterwards.
test.each([
  ['the email field gets the focus', undefined, 'Email'],
  ['a field that the user has already tapped keeps the focus', 'Username', 'Username'],
])('after the first screen has opened, %s', async (_, tappedField, focusedField) => {
  // Only these two functions are faked; everything else keeps running in real time.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  openSignUp();
  // The tap comes before the timers advance, so the delayed focus finds a field that is already in
  // use.
  if (tappedField) act(() => screen.getByLabelText(tappedField).focus());
  await act(() => vi.advanceTimersByTimeAsync(500));
  vi.useRealTimers();
  expect(screen.getByLabelText(focusedField).matches(':focus')).toBe(true);
});

test('if the user edits the email address while it is being checked, the next screen doesn’t open', async () => {
  openSignUp();
  await callTestControl('next', { path: '/v2/auth/email-check', status: 404 });
  const emailCheck = holdResponse('/auth/email-check');
  await submitAccountForm('mina@example.tes', 'mina');
  await enterText('Email', 'mina@example.test');
  await emailCheck.release();
  // The late reply belongs to the old address, so it must not move the user on. Only the second
  // press does.
  expect(getRouteName()).toBe('AuthEmailLoginScreen');
  pressButton();
  await screen.findByLabelText('Password');
  expect(getStoreValue(props.getSignUp)).toEqual({ email: 'mina@example.test', username: 'mina' });
});

test('if no consents are required, the password is the last step, and a failed sign-up shows an alert', async () => {
  // Overrides the setting from `beforeEach`, so the consent screen is skipped.
  dispatch(actions.setAuthMethods({ ...getStoreValue(props.getAuthMethods), isLegallyConsentAvailable: false }));
  openSignUp();
  // With the user name check failing, the form lets the user go on. That "anna" is taken therefore
  // only comes out when the account is created, after the password.
  await callTestControl('next', { path: '/v2/auth/username-check', status: 500 });
  await submitAccountForm('mina@example.test', 'anna');
  await enterText('Password', 'practice-9');
  pressButton();
  fireEvent.click(await screen.findByText('Ok'));
  expect(getAlerts()).toEqual(['The username anna is already taken']);
  // The user stays on the password screen, and the loading flag is off again, so they can retry.
  expect([getRouteName(), getStoreValue(props.getIsLoginLoading)]).toEqual(['AuthPasswordScreen', false]);
});

test('a new user who signs in with Google must give consent first, and then returns to the previous screen', async () => {
  dispatch(actions.setIsVisible(true));
  setNextSignInOutcome('google', { id: 'new', email: 'hana@example.test', name: 'Hana' });
  fireEvent.click(await screen.findByLabelText('Continue with Google'));
  await screen.findByText('Before you start');
  // The modal has closed in favor of the consent screen, and the user has no name yet, because the
  // sign-in isn't complete without the consents.
  expect([getRouteName(), getStoreValue(props.getIsVisible), getUserName()]).toEqual([
    'KoreanPrivacyComplianceScreen',
    false,
    null,
  ]);

  // Ticks everything and then takes back the optional news. The box for all consents goes off,
  // while the others, such as the age, stay on.
  toggleCheckbox(allConsentsLabel);
  toggleCheckbox(newsLabel);
  expect([isChecked(allConsentsLabel), isChecked(ageLabel)]).toEqual([false, true]);
  // The mock keeps a page from really opening and records the URL for the check below.
  const openPage = vi.spyOn(InAppBrowser, 'open').mockResolvedValue(undefined);
  fireEvent.click(screen.getByText('Terms of Use'));
  expect(openPage.mock.lastCall?.[0]).toMatch(/\/legal\/terms$/);
  // The link is part of the consent's row, but pressing it must not untick the box.
  expect(isChecked(termsLabel)).toBe(true);
  pressButton();
  await waitFor(() => expect(getUserName()).toBe('Hana'));
  expect(getRouteName()).toBe('ScoreMain');
});

test('the tour asks for consent even if the service’s settings failed to load at startup', async () => {
  // The service does require consents, but its next reply to `/v2/common/hello` is an error and
  // the store says that none are needed. This is the state after a failed load at startup.
  await callTestControl('settings', { consent_screen: 'korean', switches: { 'auth.consent': true } });
  await callTestControl('next', { path: '/v2/common/hello', status: 503 });
  dispatch(actions.setAuthMethods({ ...getStoreValue(props.getAuthMethods), isLegallyConsentAvailable: false }));
  await dispatch(authThunks.getServerValuesThunk());
  act(() => NavigationService.navigate('TourInstall'));
  setNextSignInOutcome('google', { id: 'late', email: 'late@example.test', name: 'Hana' });
  fireEvent.click(await screen.findByLabelText('Continue with Google'));
  await screen.findByText('Before you start');
  // The consent screen is open, and the user must not be signed in behind it.
  expect(getUserName()).toBeNull();
});

test('consents can be selected all at once or one by one', async () => {
  openSignUp();
  act(() => NavigationService.navigate('KoreanPrivacyComplianceScreen'));
  await screen.findByText('Before you start');
  toggleCheckbox(ageLabel);
  // One consent is already ticked here. Selecting all must leave it ticked rather than flip it.
  toggleCheckbox(allConsentsLabel);
  expect(isChecked(ageLabel)).toBe(true);
  toggleCheckbox(allConsentsLabel);
  expect(isChecked(ageLabel)).toBe(false);
  // The first checkbox is the one for all consents, so `slice(1)` leaves the five single ones.
  // Once they are all ticked, the first one has to turn on by itself.
  for (const checkbox of screen.getAllByRole('checkbox').slice(1)) fireEvent.click(checkbox);
  expect(isChecked(allConsentsLabel)).toBe(true);

  // Shortens each reported toggle to a sign and a name: an event title with "Unselect" gives "-",
  // any other title with "Terms" gives "+".
  const toggles = getDeviceCalls().flatMap(({ api, args: [title, params] }) =>
    api === 'AppMetrica.reportEvent' && String(title).includes('Terms')
      ? [
          `${String(title).includes('Unselect') ? '-' : '+'}${(params as Record<string, unknown>)['params.str_value'] as string}`,
        ]
      : [],
  );
  // Toggling all consents reports a single event, not one per consent. The first three entries
  // come from the single presses, the last five from the loop.
  expect(toggles).toEqual(['+age', '+all', '-all', '+service', '+personal_info', '+age', '+marketing', '+opt_info']);
});
