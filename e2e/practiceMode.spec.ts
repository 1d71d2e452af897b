/*
 * Drives practice mode in a browser with the size of a phone, and feeds it input that a test
 * prepares through the page's `microphone` global. A score opens through a link, the onboarding
 * leads to the soundcheck, and only then can a take be recorded. The input has to be prepared
 * before Record is pressed, and the result has to be read before its dialog closes. Two of the
 * tests finish by counting the microphone tracks that are still live, which must be none. The last
 * test needs no microphone and is about pedal keys.
 */
import type { Page } from '@playwright/test';
import { markTipsAsSeen } from '../tools/knownDevice.mjs';
import { type Performance, replaceMicrophoneWithSoundFile } from '../tools/soundFileMicrophone.mjs';
import { dragFinger, expect, getButton, test } from './test';

/**
 * This informs the type checker about a global of the page and creates nothing at run time. The
 * test process has no such variable, so code that uses it has to run inside `page.evaluate`.
 */
declare const microphone: { tracks: MediaStreamTrack[]; prepare: (performance: Performance) => Promise<void> };

// The two flags make Chromium grant microphone requests without a prompt and offer a fake input
// device, so the tests need no real hardware.
test.use({
  viewport: { width: 844, height: 390 },
  browserArgs: ['--use-fake-ui-for-media-stream', '--use-fake-device-for-media-stream'],
});

const pressButton = (page: Page, name: string) => getButton(page, name).click();

/**
 * Tries to focus a control and tells whether that worked. A disabled or inert control refuses the
 * focus, so this shows whether a dialog blocks what is behind it. On success, the focus stays on
 * the control.
 */
const canFocus = (page: Page, name: string) =>
  page.getByLabel(name, { exact: true }).evaluate((control: HTMLElement) => {
    control.focus();
    return control === document.activeElement;
  });

/** Opens "Sketch", a violin score with eight bars of three seconds, and resolves to the URL of its MP3. */
async function openScore(page: Page) {
  // Init scripts run at each navigation before the page's own scripts, so both must be registered
  // before `goto`. They run again after a reload.
  await page.addInitScript(markTipsAsSeen);
  await page.addInitScript(replaceMicrophoneWithSoundFile);
  // The wait starts before the navigation, because a response that arrives earlier would be
  // missed. It is awaited only once the score is on the screen.
  const infoResponse = page.waitForResponse('**/score/info*');
  await page.goto('/?link=vellora://score/1009');
  await getButton(page, 'Practice Mode').waitFor();
  return ((await (await infoResponse).json()) as { urls: { mp3: string } }).urls.mp3;
}

/**
 * Needs an open score, and stops after the third step, so the caller goes on with the calibration.
 */
async function passOnboarding(page: Page) {
  await page.evaluate(() => __device.permission('microphone', 'prompt', 'granted'));
  await pressButton(page, 'Practice Mode');
  await pressButton(page, 'Sounds good');
  // The focus must move to each new step, or else a screen reader wouldn't announce it. Waiting
  // for exactly one Continue button makes sure that the previous step is gone before the click.
  for (const step of [1, 2, 3]) {
    await expect(page.locator(':focus')).toContainText(`Step ${step} / 4`);
    await expect(getButton(page, 'Continue')).toHaveCount(1);
    await pressButton(page, 'Continue');
  }
}

const reviewTake = (page: Page) => pressButton(page, 'Review & Try Again');

/**
 * Records one take and resolves to the result shown in the dialog. `closeResults` can be any way
 * of leaving the dialog, but it must close it, because the checks after it expect a free screen.
 */
