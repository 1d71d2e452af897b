/*
 * Tests the daily reminder settings against a simulated device, by comparing the scheduled
 * notification dates with a fixed clock. Each test picks a notification permission and, if needed,
 * a saved time before it renders, because both affect the initial state of the switch. The switch
 * and the time field are then used as a user would, and the schedule, the analytics events or the
 * dialogs are checked.
 */
import { fireEvent, screen, waitFor } from '@testing-library/react';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { testHooks as device } from '@platform/testHooks';
import { changeNotificationSubscribeStatus } from '@/legacy/notifications';
import { profileStoreChunk } from '@/modules/profile/profileStoreChunk';
import { renderInApp } from '@/modules/render.test.setup';
import { reportEvent } from '@/modules/startedApp.test.setup';
import { store } from '@/store';
import { fillField } from '../../../../tools/fillField';
import { DailyRemindersSettings } from './DailyRemindersSettings';

const renderSettings = () => renderInApp(<DailyRemindersSettings />);
const getSwitch = () => screen.getByRole('switch', { name: 'Set your daily reminder' });
const isOn = () => getSwitch().getAttribute('aria-checked') === 'true';
const setTime = (time: string) => fillField(screen.getByLabelText('Time'), time);
const getScheduledDates = () => device.notifications.scheduled().map(({ date }) => date);

/**
 * Passing null clears the saved time, which is how a test starts without a reminder.
 */
const saveReminderTime = (time: Date | null) =>
  store.dispatch(profileStoreChunk.actions.setDailyReminderTime(time?.toISOString() ?? null));

// Faking Date alone leaves real timers running, which waitFor needs for polling. Months count from
// zero, so this is day 4 of March at 10:00. The mock is cleared last, so events from the setup
// don't count.
beforeEach(() => {
  vi.useFakeTimers({ toFake: ['Date'], now: new Date(2026, 2, 4, 10) });
  store.dispatch(changeNotificationSubscribeStatus(null));
  saveReminderTime(null);
  reportEvent.mockClear();
});
afterEach(() => vi.useRealTimers());

test('the reminder is rescheduled when its time changes, and canceled when it is turned off', async () => {
  device.permission('notifications', 'prompt', 'granted');
  renderSettings();
  await setTime('18:30');
  expect(getScheduledDates()).toEqual([]);

  fireEvent.click(getSwitch());
  // 18:30 is still ahead of the 10:00 clock, so the reminder falls on the same day. Waiting is
  // needed because the permission has to be requested first.
  await waitFor(() => expect(getScheduledDates()).toEqual([new Date(2026, 2, 4, 18, 30)]));
  // The filter drops unrelated events, and the comparison also fixes the order of the rest.
  expect(reportEvent.mock.calls.filter(([title]) => title?.includes('reminder'))).toEqual([
    ['profileScreens: Daily reminder - turn', { value: 'on', initialTime: '10:00' }],
    ['profileScreens: Daily reminder - change time', { time: '18:30' }],
    ['profileScreens: Daily reminder - change time', { time: '18:30' }],
  ]);

  await setTime('07:05');
  // 07:05 has already passed at 10:00, so the first reminder moves to day 5.
  expect(getScheduledDates()).toEqual([new Date(2026, 2, 5, 7, 5)]);
  fireEvent.click(getSwitch());
  expect(isOn()).toBe(false);
  expect(getScheduledDates()).toEqual([]);

  fireEvent.click(getSwitch());
  // Turning it on again starts from the current time, not from the earlier 07:05. 10:00 isn't
  // later than now, so it also moves to the next day.
  expect(getScheduledDates()).toEqual([new Date(2026, 2, 5, 10)]);
  expect(screen.getByLabelText<HTMLInputElement>('Time').value).toBe('10:00');
});

test('a reminder from an earlier session is still on, and its time can be changed', async () => {
  device.permission('notifications', 'granted');
  // The saved date lies in the past, but the reminder still counts as on.
  saveReminderTime(new Date(2026, 1, 20, 9));
  renderSettings();
  await waitFor(() => expect(isOn()).toBe(true));
  // Restoring a saved reminder isn't a user action, so it must not be reported as one.
  expect(reportEvent).not.toHaveBeenCalled();
  await setTime('08:00');
  expect(getScheduledDates()).toEqual([new Date(2026, 2, 5, 8)]);
});

test('a user who has blocked notifications sees an alert that opens the settings', async () => {
  device.permission('notifications', 'denied');
  saveReminderTime(new Date(2026, 1, 20, 9));
  renderSettings();
  fireEvent.click(getSwitch());
  fireEvent.click(await screen.findByRole('button', { name: 'Settings' }));
  // The saved time alone doesn't turn the switch on while notifications are denied.
  expect(isOn()).toBe(false);
  expect(await screen.findByRole('dialog', { name: 'Site settings' })).toBeTruthy();
});

test('after allowing blocked notifications, the user can turn on the reminder without a restart', async () => {
  device.permission('notifications', 'denied');
  renderSettings();
  fireEvent.click(getSwitch());
  fireEvent.click(await screen.findByRole('button', { name: 'Not now' }));
  // The permission changes while the component stays mounted, so the next press has to check it
  // again instead of relying on the earlier refusal.
  device.permission('notifications', 'granted');
  fireEvent.click(getSwitch());
  await waitFor(() => expect(isOn()).toBe(true));
  expect(getScheduledDates()).toHaveLength(1);
});
