import { beforeEach, expect, test, vi } from 'vitest';
import { BaseAlert } from '@platform';
import { succeeds, systemStoreChunk } from '@/core';
import { prepareApp } from '@/modules/app.test.setup';
import { store } from '@/store';
import { checkConnection, checkConnectionSafely, ensureNetwork, NoConnectionError } from './connection';

prepareApp();
const setConnected = (isConnected: boolean | null) =>
  store.dispatch(systemStoreChunk.actions.setNetwork(isConnected === null ? null : { isConnected, type: 'wifi' }));

const alertSpy = vi.spyOn(BaseAlert, 'alertWithArgs').mockImplementation(() => {});
const waitForAlerts = (count: number) => vi.waitFor(() => expect(alertSpy).toHaveBeenCalledTimes(count));
const pressOkay = () => alertSpy.mock.lastCall![1]('ok');

beforeEach(() => void alertSpy.mockClear());

test.each([
  ['if the network state is unknown, only ensureNetwork fails', null, true, false],
  ['if the device is online, checkConnection and ensureNetwork succeed', true, true, true],
  ['if the device is offline, checkConnection and ensureNetwork fail', false, false, false],
])('%s, without an alert', async (_, isConnected, checkSucceeds, ensureSucceeds) => {
  setConnected(isConnected);
  const check = () => checkConnection(false);
  if (checkSucceeds) expect(check).not.toThrow();
  else expect(check).toThrow(NoConnectionError);
  expect(await succeeds(ensureNetwork(false))).toBe(ensureSucceeds);
  expect(alertSpy).not.toHaveBeenCalled();
});

test('two actions at the same time share one offline alert, and a later action shows a new one', async () => {
  setConnected(false);
  expect([checkConnectionSafely(), checkConnectionSafely()]).toEqual([false, false]);
  await waitForAlerts(1);
  expect(alertSpy.mock.lastCall![0]).toMatchObject({
    title: 'No connection',
    message: 'Please check your internet connection',
    buttons: [{ id: 'ok' }],
  });
  pressOkay();
  await vi.waitFor(() => {
    expect(checkConnectionSafely()).toBe(false);
    expect(alertSpy).toHaveBeenCalledTimes(2);
  });
  pressOkay();
});

test('ensureNetwork repeats its alert until the network is back', async () => {
  setConnected(null);
  const networkCheck = ensureNetwork();
  await waitForAlerts(1);
  pressOkay();
  await waitForAlerts(2);
  setConnected(true);
  pressOkay();
  await networkCheck;
  expect(alertSpy).toHaveBeenCalledTimes(2);
});

test('ensureNetwork fails after the tenth alert, even if the network is back', async () => {
  setConnected(false);
  const networkCheck = ensureNetwork();
  networkCheck.catch(() => {});
  for (let count = 1; count <= 10; count += 1) {
    await waitForAlerts(count);
    if (count === 10) setConnected(true);
    pressOkay();
  }
  await expect(networkCheck).rejects.toThrow(NoConnectionError);
});
