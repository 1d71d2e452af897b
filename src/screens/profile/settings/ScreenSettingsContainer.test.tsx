/*
 * Tests the settings pages by opening them with route params and reading what a user would see,
 * mostly by role and name. Store actions and a mocked file size put the sound into the state that
 * a test needs before the screen opens. The first test starts from the profile list instead, and
 * follows a guest through the sign-in to the right page.
 */
import { act, screen, waitFor } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { expect, test, vi } from 'vitest';
import { fileSystem, buildTimeConfig } from '@/core';
import { changeSoundfontDownloadProgress, changeSoundfontDownloadProgressStatus } from '@/legacy/HQSoundFont';
import { authStoreChunk } from '@/modules/auth/authStoreChunk';
import { NavigationService } from '@/modules/navigation/NavigationService';
import { getReportedParams } from '@/modules/startedApp.test.setup';
import { getStoreValue, store } from '@/store';
import { openScreen, press } from '../../community.test.setup';
import { ProfileSettingsList } from '../ProfileSettingsList';
import NotificationSettingsScreenContainerFunc from './NotificationSettingsScreenContainerFunc';
import ScreenSettingsContainer from './ScreenSettingsContainer';

/**
 * `mode` picks the page, as it does in a real route.
 */
const openSettings = (mode: string) => openScreen('ScreenSettingsId', ScreenSettingsContainer, { mode });

// A guest's tap must not navigate yet. It leaves an action in the auth store, to be run after the
// sign-in.
test('the notification settings open for a guest after the sign-in', async () => {
  await openScreen('MyProfileMain', () => <ProfileSettingsList testID="Settings" />);
  await press(/^Notification settings/);
  expect(NavigationService.getEventSource().routeName).toBe('MyProfileMain');
  // Running the stored action stands for a completed sign-in. The `!` holds because the tap above
  // has just set it.
  act(getStoreValue(authStoreChunk.props.getModalAction)!);
  expect(NavigationService.getEventSource().routeParams).toEqual({ mode: 'activity_notifications' });
  expect(getReportedParams('notificationsScreen Settings: expand')).toHaveLength(1);
});

// The states are read in screen order. Only the third turns false, which proves that the click
// reached one setting and left the other three on.
test('four kinds of activity can be turned off, each with its own switch', async () => {
  await openSettings('activity_notifications');
  await userEvent.click(screen.getByRole('switch', { name: 'Someone commented on your score' }));
  const states = screen.getAllByRole('switch').map((element) => element.getAttribute('aria-checked'));
  expect(states).toEqual(['true', 'true', 'false', 'true']);
});

// Verb 31 has a setting and gets one switch. Verb 99 has none, so the page shows no switch and
// doesn't fail.
test.each([
  [31, 1],
  [99, 0],
])('the settings page for activity verb %i has this number of switches: %i', async (settingVerb, count) => {
  await openScreen('NotificationSettings', NotificationSettingsScreenContainerFunc, { settingVerb });
  expect(screen.queryAllByRole('switch')).toHaveLength(count);
});

// The first row is 29.9% rounded down. The others cover an unknown length, given as 0, -1 or
// nothing, where a plain division would give Infinity, a negative number or NaN.
test.each([
  [{ bytesWritten: 50_000_000, contentLength: 167_062_818 }, 'Cancel - 29%'],
  [{ bytesWritten: 5, contentLength: 0 }, 'Cancel - 0%'],
  [{ bytesWritten: 5, contentLength: -1 }, 'Cancel - 0%'],
  [{}, 'Cancel - 0%'],
])('while the HQ sound downloads (%o), the button says "%s"', async (progress, label) => {
  store.dispatch(changeSoundfontDownloadProgressStatus(true));
  store.dispatch(changeSoundfontDownloadProgress(progress));
  await openSettings('hq_sound');
  await press(label);
  // `getByRole` throws if nothing matches, so this line is the check that cancelling brought the
  // download button back.
  screen.getByRole('button', { name: 'Download HQ sound' });
});

test('the HQ sound settings say how much space the download needs', async () => {
  await openSettings('hq_sound');
  expect(screen.getByText(/It requires additional 30 MB on your device/)).toBeTruthy();
});

test('the download button is disabled if the HQ sound is already on the device', async () => {
  // The file has exactly the configured size, which counts as downloaded. The mock answers one
  // call, so it must be in place before the screen opens and runs its check.
  vi.spyOn(fileSystem, 'stat').mockResolvedValueOnce({ size: Number(buildTimeConfig.soundfontSize) } as never);
  await openSettings('hq_sound');
  // The check is asynchronous, so the button may still be enabled on the first render.
  await waitFor(() =>
    expect(screen.getByRole('button', { name: 'Download HQ sound' }).getAttribute('aria-disabled')).toBe('true'),
  );
});
