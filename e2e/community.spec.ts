/*
 * Walks through the social and sound parts of the app in a browser: following a profile,
 * commenting on scores, notifications, the HQ sound and a menu behind two long presses. Tests
 * prepare first (sign-in, stored tips, init scripts) and open the app afterwards, mostly at a deep
 * link, because init scripts only affect pages loaded after them. Where lists are long, the tests
 * compare counts of elements or requests with an upper limit or an exact number, so a changed page
 * size can make them fail.
 */
import type { Page } from '@playwright/test';
import { markTipsAsSeen } from '../tools/knownDevice.mjs';
import { createFinger, expect, getButton, openApp, signIn, test } from './test';

const getVisibleText = (page: Page, text: string | RegExp) => page.getByText(text).filter({ visible: true });

/** Scrolls with the mouse wheel until the text is in view. */
const scrollTo = (page: Page, text: string | RegExp) =>
  expect(async () => {
    // The wheel scrolls whatever lies under the pointer, so the pointer has to be over the list
    // first.
    await page.mouse.move(200, 400);
    await page.mouse.wheel(0, 500);
    // The short timeout makes a failed look turn quickly into the next scroll step, and the
    // interval of 0 adds no pause between them.
    await expect(getVisibleText(page, text).first()).toBeInViewport({ timeout: 300 });
  }).toPass({ intervals: [0] });

test('a user can open the followers of a profile and go back, and can follow and unfollow the profile', async ({
  page,
}) => {
  await signIn(page, { user: 5 });
  await openApp(page, { link: 'https://link.vellora.example/s?deep_link_value=profile_id&deep_link_sub1=2' });
  await getButton(page, '60 Followers').click();
  await scrollTo(page, 'Ilse Marwood');
  // With 60 followers, a count below 45 shows that the list doesn't hold a row for each of them,
  // even after scrolling.
  expect(await page.getByTestId('user-row').count()).toBeLessThan(45);

  await getButton(page, 'Ilse Marwood').click();
  await expect(page.getByRole('heading', { name: 'Ilse Marwood' }).last()).toBeVisible();
  await page.goBack();
  // Checks the viewport and not just visibility, so the list must also have kept its scroll
  // position.
  await expect(getButton(page, 'Ilse Marwood')).toBeInViewport();
  await page.goBack();

  await getButton(page, 'Follow').click();
  await getButton(page, 'Unfollow').click();
  // Limited to the dialog, because the button that opened it has the same name.
  await page.getByRole('alertdialog').getByRole('button', { name: 'Unfollow' }).click();
  await expect(getButton(page, 'Follow')).toBeVisible();
});

test('a comment field stays above the keyboard, and a double tap on Send adds the comment only once', async ({
  page,
}) => {
  await signIn(page, { user: 5 });
  await page.addInitScript(() => {
    const tips = { storeVersion: 1, onboarded: true, practiceModeTooltipShown: true };
    // The 5 in the key is the ID of the signed-in user, so both have to change together.
    localStorage.setItem('kv/5-persist/score_modules', JSON.stringify(tips));
  });
  await openApp(page, { link: 'vellora://score/1001' });
  await getButton(page, /^Comments 50/).dispatchEvent('click');

  const field = page.getByRole('textbox', { name: 'Add a comment' });
  await field.fill('Bar 3 is lovely');
  await page.evaluate(() => __device.keyboard(300));
  // Measures from the field's lower edge to the bottom of the window. If the window is 844 pixels
  // high, a keyboard of 300 requires that edge to be above 544.
  const getSpaceBelow = async () =>
    page.viewportSize()!.height - (await field.evaluate((e) => e.getBoundingClientRect().bottom));
  await expect.poll(getSpaceBelow).toBeGreaterThan(300);
  // Both clicks run in one synchronous call, so no response from the server can arrive between
  // them.
  await getButton(page, 'Send').evaluate((sendButton: HTMLElement) => [sendButton.click(), sendButton.click()]);
  await expect(page.getByTestId('comment').filter({ hasText: 'Bar 3 is lovely' })).toHaveCount(1);

  await page.goBack();
  await expect(getButton(page, /^Comments 51/)).toHaveCount(1);
});

