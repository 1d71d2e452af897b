/*
 * Opens screens through links, both when a link starts the app and when it arrives in the running
 * app, and checks the way back. Each link adds a screen on top of the earlier ones, and going back
 * removes them one at a time until the Scores tab is reached. The later tests check what has to
 * survive under a covering screen: typed text and the keyboard focus. The simulated device
 * delivers links and back presses, and records the calls that the app makes to the system.
 */
import type { Page } from '@playwright/test';
import { expect, getButton, getField, openApp, signIn, test } from './test';

/**
 * The value names the kind of screen and the target the item on it: "score_id" and "2071" give
 * deep_link_value=score_id&deep_link_sub1=2071. Both are inserted without encoding, so they must
 * be fit for a URL as they are.
 */
const createAttributionLink = (value: string, target = '') =>
  `https://link.vellora.example/share?deep_link_value=${value}&deep_link_sub1=${target}`;

async function goBackToScores(page: Page) {
  // On a busy machine, the first screen appears some time before its back button works.
  await page.evaluate(() => new Promise((resolve) => requestIdleCallback(resolve)));
  await page.goBack();
  await expect(page.getByTestId('BrowseMain')).toBeVisible();
  // The right screen alone isn't enough, as the tab bar must agree with it.
  await expect(page.getByRole('tab', { name: 'Scores' })).toHaveAttribute('aria-selected', 'true');
}

test.describe('a link that launches the app opens its screen above the tabs', () => {
  const cases = [
    { link: 'vellora://score/2071', screenId: 'ScoreMain' },
    { link: 'https://www.vellora.example/course_id/301', screenId: 'CourseMain', user: 1 },
    { link: 'vellora://courses', screenId: 'CoursesMain' },
    { link: createAttributionLink('score_id', '2071'), screenId: 'ScoreMain' },
    { link: createAttributionLink('my_sets', 'anna'), screenId: 'ProfileSet', user: 1 },
  ];
  for (const { link, screenId, user } of cases) {
    test(`${link}${user ? ', signed in' : ''}`, async ({ page }) => {
      // Signing in comes before the app starts, so that the link is handled with the account in
      // place. Cases without a user run as a guest.
      if (user) await signIn(page, { user });
      await openApp(page, { link });
      await expect(page.getByTestId(screenId)).toBeVisible();
      await goBackToScores(page);
    });
  }
});

test('the web page of a shared score opens the score in the app', async ({ page }) => {
  // This starts on the web page instead of in the app, and the click launches it.
  await page.goto('/user/2/scores/1001');
  await page.getByRole('link', { name: 'Open in Vellora' }).click();
  await expect(page.getByTestId('ScoreMain')).toBeVisible();
  await goBackToScores(page);
});

test('in the running app, links open one screen above the other, and the back button returns through all of them', async ({
  page,
}) => {
  await openApp(page);
  await expect(page.getByTestId('BrowseMain')).toBeVisible();
  const targets = [
    ['score_id', '2071', 'ScoreMain'],
    ['course_id', '301', 'CourseMain'],
    ['score_id', '2074', 'ScoreMain'],
    ['hub_section', '1', 'HubMain'],
    ['profile_id', '1', 'ProfileMain'],
    ['my_sets', 'anna', 'ProfileSet'],
    ['my_scores', '', 'MyProfileSheetmusic'],
    ['favorites', '', 'MyProfileFavorites'],
  ] as const;
  // Without a target, the default of createAttributionLink applies and the parameter stays empty.
  const followLink = (value: string, target?: string) =>
    page.evaluate((url) => __device.link(url), createAttributionLink(value, target));
  for (const [value, target, screenId] of targets) {
    await followLink(value, target);
    // Some kinds of screen are opened twice, such as ScoreMain, and the covered one is still in
    // the document. The last one is on top.
    await expect(page.getByTestId(screenId).last(), value).toBeVisible();
  }
  // Goes through the same screens from the top down: favorites first, the score 2071 last. Each
  // must be visible before the back press that removes it.
  for (const [value, , screenId] of targets.toReversed()) {
    await expect(page.getByTestId(screenId).last(), value).toBeVisible();
    await page.evaluate(() => __device.back());
  }
  // If a screen were left over from the loop, the single step back below would end there instead
  // of on the Scores tab.
  await followLink('courses');
  await expect(page.getByTestId('CoursesMain')).toBeVisible();
  await goBackToScores(page);
});

test('a link hides the dialog for customer support, which is there again with its text after going back', async ({
  page,
}) => {
  await openApp(page);
  await page.getByRole('tab', { name: 'Profile' }).click();
  await getButton(page, 'Contact support').click();
  // An unfinished address, as if the link arrived in the middle of typing.
  await getField(page, 'Email').fill('ilse@exam');
  await page.evaluate((url) => __device.link(url), createAttributionLink('score_id', '2071'));
  await expect(page.getByTestId('ScoreMain')).toBeVisible();
  await expect(page.getByRole('dialog')).toBeHidden();
  await page.evaluate(() => __device.back());
  await expect(getField(page, 'Email')).toHaveValue('ilse@exam');
});

test('Escape and the browser’s Back button go back one screen at a time, and stay on the first screen', async ({
  page,
}) => {
  await openApp(page);
  await page.getByTestId('score-row').first().click();
  await expect(page.getByTestId('ScoreMain')).toBeVisible();
  await page.keyboard.press('Escape');
  await expect(page.getByTestId('BrowseMain')).toBeVisible();

  await page.getByRole('tab', { name: 'My library' }).click();
  await page.getByRole('button', { name: 'Notifications' }).click();
  await expect(page.getByTestId('Activity')).toBeVisible();
  await page.goBack();
  await expect(page.getByTestId('LibraryMain')).toBeVisible();
  // Switching tabs counts as a step too, so this leads from the library back to the first tab.
  await goBackToScores(page);
  await page.goBack();
  // There is nothing left to go back to, so the app asks the system to close it. The simulated
  // device only records this, and the screen stays.
  await expect.poll(() => page.evaluate(() => __device.calls.map(({ api }) => api))).toContain('BackHandler.exitApp');
  await expect(page.getByTestId('BrowseMain')).toBeVisible();
});

test('the keyboard focus stays on the visible screen, and returns to the same element after going back', async ({
  page,
}) => {
  await openApp(page, { locale: 'de-DE' });
  await expect(page.locator('html')).toHaveAttribute('lang', 'de');
  const row = page.getByTestId('score-row').nth(1);
  await row.press('Enter');
  await expect(page.getByTestId('ScoreMain')).toBeVisible();
  // Matches if the body itself has the focus or nothing inside it does. A count of zero therefore
  // means that an element has the focus.
  await expect(page.locator('body:focus, body:not(:has(:focus))')).toHaveCount(0);
  await page.getByTestId('Close tooltip button').click();
  // Sends only the click event. A real click would also move the mouse and the focus, which this
  // test is about.
  await page.getByTestId('Score back').dispatchEvent('click');
  await expect(row).toBeFocused();

  const bell = page.getByTestId('BrowseTab').getByRole('button', { name: 'Benachrichtigungen' });
  await bell.press('Enter');
  await expect(page.getByTestId('Activity')).toBeVisible();
  await page.keyboard.press('Escape');
  await expect(bell).toBeFocused();

  await page.getByTestId('Tab bar profile').click();
  // Walks backwards through 20 stops, which must all lie outside the Scores tab that is now
  // hidden.
  for (let presses = 0; presses < 20; presses++) {
    await page.keyboard.press('Shift+Tab');
    expect(await page.getByTestId('BrowseTab').locator(':focus').count()).toBe(0);
  }
});
