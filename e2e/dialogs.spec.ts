/*
 * Tests dialogs, sharing, file picking and video on a playground page without the rest of the app.
 * The buttons of that page start an action, and its outcome is added to the list "Answers", which
 * the tests compare as a whole. So an answer that is missing, doubled or out of order fails a
 * test. Where a test is about timing or input, it acts through the mouse, the keyboard or events
 * inside the page instead of waiting for an answer.
 */
import type { Page } from '@playwright/test';
import { expect, getButton, swipe, test } from './test';

test.beforeEach(({ page }) => page.goto('/phone/platform/playground.html'));

const clickButton = (page: Page, name: string) => getButton(page, name).click();
const getAnswers = (page: Page) => page.getByRole('list', { name: 'Answers' }).getByRole('listitem');
const getSheet = (page: Page) => page.getByRole('dialog', { name: 'Instruments' });

test('the keyboard focus stays inside an open alert, and then returns to the button that opened the alert', async ({
  page,
}) => {
  const opener = getButton(page, 'Alert');
  await opener.press('Enter');
  const alert = page.getByRole('alertdialog', { name: 'Delete the score?' });
  await expect(alert).toBeFocused();
  // The alert itself has the focus at first, so the first Tab leads to "Delete" and the second to
  // "Cancel".
  for (const name of ['Delete', 'Cancel']) {
    await page.keyboard.press('Tab');
    await expect(alert.getByRole('button', { name })).toBeFocused();
  }
  // While the alert is open, even a direct call of `focus` must not move the focus out of it.
  await opener.focus();
  await expect(opener).not.toBeFocused();
  await page.keyboard.press('Escape');
  await expect(getAnswers(page)).toHaveText(['cancel']);
  await expect(opener).toBeFocused();
});

test('Escape and the back button close one dialog at a time, the topmost first', async ({ page }) => {
  await clickButton(page, 'Sheet');
  // This opens an alert on top of the sheet. Escape may then close just the alert, so the sheet is
  // still there for the back button.
  await clickButton(page, 'Reset');
  await expect(page.getByRole('alertdialog')).toBeVisible();
  await page.keyboard.press('Escape');
  await expect(getAnswers(page)).toHaveText(['cancel']);
  await expect(getSheet(page)).toBeVisible();
  await page.goBack();
  await expect(getAnswers(page)).toHaveText(['cancel', 'sheet closed']);
  await expect(getButton(page, 'Sheet')).toBeFocused();
});

test('after a tap opens an alert or a menu, a quick tap on “Delete” only counts at another place', async ({ page }) => {
  // Without animations, the buttons of the menu are at their place for the second tap.
  await page.emulateMedia({ reducedMotion: 'reduce' });
  const deleteButton = page.getByRole('button', { name: 'Delete' });
  for (const name of ['Alert', 'Sheet alert']) {
    // Fill the page with the button that opens the dialog, so that "Delete" is always above it.
    await getButton(page, name).evaluate((opener) => Object.assign(opener.style, { position: 'fixed', inset: 0 }));
    await clickButton(page, name);
    // A hidden button has no box, so measure it while the dialog is open, and close the dialog
    // again before the real attempt.
    const { x, y } = (await deleteButton.boundingBox())!;
    await clickButton(page, 'Cancel');
    await expect(deleteButton).toBeHidden();
    // The first click of the pair hits the opener, which fills the page, and opens the dialog. The
    // second one lands on "Delete" at the same spot and must be ignored, so the button stays
    // visible.
    await page.mouse.dblclick(x + 20, y + 20);
    await expect(deleteButton).toBeVisible();
    // This is 80 pixels to the right of the double click, so it counts immediately and closes the
    // dialog.
    await page.mouse.click(x + 100, y + 20);
    await expect(deleteButton).toBeHidden();
  }
});

test('if an alert opens by itself, a tap at that moment presses none of its buttons', async ({ page }) => {
  const deleteButton = page.getByRole('button', { name: 'Delete' });
  await clickButton(page, 'Alert');
  const { x, y } = (await deleteButton.boundingBox())!;
  await clickButton(page, 'Cancel');
  // Keeps the tap on "Cancel" well apart from the next opening, so that the alert below doesn't
  // seem to be opened by that tap.
  await page.waitForTimeout(1000);
  // A click from a script comes without any pointer input, so to the page the alert opens without
  // a tap.
  await getButton(page, 'Alert').evaluate((opener: HTMLElement) => opener.click());
  await page.mouse.click(x + 20, y + 20);
  await expect(deleteButton).toBeVisible();
  // The protection has to end: a later click on the same button works.
  await deleteButton.click();
  await expect(deleteButton).toBeHidden();
});

test('the app stays usable if the browser itself closes a dialog', async ({ page }) => {
  await clickButton(page, 'Alert');
  // Closes the element directly, past the app's own buttons. If the app still counted the alert as
  // open, the sheet below might not appear.
  await page.getByRole('alertdialog').evaluate((dialog: HTMLDialogElement) => dialog.close());
  await clickButton(page, 'Sheet');
  await expect(getSheet(page)).toBeVisible();
});