async function recordTake(
  page: Page,
  performance: Performance,
  closeResults: (page: Page) => Promise<unknown> = reviewTake,
) {
  await page.evaluate((input) => microphone.prepare(input), performance);
  await pressButton(page, 'Record');
  // The take runs in real time. Three bars last nine seconds, in addition to the count-in, so this
  // waits far longer than other checks.
  await expect(page.getByRole('dialog', { name: 'Song Complete' })).toBeFocused({ timeout: 60_000 });
  const stars = await page.getByRole('img', { name: /stars$/ }).getAttribute('aria-label');
  const grade = await page.getByTestId('practice-grade').textContent();
  // Record must refuse the focus while the dialog is open and accept it afterwards. The two checks
  // together show that the screen behind the dialog was blocked and then released.
  expect(await canFocus(page, 'Record')).toBe(false);
  await closeResults(page);
  await expect(page.getByText('Song Complete')).toBeHidden();
  expect(await canFocus(page, 'Record')).toBe(true);
  return { stars, grade };
}

/**
 * A track that has been stopped has the state "ended". A result of 0 therefore means that the app
 * holds no microphone any more.
 */
const getOpenMicrophones = (page: Page) =>
  page.evaluate(() => microphone.tracks.filter(({ readyState }) => readyState === 'live').length);

test('the first three bars of a score can be selected, recorded and graded', async ({ page }) => {
  // Triples the time limit of the test, which plays several takes in real time.
  test.slow();
  const audioUrl = await openScore(page);
  await passOnboarding(page);
  await getButton(page, 'Start Calibration').waitFor();
  expect(await canFocus(page, 'Record')).toBe(false);
  await pressButton(page, 'Start Calibration');
  await pressButton(page, 'Continue');

  // At 200 % zoom on a phone, all controls are in view.
  await page.setViewportSize({ width: 195, height: 422 });
  for (const name of ['Crop', 'Note size', 'Violin']) await expect(getButton(page, name)).toBeInViewport({ ratio: 1 });
  await page.setViewportSize({ width: 844, height: 390 });

  await pressButton(page, 'Crop');
  const endHandle = page.getByRole('slider', { name: 'End of the range' });
  // The box is measured after the viewport is back in landscape, because the drag and the checks
  // below calculate with it.
  const timelineBox = (await page.getByTestId('practice-timeline').boundingBox())!;
  // The path goes from the slider up to its parent and down to the `div` in it, which is the box
  // to compare with the handles.
  const thumbBox = (await page.getByRole('slider', { name: 'Position' }).locator('../div').boundingBox())!;
  const startHandle = page.getByRole('slider', { name: 'Start of the range' });
  const startBox = (await startHandle.boundingBox())!;
  // The start handle must end to the left of the thumb. If they overlapped, a finger couldn't pick
  // one of them.
  expect(startBox.x + startBox.width).toBeLessThanOrEqual(thumbBox.x);
  // A plain tap on a handle must not move it.
  await startHandle.locator('..').click();
  await expect(startHandle).toHaveAttribute('aria-valuetext', '00:00');
  const endBox = (await endHandle.boundingBox())!;
  const from = { x: endBox.x + endBox.width / 2, y: endBox.y + endBox.height / 2 };
  // The timeline stands for 24 seconds, so the finger ends at second 7. That is within the third
  // bar, from 6 to 9, and the end of the range snaps to 00:09.
  await dragFinger(page, from, { x: timelineBox.x + (timelineBox.width * 7) / 24, y: timelineBox.y });
  await expect(endHandle).toHaveAttribute('aria-valuetext', '00:09');
  await endHandle.locator('..').click();
  // Each row starts from the range that the row before it left. The range can't get shorter than
  // one bar: with the start at 0, Home puts the end at 3, and then neither can the end move left
  // nor the start move right. The last rows restore 0 to 9, the three bars that are recorded next.
  for (const [handle, key, expectedTime] of [
    [endHandle, 'End', '00:24'],
    [endHandle, 'Home', '00:03'],
    [endHandle, 'ArrowLeft', '00:03'],
    [startHandle, 'ArrowRight', '00:00'],
    [endHandle, 'ArrowRight', '00:06'],
    [endHandle, 'ArrowRight', '00:09'],
    [endHandle, 'ArrowLeft', '00:06'],
    [endHandle, 'ArrowRight', '00:09'],
    [startHandle, 'ArrowRight', '00:03'],
    [startHandle, 'ArrowLeft', '00:00'],
  ] as const) {
    await handle.press(key);
    await expect(handle).toHaveAttribute('aria-valuetext', expectedTime);
  }

  // The input is the MP3 of the score itself, so the take matches the notes and must earn all
  // stars.
  expect(await recordTake(page, { file: audioUrl, countIn: 6 })).toMatchObject({ stars: '3 of 3 stars' });
  // The take must keep the selection. 9 / 24 is 0.375, and one digit of precision accepts a
  // deviation of less than 0.05, which leaves room for the width of the handle.
  expect(((await endHandle.boundingBox())!.x - timelineBox.x) / timelineBox.width).toBeCloseTo(9 / 24, 1);
  await pressButton(page, 'Play');
  await expect(getButton(page, 'Pause')).toBeVisible();
  await pressButton(page, 'Pause');

  // The wrong part covers seconds 3 to 6, which is the second bar. This time the results are
  // closed by going back in the browser.
  await recordTake(page, { file: audioUrl, countIn: 6, wrongPart: [3, 6] }, () => page.goBack());
  await expect(page.locator('.score-mistake').first()).toBeVisible();
  // Converts the left edge of each red block to seconds. A block that starts at an eighth of the
  // strip gives 3. The result must be exactly one block, so the correct bars on both sides must
  // not be marked.
  const mistakePositions = await page.getByTestId('practice-mistakes').evaluate((strip) => {
    const { left, width } = strip.getBoundingClientRect();
    const blocks = [...strip.children].filter(
      (block) => getComputedStyle(block).backgroundColor === 'rgb(255, 53, 66)',
    );
    return blocks.map((block) => Math.round(((block.getBoundingClientRect().left - left) / width) * 24));
  });
  expect(mistakePositions).toEqual([3]);

  // A muted microphone gives no grade.
  await page.evaluate(() => microphone.prepare({ countIn: 6 }));
  await pressButton(page, 'Record');
  // The message must appear and then vanish by itself, as nothing is pressed between the two
  // checks.
  await expect(page.getByText('No signal from the microphone')).toBeVisible({ timeout: 60_000 });
  await expect(page.getByText('No signal from the microphone')).toBeHidden();
  await pressButton(page, 'Close');
  await expect(getButton(page, 'Practice Mode')).toBeVisible();
  expect(await getOpenMicrophones(page)).toBe(0);
});

