import { act, screen, waitFor } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { expect, test, vi } from 'vitest';
import { fileSystem, buildConfig } from '@/core';
import { changeSoundfontDownloadProgress, changeSoundfontDownloadProgressStatus } from '@/legacy/HQSoundFont';
import { authStoreChunk } from '@/modules/auth/authStoreChunk';
import { NavigationService } from '@/modules/navigation/NavigationService';
import { events } from '@/modules/startedApp.test.setup';
import { getStoreValue, store } from '@/store';
import { openScreen, press } from '../../community.test.setup';
import { ProfileSettingsList } from '../ProfileSettingsList';
import { NotificationSettingsScreenContainerFunc } from './notificationScreens';
import { ScreenSettingsContainer } from './ScreenSettingsContainer';

const show = (mode: string) => openScreen('ScreenSettingsId', ScreenSettingsContainer, { mode });

test('a guest gets to the notification settings after the sign-in', async () => {
  await openScreen('MyProfileMain', () => <ProfileSettingsList testID="Settings" />);
  await press(/^Notification settings/);
  expect(NavigationService.getEventSource().routeName).toBe('MyProfileMain');
  act(getStoreValue(authStoreChunk.props.getModalAction)!);
  expect(NavigationService.getEventSource().routeParams).toEqual({ mode: 'activity_notifications' });
  expect(events('notificationsScreen Settings: expand')).toHaveLength(1);
});

test('each of the four kinds of activity has a switch of its own', async () => {
  await show('activity_notifications');
  await userEvent.click(screen.getByRole('switch', { name: 'Someone commented on your score' }));
  const states = screen.getAllByRole('switch').map((element) => element.getAttribute('aria-checked'));
  expect(states).toEqual(['true', 'true', 'false', 'true']);
});

test.each([
  [31, 1],
  [99, 0],
])('the page of verb %i has %i switches', async (settingVerb, count) => {
  await openScreen('NotificationSettings', NotificationSettingsScreenContainerFunc, { settingVerb });
  expect(screen.queryAllByRole('switch')).toHaveLength(count);
});

test.each([
  [{ bytesWritten: 50_000_000, contentLength: 167_062_818 }, 'Cancel - 29%'],
  [{ bytesWritten: 5, contentLength: 0 }, 'Cancel - 0%'],
  [{ bytesWritten: 5, contentLength: -1 }, 'Cancel - 0%'],
  [{}, 'Cancel - 0%'],
])('a download at %o reads "%s"', async (progress, label) => {
  store.dispatch(changeSoundfontDownloadProgressStatus(true));
  store.dispatch(changeSoundfontDownloadProgress(progress));
  await show('hq_sound');
  await press(label);
  screen.getByRole('button', { name: 'Download HQ sound' });
});

test('the page announces the size of the HQ sound before its download', async () => {
  await show('hq_sound');
  expect(screen.getByText(/It requires additional 30 MB on your device/)).toBeTruthy();
});

test('a sound that an earlier run has downloaded is not offered again', async () => {
  vi.spyOn(fileSystem, 'stat').mockResolvedValueOnce({ size: Number(buildConfig.soundfontSize) } as never);
  await show('hq_sound');
  await waitFor(() =>
    expect(screen.getByRole('button', { name: 'Download HQ sound' }).getAttribute('aria-disabled')).toBe('true'),
  );
});
