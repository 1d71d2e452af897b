/*
 * Drives the engineer menu and the A/B screen by pressing buttons, then checks the effects on the
 * store, storage, scheduled notifications, the clipboard and the requests logged by the test
 * service. Buttons are found by their visible text, so the tests also check the labels.
 */
import { fireEvent, screen } from '@testing-library/react';
import { beforeEach, expect, test, vi } from 'vitest';
import { Clipboard } from '@platform';
import { testHooks } from '@platform/testHooks';
import { abStoreChunk, directiryPaths } from '@/core';
import { getExperiments } from '@/modules/ab/abThunks';
import { prepareApp } from '@/modules/app.test.setup';
import { debugStoreChunk } from '@/modules/debug/debugStoreChunk';
import { marketingStorage } from '@/modules/marketing/marketingStorage';
import type { ScreenEntry } from '@/modules/navigation/StackNavigator';
import { renderScreens } from '@/modules/render.test.setup';
import { getStoreValue, globalStorage, resetStoreState, store } from '@/store';
import { PlainModal } from '@/system';
import { callTestControl, getLoggedRequests } from '../../../service/testClient';
import ABScreen from './ABScreen';
import EngineerMenuScreen from './EngineerMenuScreen';

prepareApp();
/**
 * The replacement does nothing, so the recorded calls are the only trace of a copy.
 */
const copyToClipboard = vi.spyOn(Clipboard, 'setString').mockImplementation(() => {});

const screens: ScreenEntry[] = [
  { name: 'EngineerMenu', component: EngineerMenuScreen },
  { name: 'AB', component: ABScreen },
];

const renderEngineerMenu = () => renderScreens(screens, <PlainModal />);
const pressButton = (name: string | RegExp) => fireEvent.click(screen.getByRole('button', { name }));

// State is kept in the test service, the store and global storage, so each is reset. Awaiting the
// service keeps a test from starting before its reset is done.
beforeEach(async () => {
  await callTestControl('reset', {});
  store.dispatch(resetStoreState());
  globalStorage.clear();
  // Forgets the recorded calls but keeps the empty replacement, so that a test counts only its own
  // copies.
  vi.clearAllMocks();
});

test('the engineer menu can change debug settings, schedule demo notifications and copy the FCM token', async () => {
  renderEngineerMenu();
  pressButton('Debug enabled: false');
  // This label exists only if the first press changed the setting and redrew the row.
  pressButton('Debug enabled: true');
  expect(getStoreValue(debugStoreChunk.props.getIsEnabled)).toBe(false);

  pressButton('Is hide response logs: false');
  expect(screen.getByText('Is hide response logs: true')).toBeTruthy();
  expect(globalStorage.get('isHideResponseLogs')).toBe(true);

  pressButton('Show score fit mode switcher: false');
  expect(screen.getByText('Show score fit mode switcher: true')).toBeTruthy();

  pressButton('Change to show tourinstall');
  expect(marketingStorage.get('tourInstallshown')).toBe(true);

  pressButton('Turn ON Demo Push Notifications');
  // The array must hold exactly one notification, but fields that are not named here are ignored.
  expect(testHooks.notifications.scheduled()).toMatchObject([{ id: '20210310', repeatType: 'minute' }]);
  pressButton('Turn OFF Demo Push Notifications');
  expect(testHooks.notifications.scheduled()).toEqual([]);

  pressButton('Get FCM token');
  // The token is not known in advance, so the test waits for the copy and then looks for the
  // copied text on the screen.
  await vi.waitFor(() => expect(copyToClipboard).toHaveBeenCalledOnce());
  expect(await screen.findByText(copyToClipboard.mock.lastCall![0])).toBeTruthy();
});

test('the engineer menu shows the hash and the date of the installed soundfont', async () => {
  // The file must exist before the menu is rendered, because the hash and the date are read only
  // once, on mount.
  await testHooks.files.put(`${directiryPaths.cachesDirectory}/soundfonts/hqsf.sf2`, 'abc');
  renderEngineerMenu();
  // The expected value is the SHA-1 hash of `abc`.
  await screen.findByText('HQ SOUNDFONT MD5: a9993e364706816aba3e25717850c26c9cd0d89d');
  // The date depends on when the file was written, so only its ISO form is checked.
  expect(screen.getByText(/^History update SF: \d{4}-\d\d-\d\dT/)).toBeTruthy();
});

test('an engineer can change and reset the variation of an experiment', async () => {
  await store.dispatch(getExperiments(0));
  renderEngineerMenu();
  pressButton('A/B Experiments');
  pressButton(/Practice mode/);
  pressButton('Variation: 2');
  // Reads the store again on each call, so the same function serves before and after the reset.
  const getVariation = () => getStoreValue(abStoreChunk.props.getExperiments).find(({ id }) => id === 5236)!.variation;
  expect(getVariation()).toBe(2);
  expect(screen.getByRole('button', { name: 'Variation: 2' }).getAttribute('aria-pressed')).toBe('true');
  // The store has the new variation right after the press, while the requests reach the service
  // later and have to be polled for.
  await vi.waitFor(async () => expect(await getLoggedRequests('/v2/ab/test')).toHaveLength(3));

  // Puts the service back to its starting state before the app resets its experiments, after which
  // variation 1 is expected again.
  await callTestControl('reset', {});
  fireEvent.click(screen.getByRole('button', { name: 'Close' }));
  fireEvent.click(screen.getByText('Reset experiments'));
  await vi.waitFor(() => expect(getVariation()).toBe(1));
});
