/*
 * Tests when the gate lets the app render and how it installs an update. Each case sets the reply
 * of the update check, waits for the app's text and then counts the calls: `install` is the
 * immediate path and `sync` the deferred one. The app has to appear in each case, even after a
 * failed download.
 */
import { Text } from 'react-native';
import { render, screen } from '@testing-library/react';
import { beforeEach, expect, test, vi } from 'vitest';
import { NetInfo, UpdateService } from '@platform';
import { device } from '@/core';
import { withUpdateGate } from './withUpdateGate';

const App = withUpdateGate(() => <Text>The app</Text>);
const checkForUpdate = vi.spyOn(UpdateService, 'checkForUpdate');
/**
 * Both mocks have to return promises, because the gate calls `.catch` on their results.
 */
const install = vi.spyOn(UpdateService, 'install').mockResolvedValue();
const sync = vi.spyOn(UpdateService, 'sync').mockResolvedValue();
// Resets the call counts, which the tests compare with exact numbers.
beforeEach(() => void vi.clearAllMocks());

/**
 * By default the description equals this build's number, which the gate requires before it
 * installs anything. `isBroken` makes only the download fail, after a successful check.
 */
const createUpdate = (isMandatory: boolean, description = device.buildNumber, isBroken = false) => ({
  description,
  isMandatory,
  download: async () => {
    if (isBroken) throw new Error('Network request failed');
    return { description };
  },
});

test.each([
  ['no update', null, 0, 0],
  ['an update for another build, which isn’t installed', createUpdate(true, 'another'), 0, 0],
  ['an optional update, which is installed later', createUpdate(false), 0, 1],
  ['a mandatory update, which is installed at once', createUpdate(true), 1, 0],
  ['a mandatory update that can’t be downloaded', createUpdate(true, device.buildNumber, true), 0, 0],
])('the app opens if there is %s', async (_, update, installCount, syncCount) => {
  checkForUpdate.mockResolvedValueOnce(update);
  render(<App />);
  // The check is asynchronous, so the first render is still empty.
  expect(screen.queryByText('The app')).toBeNull();
  await screen.findByText('The app');
  expect([install.mock.calls.length, sync.mock.calls.length]).toEqual([installCount, syncCount]);
});

test('the app opens without checking for updates if it’s offline', async () => {
  vi.spyOn(NetInfo, 'fetch').mockResolvedValueOnce({ isConnected: false, type: 'none' });
  render(<App />);
  await screen.findByText('The app');
  expect(checkForUpdate).not.toHaveBeenCalled();
});