test('a swipe down only closes a sheet if its list is scrolled to the top', async ({ page }) => {
  await clickButton(page, 'Sheet');
  const list = page.getByTestId('list');
  const getScrollTop = () => list.evaluate(({ scrollTop }) => scrollTop);
  await swipe(page, list, -150, { pauseAtEnd: true });
  // The list must be further down than the next swipe moves it. From 120, for example, a swipe of
  // 50 still leaves it at about 70, so the sheet must stay open.
  await expect.poll(getScrollTop).toBeGreaterThan(100);
  await swipe(page, list, 50, { pauseAtEnd: true });
  await expect(getSheet(page)).toBeVisible();
  await swipe(page, list, 150, { pauseAtEnd: true });
  await expect.poll(getScrollTop).toBe(0);
  // The list has been at the top since before this swipe began, so now the sheet follows the
  // finger and closes.
  await swipe(page, list, 250);
  await expect(getAnswers(page)).toHaveText(['sheet closed']);
});

test('the opening animation of a sheet doesn’t leave its text blurred', async ({ page }) => {
  async function takeScreenshot() {
    await clickButton(page, 'Sheet');
    // Wait for the end of all running animations, or the picture would show the sheet on its way.
    await page.evaluate(() => Promise.all(document.getAnimations().map(({ finished }) => finished)));
    return getSheet(page).getByText('Instruments').screenshot();
  }
  const animatedScreenshot = await takeScreenshot();
  await page.keyboard.press('Escape');
  await expect(getSheet(page)).toBeHidden();
  // The second picture is taken without the animation and serves as the reference. Both must be
  // equal byte for byte.
  await page.emulateMedia({ reducedMotion: 'reduce' });
  expect(animatedScreenshot.equals(await takeScreenshot())).toBe(true);
});

test('the share dialog can save a file and copy a text', async ({ page, context }) => {
  await context.grantPermissions(['clipboard-read', 'clipboard-write']);
  await clickButton(page, 'Share');
  // Listen before the click, because an event that fires earlier would be missed.
  const download = page.waitForEvent('download');
  await clickButton(page, 'Save');
  expect((await download).suggestedFilename()).toBe('etude.txt');
  await clickButton(page, 'Share');
  await clickButton(page, 'Copy');
  await expect(getAnswers(page)).toHaveText(['shared', 'shared']);
  expect(await page.evaluate(() => navigator.clipboard.readText())).toBe('Look at this');
});

test('a picked file is stored on the device', async ({ page }) => {
  const chooser = page.waitForEvent('filechooser');
  await clickButton(page, 'Pick a file');
  await (await chooser).setFiles({ name: 'Waltz.mid', mimeType: 'audio/midi', buffer: Buffer.from('notes') });
  // The name of the folder isn't known in advance, so the pattern just asks for 40 hexadecimal
  // digits. The file keeps its own name.
  await expect(getAnswers(page)).toHaveText([/^\/device\/caches\/picked\/[0-9a-f]{40}\/Waltz\.mid$/]);
  const storedPath = await getAnswers(page).textContent();
  expect(await page.evaluate((path) => __device.files.read(path!), storedPath)).toBe('notes');
});

test('seeking works even after a video has ended or its quality has changed', async ({ page }) => {
  await clickButton(page, 'Video');
  await expect(getAnswers(page)).toHaveText(['ready']);
  // A target beyond the end is limited to the end: 999 is reported as 120, followed by 'end'.
  await clickButton(page, 'To 999');
  await expect(getAnswers(page)).toHaveText(['ready', 'at 120', 'end']);
  await clickButton(page, 'To 0');
  await clickButton(page, 'Coarse');
  // Wait until the picture has the new height, so that the next seek happens in the changed
  // quality.
  await expect.poll(() => page.locator('video').evaluate((video: HTMLVideoElement) => video.videoHeight)).toBe(360);
  await clickButton(page, 'To 70');
  await expect(getAnswers(page)).toHaveText(['ready', 'at 120', 'end', 'at 0', 'at 70']);
});

test('a video starts at the requested position even on a busy page', async ({ page }) => {
  await page.evaluate(() => {
    const delayEvent = (event: Event) => {
      // The event that is sent again below isn't trusted and passes here. Without this check, it
      // would be held back again and again.
      if (!event.isTrusted) return;
      event.stopImmediatePropagation();
      setTimeout(() => event.target!.dispatchEvent(new Event(event.type)), 500);
    };
    // Media events don't bubble, but the capture phase still starts at the document, before
    // listeners on the video itself.
    document.addEventListener('loadedmetadata', delayEvent, { capture: true });
  });
  await page.route('**/index.m3u8', async (route) => {
    // The playlist is held back until the click is done, so the position is requested before the
    // video knows its length.
    await clickButton(page, 'To 70');
    await route.continue();
  });
  await clickButton(page, 'Video');
  await expect(getAnswers(page).filter({ hasText: 'at 70' })).toBeVisible();
  // The start of the first played range reveals where playback began, even if the video has moved
  // on or jumped since. It would be 0 if the video had started at its beginning and then jumped.
  const getStartTime = () =>
    page.locator('video').evaluate(({ played }: HTMLVideoElement) => (played.length ? played.start(0) : undefined));
  await expect.poll(getStartTime).toBeCloseTo(70, 0);
});

test('a video plays even if loading its source has paused it, as in Safari', async ({ page }) => {
  await page.evaluate(() => {
    const pauseVideo = ({ target }: Event) => (target as HTMLVideoElement).pause();
    // Pauses the video as soon as it starts to load a source, which the app has to make up for by
    // playing it again.
    document.addEventListener('loadstart', pauseVideo, { capture: true });
  });
  await clickButton(page, 'Video');
  const getTime = () => page.locator('video').evaluate((video: HTMLVideoElement) => video.currentTime);
  await expect.poll(getTime).toBeGreaterThan(0);
});
