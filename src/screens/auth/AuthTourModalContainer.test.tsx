import { act, fireEvent, render, screen, waitFor } from '@testing-library/react';
import { beforeEach, expect, test } from 'vitest';
import { systemStoreChunk } from '@/core';
import { prepareApp } from '@/modules/app.test.setup';
import { authStoreChunk } from '@/modules/auth/authStoreChunk';
import { authThunks } from '@/modules/auth/authThunks';
import { getStoreValue, resetStoreState, store, StoreProvider } from '@/store';
import { SafeAreaProvider } from '@/ui';
import { callTestControl } from '../../../service/testClient';
import { fillField } from '../../../tools/fillField';
import { AuthTourModalContainer } from './AuthTourModalContainer';

prepareApp();
const { actions, props } = authStoreChunk;
const { dispatch } = store;
const metrics = { frame: { x: 0, y: 0, width: 390, height: 844 }, insets: { top: 24, bottom: 0, left: 0, right: 0 } };

const press = async (testID: string) => fireEvent.click(await screen.findByTestId(testID));
const write = async (testID: string, text: string) => fillField(await screen.findByTestId(testID), text);
const getError = () => screen.queryByRole('alert')?.textContent;
const open = () => act(() => void dispatch(actions.setIsOpenTourAuthModal(true)));

beforeEach(async () => {
  await callTestControl('reset', {});
  await dispatch(authThunks.logout());
  dispatch(resetStoreState());
  dispatch(systemStoreChunk.actions.setNetwork({ isConnected: true, type: 'wifi' }));
  render(
    <StoreProvider store={store}>
      <SafeAreaProvider initialMetrics={metrics}>
        <AuthTourModalContainer />
      </SafeAreaProvider>
    </StoreProvider>,
  );
});

test('the error for a rejected email address stays until the user clears the field', async () => {
  open();
  expect((await screen.findByTestId('Create account button')).matches(':disabled, [aria-disabled=true]')).toBe(true);
  await write('Email input', 'anna@example.test');
  await press('Create account button');
  await waitFor(() => expect(getError()).toBe('This email address is already registered'));
  await write('Email input', 'anna@example');
  expect(getError()).toBe('This email address is already registered');
  fireEvent.click(screen.getByRole('button', { name: 'Clear' }));
  expect([getError(), getStoreValue(props.getTourEmail)]).toEqual([undefined, '']);
});

test('a login error isn’t shown on the sign-up form, and a successful login closes the sheet', async () => {
  open();
  await press('Login button');
  await write('Password input', 'practice-1');
  await write('Email input', 'nobody');
  await press('Sign in button');
  await waitFor(() => expect(getError()).toBe('Invalid login or password'));
  await press('Login button');
  await screen.findByTestId('Create account button');
  expect(getError()).toBeUndefined();
  await press('Login button');
  await write('Password input', 'practice-1');
  await write('Email input', 'anna');
  await press('Sign in button');
  await waitFor(() => expect(getStoreValue(props.getUser).name).toBe('anna'));
  await waitFor(() => expect(getStoreValue(props.getIsOpenTourAuthModal)).toBe(false));
});

test('if a captcha is required, the sheet shows exactly one, and solving it signs the user in', async () => {
  await callTestControl('settings', { captcha: true });
  open();
  await press('Login button');
  await write('Password input', 'practice-1');
  await write('Email input', 'anna');
  await press('Sign in button');
  fireEvent.click(await screen.findByText('Solve'));
  await waitFor(() => expect(getStoreValue(props.getUser).name).toBe('anna'));
});
