import { beforeEach, expect, test, vi } from 'vitest';
import { BaseAlert } from '@platform';
import { systemStoreChunk } from '@/core';
import { prepareApp } from '@/modules/app.test.setup';
import { store } from '@/store';
import { checkConnection, checkConnectionSafely, ensureNetwork, NoConnectionError } from './connection';

prepareApp();
const setConnected = (isConnected: boolean | null) =>
  store.dispatch(systemStoreChunk.actions.setNetwork(isConnected === null ? null : { isConnected, type: 'wifi' }));

const alert = vi.spyOn(BaseAlert, 'alertWithArgs').mockImplementation(() => {});
const shown = (count: number) => vi.waitFor(() => expect(alert).toHaveBeenCalledTimes(count));
const pressOkay = () => alert.mock.lastCall![1]('ok');

beforeEach(() => void alert.mockClear());

test.each([
  ['unknown', null, true, false],
  ['there', true, true, true],
  ['gone', false, false, false],
])('a network that is %s', async (_, isConnected, isCheckPassed, isEnsured) => {
  setConnected(isConnected);
  const check = () => checkConnection(false);
  if (isCheckPassed) expect(check).not.toThrow();
  else expect(check).toThrow(NoConnectionError);
  await expect(
    ensureNetwork(false).then(
      () => true,
      () => false,
    ),
  ).resolves.toBe(isEnsured);
  expect(alert).not.toHaveBeenCalled();
});

test('every offline action fails, one alert says so, and after it the next one', async () => {
  setConnected(false);
  expect([checkConnectionSafely(), checkConnectionSafely()]).toEqual([false, false]);
  await shown(1);
  expect(alert.mock.lastCall![0]).toMatchObject({
    title: 'No connection',
    message: 'Please check your internet connection',
    buttons: [{ id: 'ok' }],
  });
  pressOkay();
  await vi.waitFor(() => {
    expect(checkConnectionSafely()).toBe(false);
    expect(alert).toHaveBeenCalledTimes(2);
  });
  pressOkay();
});

test('an action that waits for the network goes on when it is back', async () => {
  setConnected(null);
  const waiting = ensureNetwork();
  await shown(1);
  pressOkay();
  await shown(2);
  setConnected(true);
  pressOkay();
  await waiting;
  expect(alert).toHaveBeenCalledTimes(2);
});

test('it gives up after the tenth alert, whatever the network is then', async () => {
  setConnected(false);
  const waiting = ensureNetwork();
  waiting.catch(() => {});
  for (let count = 1; count <= 10; count += 1) {
    await shown(count);
    if (count === 10) setConnected(true);
    pressOkay();
  }
  await expect(waiting).rejects.toThrow(NoConnectionError);
});