test('the introduction to practice mode fits on a small phone, in portrait and in landscape', async ({ page }) => {
  await page.setViewportSize({ width: 360, height: 640 });
  await openScore(page);
  // With the permission granted beforehand, there is no "Sounds good" to press, and the steps
  // begin right away.
  await page.evaluate(() => __device.permission('microphone', 'granted'));
  await pressButton(page, 'Practice Mode');
  await pressButton(page, 'Continue');
  const text = page.getByText('The absence of extraneous sounds');
  await expect(text).toBeInViewport({ ratio: 1 });
  // The phone is turned while the text is open, so the layout has to adapt without being opened
  // again.
  await page.setViewportSize({ width: 640, height: 360 });
  await expect(text).toBeInViewport({ ratio: 1 });
});

test('practice mode recovers from a reload in the soundcheck, a lost microphone and a double back press', async ({
  page,
}) => {
  test.slow();
  await openScore(page);
  await passOnboarding(page);
  // Holds the calibration back for a minute, so that the reload surely interrupts it.
  await page.evaluate(() => __device.engine.calibration({ latency: 30, after: 60_000 }));
  await pressButton(page, 'Start Calibration');
  await expect(getButton(page, 'Start Calibration')).toBeDisabled();
  await page.reload();
  // The reload starts a new page, so the permission is set again. The onboarding must not come
  // back: Practice Mode leads straight to the calibration.
  await page.evaluate(() => __device.permission('microphone', 'granted'));
  await pressButton(page, 'Practice Mode');
  await pressButton(page, 'Start Calibration');
  const timelineBox = (await page.getByTestId('practice-timeline').boundingBox())!;
  await pressButton(page, 'Continue');
  // A quarter of the timeline is about second 6, which is displayed as 00:05 here. The arrow key
  // then moves to 00:09, the start of the fourth bar.
  await page.touchscreen.tap(timelineBox.x + timelineBox.width / 4, timelineBox.y + timelineBox.height / 2);
  const position = page.getByRole('slider', { name: 'Position' });
  await expect(position).toHaveAttribute('aria-valuetext', '00:05 / 00:24');
  await position.press('ArrowRight');
  await expect(position).toHaveAttribute('aria-valuetext', '00:09 / 00:24');

  await pressButton(page, 'Speed 1.0x');
  for (let step = 0; step < 10; step++) await page.getByRole('slider', { name: 'Speed' }).press('ArrowRight');
  await expect(getButton(page, 'Speed 2.0x')).toBeVisible();
  await pressButton(page, 'Speed 2.0x');
  // The microphone is lost in two ways, by a track that ends and by one that goes silent. The
  // second round also shows that recording works again after the first loss.
  for (const event of ['ended', 'mute']) {
    await pressButton(page, 'Record');
    await getButton(page, 'Stop recording').waitFor();
    // Waits until the position has moved. Otherwise, the check after the loss would also pass if
    // the take had never started.
    await expect(position).not.toHaveAttribute('aria-valuetext', '00:09 / 00:24');
    await page.evaluate((type) => {
      // Dispatching an event doesn't change the state of a track, so `muted` is defined on the
      // object to agree with the event. The property can't be redefined with another value, so
      // each round needs a new track.
      const track = microphone.tracks.at(-1)!;
      Object.defineProperty(track, 'muted', { value: type === 'mute' });
      track.dispatchEvent(new Event(type));
    }, event);
    await expect(page.getByText('No signal from the microphone')).toBeVisible();
    // The next take starts at the same position.
    await expect(position).toHaveAttribute('aria-valuetext', '00:09 / 00:24');
    await expect(page.getByText('No signal from the microphone')).toBeHidden();
  }

  await pressButton(page, 'Record');
  await getButton(page, 'Stop recording').waitFor();
  // Both presses happen in one task, so the second arrives before the app can render the effect of
  // the first. They must leave practice mode but not the score.
  await page.evaluate(() => [1, 2].forEach(() => __device.back()));
  await expect(getButton(page, 'Practice Mode')).toBeVisible();
  expect(await getOpenMicrophones(page)).toBe(0);
});

test('a pedal key can be assigned, and still turns the page after a restart', async ({ page }) => {
  await page.setViewportSize({ width: 390, height: 844 });
  await page.addInitScript(markTipsAsSeen);
  await page.goto('/');
  await page.getByRole('tab', { name: 'Profile' }).click();
  await page.getByText('Bluetooth pedal').click();
  await pressButton(page, 'Next Page: Set up');
  await page.keyboard.press('PageDown');
  // The button shows the number of the assigned key, which is 93 for PageDown.
  await expect(getButton(page, 'Next Page: 93')).toBeVisible();

  // This loads the app anew, so the assignment must come from storage and not from memory.
  await page.goto('/?link=vellora://score/1001');
  await getButton(page, 'Settings').waitFor();
  // Searches only the sheet, because the title can also appear elsewhere on the screen. It is
  // printed on the first page, so it disappears when the page is turned.
  const title = page.locator('.score-sheet').getByText('Moonlight Walk');
  await expect(title).toBeVisible();
  await page.keyboard.press('PageDown');
  await expect(title).toBeHidden();
});
