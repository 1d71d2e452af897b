/*
 * Tests the tour's bottom sheet with both of its forms, against the test service. Each test resets
 * the app, renders the sheet's container and opens the sheet through the store. It then fills in
 * the forms by test ID and checks the error shown, the store or the logged requests.
 */
import { act, fireEvent, screen, waitFor } from '@testing-library/react';
import { beforeEach, expect, test } from 'vitest';
import { authStoreChunk } from '@/modules/auth/authStoreChunk';
import { renderInApp } from '@/modules/render.test.setup';
import { resetApp } from '@/modules/startedApp.test.setup';
import { getStoreValue, store } from '@/store';
import { callTestControl, getLoggedRequests } from '../../../service/testClient';
import { fillField } from '../../../tools/fillField';
import { AuthTourModalContainer } from './AuthTourModalContainer';

const { actions, props } = authStoreChunk;
const { dispatch } = store;

const pressButton = async (testID: string) => fireEvent.click(await screen.findByTestId(testID));
const enterText = async (testID: string, text: string) => fillField(await screen.findByTestId(testID), text);
/**
 * Gives undefined if no error is shown, because `queryByRole` returns null instead of throwing.
 */
const getError = () => screen.queryByRole('alert')?.textContent;
const openSheet = () => act(() => void dispatch(actions.setIsOpenTourAuthModal(true)));

beforeEach(async () => {
  await resetApp();
  renderInApp(<AuthTourModalContainer />);
});

test('the error for a rejected email address stays until the user clears the field', async () => {
  openSheet();
  expect((await screen.findByTestId('Create account button')).matches(':disabled, [aria-disabled=true]')).toBe(true);
  await enterText('Email input', 'anna@example.test');
  await pressButton('Create account button');
  await waitFor(() => expect(getError()).toBe('The email anna@example.test is already taken'));
  // Editing the address isn't enough to remove the error. Only the "Clear" button does so, and it
  // empties the address in the store as well.
  await enterText('Email input', 'anna@example');
  expect(getError()).toBe('The email anna@example.test is already taken');
  fireEvent.click(screen.getByRole('button', { name: 'Clear' }));
  expect([getError(), getStoreValue(props.getTourEmail)]).toEqual([undefined, '']);
});

test('Enter in the empty email field sends nothing', async () => {
  openSheet();
  // The key press doesn't go through the button, so the form itself has to refuse an empty
  // address.
  fireEvent.keyDown(await screen.findByTestId('Email input'), { key: 'Enter' });
  expect(await getLoggedRequests('/v2/auth/*')).toEqual([]);
});

test('a login error isn’t shown on the sign-up form, and a successful login closes the sheet', async () => {
  openSheet();
  await pressButton('Login button');
  await enterText('Password input', 'practice-1');
  await enterText('Email input', 'nobody');
  await pressButton('Sign in button');
  await waitFor(() => expect(getError()).toBe('Invalid login or password'));
  // The button with this test ID switches between the two forms in both directions. Here it leads
  // back to signing up.
  await pressButton('Login button');
  await screen.findByTestId('Create account button');
  expect(getError()).toBeUndefined();
  await pressButton('Login button');
  await enterText('Password input', 'practice-1');
  await enterText('Email input', 'anna');
  await pressButton('Sign in button');
  await waitFor(() => expect(getStoreValue(props.getUser).name).toBe('anna'));
  // The sheet closes in reaction to the sign-in, so its flag in the store may change a little
  // later than the user.
  await waitFor(() => expect(getStoreValue(props.getIsOpenTourAuthModal)).toBe(false));
});

test('if a captcha is required, the sheet shows exactly one, and solving it signs the user in', async () => {
  await callTestControl('settings', { captcha: true });
  openSheet();
  await pressButton('Login button');
  await enterText('Password input', 'practice-1');
  await enterText('Email input', 'anna');
  await pressButton('Sign in button');
  // `findByText` fails if it finds more than one match, so this line also proves that there aren't
  // two captchas.
  fireEvent.click(await screen.findByText('Solve'));
  await waitFor(() => expect(getStoreValue(props.getUser).name).toBe('anna'));
});
