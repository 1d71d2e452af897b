import { beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { BaseAlert, NetInfo } from '@platform';
import { setNetwork } from '@platform/device/netInfo';
import { succeeds } from '@/core';
import { callTestControl } from '../../service/testClient';
import { checkConnection, checkConnectionSafely, ensureNetwork, NoConnectionError } from './connection';

const setConnected = (isConnected: boolean) => setNetwork({ isConnected, type: 'wifi' });

const alertSpy = vi.spyOn(BaseAlert, 'alertWithArgs').mockImplementation(() => {});
const waitForAlerts = (count: number) => vi.waitFor(() => expect(alertSpy).toHaveBeenCalledTimes(count));
const pressOkay = () => alertSpy.mock.lastCall![1]('ok');

beforeEach(() => void alertSpy.mockClear());

const canConnect = () => Promise.all([succeeds(checkConnection(false)), succeeds(ensureNetwork(false))]);

test.each([
  ['succeed if the device is online', true],
  ['fail without an alert if the device is offline', false],
])('checkConnection and ensureNetwork %s', async (_, isConnected) => {
  setConnected(isConnected);
  expect(await canConnect()).toEqual([isConnected, isConnected]);
  expect(alertSpy).not.toHaveBeenCalled();
});

test('if the browser says that it’s offline, a check asks the service, and checks at the same time share the result', async () => {
  setNetwork(null);
  vi.stubGlobal('navigator', { onLine: false });
  onTestFinished(() => void vi.stubGlobal('navigator', undefined));
  NetInfo.configure({ reachabilityUrl: '/v2/common/hello' });
  const listener = vi.fn();
  onTestFinished(NetInfo.addEventListener(listener));

  for (const [response, isReachable] of [
    [{ status: 500 }, true],
    [{ drop: 'before' }, false],
    [{ delay_ms: 3000 }, false],
    [{}, true],
  ] as const) {
    await callTestControl('next', { path: '/v2/common/hello', ...response });
    expect(await canConnect()).toEqual([isReachable, isReachable]);
  }
  expect(listener.mock.calls.map(([{ isConnected }]) => isConnected)).toEqual([false, true]);
});

test('two actions at the same time share one offline alert, and a later action shows a new one', async () => {
  setConnected(false);
  expect(await Promise.all([checkConnectionSafely(), checkConnectionSafely()])).toEqual([false, false]);
  await waitForAlerts(1);
  expect(alertSpy.mock.lastCall![0]).toMatchObject({
    title: 'No connection',
    message: 'Please check your internet connection',
    buttons: [{ id: 'ok' }],
  });
  pressOkay();
  await vi.waitFor(async () => {
    expect(await checkConnectionSafely()).toBe(false);
    expect(alertSpy).toHaveBeenCalledTimes(2);
  });
  pressOkay();
});

test('ensureNetwork repeats its alert until the network is back', async () => {
  setConnected(false);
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