test('comments load page by page, keep their place while others are open, and can link to a score', async ({
  page,
}) => {
  await page.addInitScript(markTipsAsSeen);
  await openApp(page, { link: 'vellora://comments?scoreId=1001' });
  await page.getByRole('link', { name: /scores\/1002$/ }).press('Enter');
  await expect(page.getByTestId('ScoreMain')).toBeVisible();
  await page.goBack();

  // Asks the test server how often comments were requested, which shows loading that the page
  // itself doesn't reveal.
  const countRequests = async () => {
    const { requests } = await (await page.request.get('/__test/requests?path=/v2/score/comment')).json();
    return (requests as unknown[]).length;
  };
  await page.getByTestId('comment').first().hover();
  // Each poll scrolls once more before it counts, and the scrolling ends as soon as the count is
  // 3.
  await expect.poll(() => page.mouse.wheel(0, 2000).then(countRequests)).toBe(3);
  expect(await page.getByTestId('comment').count()).toBeLessThan(30);

  await scrollTo(page, 'She asked for it twice.');
  const list = page.locator('[data-testid=Comments] [data-list]').first();
  const scrollTop = await list.evaluate((element) => element.scrollTop);
  await getButton(page, 'Elin Bergstrand').first().click();
  await page.getByTestId('score-row').first().click();
  await getButton(page, /^Comments/).dispatchEvent('click');
  // The second comments screen adds one request to the three of the first.
  await expect.poll(countRequests).toBe(4);
  for (const screenId of ['ScoreMain', 'ProfileMain', 'Comments']) {
    await page.goBack();
    await expect(page.getByTestId(screenId)).toBeVisible();
  }
  // Returning triggers three more requests, 4 + 3 = 7. The scroll position is compared only after
  // them, since new data could move the list.
  await expect.poll(countRequests).toBe(7);
  expect(await list.evaluate((element) => element.scrollTop)).toBe(scrollTop);
});

test('the bell opens the notifications, and scrolling down loads more of them', async ({ page }) => {
  await signIn(page);
  await openApp(page);
  await getButton(page, 'Notifications').click();
  await scrollTo(page, /^Priya Norland\s*added your score/);
  expect(await page.getByTestId('feed-entry').count()).toBeLessThan(20);
});

test('the HQ sound can be downloaded and deleted, and its download can be canceled', async ({ page }) => {
  await signIn(page);
  await openApp(page, { link: 'vellora://profile' });
  await getButton(page, /^HQ sound/).click();
  // Has to be set before the click, or the download could finish before Cancel is pressed.
  await page.request.post('/__test/next', { data: { path: '/static/*', rate: 10_000 } });
  const downloadButton = getButton(page, 'Download HQ sound');
  // Starts waiting before the click, so that a fast response isn't missed.
  await Promise.all([page.waitForResponse('**/*.sf2.zip'), downloadButton.click()]);
  await getButton(page, /^Cancel - \d+%$/).click();

  await downloadButton.click();
  // Downloading, unpacking and storing 31 MB takes a while.
  await expect(downloadButton).toBeDisabled({ timeout: 60_000 });
  await getButton(page, 'Clear downloaded files').click();
  await getButton(page, 'Delete').click();
  await expect(downloadButton).toBeEnabled();
});

test('two long presses open the engineer menu', async ({ page }) => {
  await openApp(page, { link: 'vellora://profile' });
  async function longPress(name: string | RegExp, screenId: string) {
    await getButton(page, name).hover();
    await page.mouse.down();
    // Holds the button until the screen appears, so the test needs no fixed duration for a long
    // press.
    await expect(page.getByTestId(screenId)).toBeVisible();
    await page.mouse.up();
  }
  await longPress(/^Vellora\s\d/, 'About');
  await longPress('For everyone who plays', 'EngineerMenu');
  await getButton(page, 'Go back').click();
  await expect(getVisibleText(page, 'Powered by Razona Engine')).toBeVisible();
});

test('releasing a long press doesn’t tap anything on the screen that it has opened', async ({ page }) => {
  await openApp(page, { link: 'vellora://profile' });
  const finger = await createFinger(page);
  async function longPress(name: string | RegExp, screenId: string) {
    // A trial tap waits until the button can be tapped but doesn't tap it. Its box is measured
    // only after that.
    await getButton(page, name).tap({ trial: true });
    const { x, y, width, height } = (await getButton(page, name).boundingBox())!;
    await finger.down(x + width / 2, y + height / 2);
    await expect(page.getByTestId(screenId)).toBeVisible();
    await finger.up();
  }
  // Listens in the capture phase on the window, so a click is recorded even if an element further
  // down stops it.
  await page.evaluate(() =>
    addEventListener('click', ({ target }) => (document.body.dataset['pressed'] = (target as Element).tagName), true),
  );
  await longPress(/^Vellora\s\d/, 'About');
  await longPress('For everyone who plays', 'EngineerMenu');
  // Waits until the new screen can take taps. Before that, the missing click would prove little.
  await getButton(page, 'Crash App').tap({ trial: true });
  await expect(page.locator('body')).not.toHaveAttribute('data-pressed');
});
