import type { Page } from '@playwright/test';
import { expect, swipe, test } from './test';

test.beforeEach(({ page }) => page.goto('/phone/platform/playground.html'));

const open = (page: Page, name: string) => page.getByRole('button', { name, exact: true }).click();
const answers = (page: Page) => page.getByRole('list', { name: 'Answers' }).getByRole('listitem');
const sheet = (page: Page) => page.getByRole('dialog', { name: 'Instruments' });

test('an alert keeps the keyboard to itself and gives the focus back', async ({ page }) => {
  const opener = page.getByRole('button', { name: 'Alert', exact: true });
  await opener.press('Enter');
  const alert = page.getByRole('alertdialog', { name: 'Delete the score?' });
  await expect(alert).toBeFocused();
  for (const name of ['Delete', 'Cancel']) {
    await page.keyboard.press('Tab');
    await expect(alert.getByRole('button', { name })).toBeFocused();
  }
  await opener.focus();
  await expect(opener).not.toBeFocused();
  await page.keyboard.press('Escape');
  await expect(answers(page)).toHaveText(['cancel']);
  await expect(opener).toBeFocused();
});

test('one press of the back key closes one thing, the topmost first', async ({ page }) => {
  await open(page, 'Sheet');
  await open(page, 'Reset');
  await expect(page.getByRole('alertdialog')).toBeVisible();
  await page.keyboard.press('Escape');
  await expect(answers(page)).toHaveText(['cancel']);
  await expect(sheet(page)).toBeVisible();
  await page.goBack();
  await expect(answers(page)).toHaveText(['cancel', 'sheet closed']);
  await expect(page.getByRole('button', { name: 'Sheet', exact: true })).toBeFocused();
});

test('a sheet goes with the finger once its list is at the top', async ({ page }) => {
  await open(page, 'Sheet');
  const list = page.getByTestId('list');
  const scrolled = () => list.evaluate(({ scrollTop }) => scrollTop);
  await swipe(page, list, -150, { rests: true });
  await expect.poll(scrolled).toBeGreaterThan(100);
  await swipe(page, list, 50, { rests: true });
  await expect(sheet(page)).toBeVisible();
  await swipe(page, list, 150, { rests: true });
  await expect.poll(scrolled).toBe(0);
  await swipe(page, list, 250);
  await expect(answers(page)).toHaveText(['sheet closed']);
});

test('a sheet that has moved up is as sharp as one that stood there at once', async ({ page }) => {
  async function look() {
    await open(page, 'Sheet');
    await page.evaluate(() => Promise.all(document.getAnimations().map(({ finished }) => finished)));
    return sheet(page).getByText('Instruments').screenshot();
  }
  const moved = await look();
  await page.keyboard.press('Escape');
  await expect(sheet(page)).toBeHidden();
  await page.emulateMedia({ reducedMotion: 'reduce' });
  expect(moved.equals(await look())).toBe(true);
});

test('shared files are saved and texts copied', async ({ page, context }) => {
  await context.grantPermissions(['clipboard-read', 'clipboard-write']);
  await open(page, 'Share');
  const download = page.waitForEvent('download');
  await open(page, 'Save');
  expect((await download).suggestedFilename()).toBe('etude.txt');
  await open(page, 'Share');
  await open(page, 'Copy');
  await expect(answers(page)).toHaveText(['shared', 'shared']);
  expect(await page.evaluate(() => navigator.clipboard.readText())).toBe('Look at this');
});

test('a picked file is kept on the device', async ({ page }) => {
  const chooser = page.waitForEvent('filechooser');
  await open(page, 'Pick a file');
  await (await chooser).setFiles({ name: 'Waltz.mid', mimeType: 'audio/midi', buffer: Buffer.from('notes') });
  await expect(answers(page)).toHaveText([/^\/device\/caches\/picked\/[0-9a-f]{40}\/Waltz\.mid$/]);
  const kept = await answers(page).textContent();
  expect(await page.evaluate((place) => __device.files.read(place!), kept)).toBe('notes');
});

test('a video goes where it is sent, also after its end and in another quality', async ({ page }) => {
  await open(page, 'Video');
  await expect(answers(page)).toHaveText(['ready']);
  await open(page, 'To 999');
  await expect(answers(page)).toHaveText(['ready', 'at 120', 'end']);
  await open(page, 'To 0');
  await open(page, 'Coarse');
  await expect.poll(() => page.locator('video').evaluate((video: HTMLVideoElement) => video.videoHeight)).toBe(360);
  await open(page, 'To 70');
  await expect(answers(page)).toHaveText(['ready', 'at 120', 'end', 'at 0', 'at 70']);
});

test('on a busy page, too, a video first plays where it was sent', async ({ page }) => {
  await page.evaluate(() => {
    const hearLate = (event: Event) => {
      if (!event.isTrusted) return;
      event.stopImmediatePropagation();
      setTimeout(() => event.target!.dispatchEvent(new Event(event.type)), 500);
    };
    document.addEventListener('loadedmetadata', hearLate, { capture: true });
  });
  await page.route('**/index.m3u8', async (route) => {
    await open(page, 'To 70');
    await route.continue();
  });
  await open(page, 'Video');
  await expect(answers(page).filter({ hasText: 'at 70' })).toBeVisible();
  const getFirstPlayed = () =>
    page.locator('video').evaluate(({ played }: HTMLVideoElement) => (played.length ? played.start(0) : undefined));
  await expect.poll(getFirstPlayed).toBeCloseTo(70, 0);
});

test('a video plays though its source has cancelled that, as in Safari', async ({ page }) => {
  await page.evaluate(() => {
    const cancel = ({ target }: Event) => (target as HTMLVideoElement).pause();
    document.addEventListener('loadstart', cancel, { capture: true });
  });
  await open(page, 'Video');
  const getTime = () => page.locator('video').evaluate((video: HTMLVideoElement) => video.currentTime);
  await expect.poll(getTime).toBeGreaterThan(0);
});
