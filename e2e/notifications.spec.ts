/*
 * Tests push notifications and the daily reminder against a simulated device that delivers, shows,
 * schedules and taps them. A push can launch the app, arrive in the background or arrive while the
 * app is open, and a tap must lead to the same course each time. For the reminder, the tests set a
 * time on the profile tab and compare it with the schedule that the device holds. The clock and
 * the time zone are controlled where the result depends on them, and the clock is installed before
 * the app opens.
 */
import type { Page } from '@playwright/test';
import { expect, openApp, test } from './test';

/**
 * The link inside leads to course 301, which is why the tests look for CourseMain. The id is what
 * a shown notification is tapped by later.
 */
const push = {
  id: '7',
  data: {
    attributes: {
      campaign_id: '3',
      title: 'New course',
      message: 'Fingering for beginners',
      url: 'https://link.vellora.example/push?deep_link_value=course_id&deep_link_sub1=301',
    },
  },
};

async function expectCourseAboveTabs(page: Page) {
  await expect(page.getByTestId('CourseMain')).toBeVisible();
  // One step back must reach the tabs, so the course lies above them even if the push launched the
  // app.
  await page.goBack();
  await expect(page.getByTestId('BrowseMain')).toBeVisible();
}

test('tapping a push notification that launches the app opens its link', async ({ page }) => {
  await openApp(page, { push: JSON.stringify(push) });
  await expectCourseAboveTabs(page);
});

test('tapping a push notification that arrived in the background opens its link', async ({ page }) => {
  await openApp(page);
  // The order matters: the message has to be delivered completely while the app is in the
  // background, and the tap comes after the return to it.
  await page.evaluate(async (payload) => {
    __device.appState('background');
    await __device.push.deliver(payload, 'background');
    __device.appState('active');
    __device.push.tap(payload);
  }, push);
  await expectCourseAboveTabs(page);
});

test('a push notification is shown even while the app is open, and tapping it opens its link', async ({ page }) => {
  await openApp(page);
  await page.evaluate((payload) => {
    __device.permission('notifications', 'granted');
    // Returning the promise makes evaluate() wait until the delivery is done.
    return __device.push.deliver(payload, 'foreground');
  }, push);
  await expect
    .poll(() => page.evaluate(() => __device.notifications.shown()))
    .toMatchObject([{ title: 'New course', message: 'Fingering for beginners', visible: true }]);
  // Showing the notification must not open the course yet. Only the tap does.
  await expect(page.getByTestId('BrowseMain')).toBeVisible();
  await page.evaluate(() => __device.notifications.tap('7'));
  await expectCourseAboveTabs(page);
});

test('starting the app doesn’t ask for permission to send notifications', async ({ page }) => {
  // Replaces the browser's own request before the app loads, so that asking too early would fail.
  await page.addInitScript(() => {
    Notification.requestPermission = () => Promise.reject(new Error('Too early'));
  });
  await openApp(page);
  // Wait until the list is there. Right after opening, the record of calls could be empty simply
  // because the app is still starting.
  await expect(page.getByTestId('score-row').first()).toBeVisible();
  const permissionRequests = await page.evaluate(() =>
    __device.calls.map(({ api }) => api).filter((api) => /^Push.*request|^Permissions/.test(api)),
  );
  expect(permissionRequests).toEqual([]);
});

test('the daily reminder can be set, changed and turned off', async ({ page }) => {
  await openApp(page);
  await page.evaluate(() => __device.permission('notifications', 'prompt', 'granted'));
  await page.getByRole('tab', { name: 'Profile' }).click();
  await page.getByRole('button', { name: 'Daily reminder' }).click();

  const getTimes = () =>
    page.evaluate(() => __device.notifications.scheduled().map(({ date }) => date.toTimeString().slice(0, 5)));
  const timeField = page.getByLabel('Time');
  const reminderSwitch = page.getByRole('switch', { name: 'Set your daily reminder' });
  // The time is chosen while the reminder is still off, and must be used once it's switched on.
  await timeField.fill('18:30');
  await reminderSwitch.click();
  await expect.poll(getTimes).toEqual(['18:30']);
  await timeField.fill('07:05');
  // A single entry means that the new time has replaced the old one instead of being added to it.
  await expect.poll(getTimes).toEqual(['07:05']);
  await reminderSwitch.click();
  await expect.poll(getTimes).toEqual([]);
});

async function openReminder(page: Page) {
  await openApp(page);
  await page.evaluate(() => __device.permission('notifications', 'granted'));
  await page.getByRole('tab', { name: 'Profile' }).click();
  await page.getByRole('button', { name: 'Daily reminder' }).click();
}

/**
 * Expects the reminder to be off, since the click toggles it. Here the time is filled in
 * afterwards, so the reminder is rescheduled.
 */
async function setReminder(page: Page, time: string) {
  await page.getByRole('switch', { name: 'Set your daily reminder' }).click();
  await page.getByLabel('Time').fill(time);
}

/**
 * Cuts "Thu Mar 05 2026 19:00:00 GMT+0100" down to "Mar 05 2026 19:00". This is local time in the
 * zone that the page has at the moment of the call.
 */
const getDates = (page: Page) =>
  page.evaluate(() => __device.notifications.scheduled().map(({ date }) => date.toString().slice(4, 21)));

test('the daily reminder keeps its time of day when the time zone changes', async ({ page, context }) => {
  // The time zone option of a context is fixed from the start. Changing it while the app runs
  // takes the DevTools protocol, which only Chromium offers.
  const cdp = await context.newCDPSession(page);
  const setTimeZone = (timezoneId: string) => cdp.send('Emulation.setTimezoneOverride', { timezoneId });
  await setTimeZone('Europe/Berlin');
  // At noon, 19:00 is still ahead, so the first reminder is due on the same day.
  await page.clock.install({ time: '2026-03-05T12:00:00+01:00' });
  await openReminder(page);
  await setReminder(page, '19:00');
  await expect.poll(() => getDates(page)).toEqual(['Mar 05 2026 19:00']);

  await setTimeZone('America/New_York');
  // The same text now stands for another moment, as 19:00 in New York is six hours later than in
  // Berlin. A reminder kept as a fixed moment would show 13:00.
  expect(await getDates(page)).toEqual(['Mar 05 2026 19:00']);
  await page.getByRole('button', { name: 'Go back' }).click();
  await page.getByRole('button', { name: 'Daily reminder' }).click();
  await expect(page.getByLabel('Time')).toHaveValue('19:00');
});

test.describe('on the day when the clocks go forward', () => {
  test.use({ timezoneId: 'Europe/Berlin' });

  test('a reminder in the skipped hour comes an hour late, and on time the next day', async ({ page }) => {
    await page.clock.install({ time: '2026-03-28T20:00:00+01:00' });
    await openReminder(page);
    await setReminder(page, '02:30');
    // On March 29, the clocks jump from 02:00 to 03:00, so 02:30 doesn't exist and the reminder
    // moves to 03:30.
    await expect.poll(() => getDates(page)).toEqual(['Mar 29 2026 03:30']);
    await openReminder(page);
    // After a new start, the field must show the chosen time and not the shifted one.
    await expect(page.getByLabel('Time')).toHaveValue('02:30');

    // From 20:00 on March 28, 24 hours lead to 21:00 on March 29, because an hour is skipped. The
    // reminder at 03:30 has been shown once by then, and the next is back at 02:30.
    await page.clock.fastForward('24:00:00');
    await expect.poll(() => getDates(page)).toEqual(['Mar 30 2026 02:30']);
    expect(await page.evaluate(() => __device.notifications.shown())).toHaveLength(1);
  });

  test('a time in the skipped hour can be chosen for the next day', async ({ page }) => {
    await page.clock.install({ time: '2026-03-29T20:00:00+02:00' });
    await openReminder(page);
    await setReminder(page, '02:30');
    // On the current day this time was skipped, but the field must accept it, as the next reminder
    // is due on March 30.
    await expect(page.getByLabel('Time')).toHaveValue('02:30');
    await expect.poll(() => getDates(page)).toEqual(['Mar 30 2026 02:30']);
  });
});
