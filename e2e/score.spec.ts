/*
 * Uses the score screen as a reader would: it turns pages, plays, moves the details sheet, mixes,
 * goes back, and meets failures of files, sound and network. Most tests open a score through a
 * link, wait until it is loaded, and act by finger, mouse or key. Since the app reacts with a
 * delay, they poll for a page index, a cursor position or an edge in px. The tests that listen for
 * sound need `trackAudio` before the app starts, because it replaces a function that the app calls
 * to create its analyser.
 */
import type { Locator, Page, Route } from '@playwright/test';
import sharp from 'sharp';
import { markTipsAsSeen } from '../tools/knownDevice.mjs';
import { createFinger, dragFinger, expect, getButton, signIn, test } from './test';

const pressButton = (page: Page, name: string) => getButton(page, name).click();
/** Taps a part of the score that isn't covered by floating buttons. */
const tapScore = (page: Page, area: 'left' | 'middle' | 'right') =>
  page.locator('body').click({
    position: { x: page.viewportSize()!.width * { left: 0.2, middle: 0.5, right: 0.77 }[area], y: 180 },
  });

const getCursor = (page: Page) => page.locator('.score-cursor');
/**
 * The cursor is placed by a CSS transform, so comparing the strings is enough to tell whether it
 * has moved.
 */
const getCursorPosition = (page: Page) => getCursor(page).evaluate(({ style }) => style.transform);
/** Returns the index of the visible page, starting at 0. */
const getPageIndex = (page: Page) =>
  page
    .locator('.score-sheet')
    .evaluate((sheet) =>
      [...sheet.querySelectorAll(':scope > div:not([class])')].findIndex((slot) =>
        slot.matches(':not([hidden]):has(svg)'),
      ),
    );

/** Returns the bottom edge of the visible notes and the top edge of the playback controls, in px. */
async function getEdges(page: Page) {
  // Hidden pages are left out, because only the notes on the visible page count. The lowest edge
  // of all paths is where the notes end.
  const notesBottom = await page
    .locator('.score-sheet > div:not([hidden]) path')
    .evaluateAll((paths) => Math.max(...paths.map((path) => path.getBoundingClientRect().bottom)));
  return { notesBottom, controlsTop: (await page.getByRole('toolbar', { name: 'Playback' }).boundingBox())!.y };
}
const areAllNotesVisible = async (page: Page) => {
  const { notesBottom, controlsTop } = await getEdges(page);
  return notesBottom <= controlsTop;
};

/** Opens the app. Marks the tips on the score screen as seen for guests, but not for signed-in users. */
async function startApp(page: Page, parameters: Record<string, string> = {}) {
  // Must be registered before the navigation to take effect in the first page load.
  await page.addInitScript(markTipsAsSeen);
  await page.goto(`/?${new URLSearchParams(parameters).toString()}`);
}

async function expectLoaded(page: Page, title: string) {
  // The title can be in the document several times, and some of these elements can be hidden, so
  // any visible one will do.
  await expect(page.getByText(title).filter({ visible: true }).first()).toBeVisible();
  await expect(getButton(page, 'Settings')).toBeVisible();
}

test('a score can be opened, turned page by page and played', async ({ page }) => {
  await startApp(page);
  await page.getByText('Moonlight Walk', { exact: true }).click();
  await expectLoaded(page, 'Moonlight Walk');

  await tapScore(page, 'right');
  // The page turns with a delay, so the index is polled.
  await expect.poll(() => getPageIndex(page)).toBe(1);
  await tapScore(page, 'left');
  await expect.poll(() => getPageIndex(page)).toBe(0);

  // Kept to check later that the cursor returns to exactly this place.
  const initialPosition = await getCursorPosition(page);
  await pressButton(page, 'Play');
  await expect.poll(() => getCursorPosition(page)).not.toBe(initialPosition);
  await page.setViewportSize({ width: 844, height: 390 });
  // Wait for the new layout. Otherwise, "Pause" can move away during the click.
  await expect(getButton(page, 'Download')).toBeHidden();
  await pressButton(page, 'Pause');
  await expect(getButton(page, 'Play')).toBeVisible();
  // The original size is needed again, because the transform of the cursor is only comparable in
  // the same layout.
  await page.setViewportSize({ width: 390, height: 844 });
  await expect(getButton(page, 'Download')).toBeVisible();
  await pressButton(page, 'Back to the start');
  await expect.poll(() => getCursorPosition(page)).toBe(initialPosition);

  await pressButton(page, 'Loop');
  // One handle for the start of the loop and one for its end.
  await expect(page.locator('.score-handle').filter({ visible: true })).toHaveCount(2);
  await pressButton(page, 'Cursor');
  await expect(getCursor(page)).toBeHidden();

  // Measured now, because the button has no box once it is hidden in full screen.
  const zoomBox = await getButton(page, 'Zoom').boundingBox();
  await pressButton(page, 'Full screen');
  await expect(page.getByRole('toolbar', { name: 'Playback' })).toBeHidden();
  await expect(getButton(page, 'Zoom')).toBeHidden();
  // The tap hits the place of the hidden Zoom button. It must reach the score and turn the page,
  // which shows that the button no longer catches it.
  await page.touchscreen.tap(zoomBox!.x + zoomBox!.width / 2, zoomBox!.y + zoomBox!.height / 2);
  await expect.poll(() => getPageIndex(page)).toBe(1);
  // Leaves full screen, so that "Go back" can be pressed.
  await tapScore(page, 'middle');
  await pressButton(page, 'Go back');
  await expect(page.getByTestId('BrowseMain')).toBeVisible();
});

test('a swipe up uncovers the notes behind the details sheet, and a swipe to the left turns the page', async ({
  page,
}) => {
  await startApp(page, { link: 'vellora://score/1001' });
  await expectLoaded(page, 'Moonlight Walk');
  const finger = await createFinger(page);
  // The second round shows that a new page starts at its top again, with its last notes behind the
  // sheet.
  for (const pageIndex of [1, 2]) {
    expect(await areAllNotesVisible(page)).toBe(false);
    // This drag begins on the notes, so it scrolls them and doesn't turn the page.
    await dragFinger(page, { x: 200, y: 500 }, { x: 200, y: 150 });
    await expect.poll(() => areAllNotesVisible(page)).toBe(true);
    // Swipe in an arc, as a thumb does. The browser begins to scroll then.
    await finger.down(320, 300);
    await finger.move(310, 270);
    // The first move was mostly vertical, 30 px up and 10 px to the left. These 230 px to the left
    // must still count as a swipe to the next page.
    await finger.move(80, 310);
    await finger.up();
    await expect.poll(() => getPageIndex(page)).toBe(pageIndex);
  }
});

test('turning the phone to landscape and back closes the details, so that the score can be used again', async ({
  page,
}) => {
  await startApp(page, { link: 'vellora://score/1001' });
  await expectLoaded(page, 'Moonlight Walk');
  // Starts at the lower end of the screen, on the details sheet, and pulls it open.
  await dragFinger(page, { x: 200, y: 660 }, { x: 200, y: 300 });
  await expect(getButton(page, 'Follow')).toBeInViewport({ ratio: 1 });
  await page.setViewportSize({ width: 844, height: 390 });
  await expect(getButton(page, 'Download')).toBeHidden();
  await page.setViewportSize({ width: 390, height: 844 });
  // The click succeeds only if nothing covers the button, so it fails if the sheet is still open.
  await pressButton(page, 'Zoom');
});

test('folding a phone doesn’t cut off the open details', async ({ page }) => {
  await page.setViewportSize({ width: 673, height: 841 });
  await startApp(page, { link: 'vellora://score/1001' });
  await expectLoaded(page, 'Moonlight Walk');
  await dragFinger(page, { x: 200, y: 660 }, { x: 200, y: 300 });
  await expect(getButton(page, 'Follow')).toBeInViewport({ ratio: 1 });
  await page.setViewportSize({ width: 320, height: 841 });
  await page.waitForTimeout(300); // until the sheet has been measured again
  // This would also pass on the old layout, so a check that retries can't replace the pause above.
  await expect(getButton(page, 'Follow')).toBeInViewport({ ratio: 1 });
});

test('a volume slider follows keys and a finger that moves sideways, but not a finger that scrolls the mixer', async ({
  page,
}) => {
  await startApp(page, { link: 'vellora://score/2012' });
  await expectLoaded(page, 'Nocturne with Fireflies');
  await pressButton(page, 'More actions');
  await pressButton(page, 'Mixer');
  const slider = page.getByRole('slider', { name: 'Volume' }).nth(3);
  // Measures the slider before each drag, since the mixer may have scrolled. The finger starts in
  // the middle of the slider, whatever its value is.
  const drag = async (distanceX: number, distanceY: number) => {
    const { x, y, width, height } = (await slider.boundingBox())!;
    const center = { x: x + width / 2, y: y + height / 2 };
    await dragFinger(page, center, { x: center.x + distanceX, y: center.y + distanceY }, { pauseAtEnd: true });
  };
  // Hovering scrolls the slider into view. Without this, its coordinates could be outside the
  // screen.
  await slider.locator('..').hover();
  // 150 px up and only 5 px sideways is scrolling, so the volume must keep its 80 %.
  await drag(5, -150);
  await expect(slider).toHaveAttribute('aria-valuetext', '80%');
  // Here the sideways part is larger, so the slider follows the finger down to 0 % although it
  // also moves 20 px down.
  await drag(-150, 20);
  await expect(slider).toHaveAttribute('aria-valuetext', '0%');
  // The volume follows the place of the finger and not the distance from the old value: it rises
  // from 0 % although the finger moves left. On a slider about 133 px wide, 20 px left of the
  // middle is 35 %.
  await drag(-20, 0);
  // The exact value depends on the width of the slider, and so on the fonts of the machine. Keys start from 35 %.
  await expect(slider).toHaveAttribute('aria-valuetext', /^3[3-7]%$/);
  // A key press lowers the volume by 5 points, from 35 to 30 and then to 25.
  for (const expectedVolume of ['30%', '25%']) {
    await slider.press('ArrowLeft');
    await expect(slider).toHaveAttribute('aria-valuetext', expectedVolume);
  }
});

// Zooming to 200 % halves the 390 x 844 px that other tests use for a phone.
for (const [device, width, height] of [
  ['at 200 % zoom on a phone', 195, 422],
  ['on a very small phone', 320, 460],
] as const)
  test(`${device}, all controls of a score and its mixer can be pressed`, async ({ page }) => {
    await page.setViewportSize({ width, height });
    await startApp(page, { link: 'vellora://score/1001' });
    // A trial click checks that the button can receive a click but doesn't press it, so the screen
    // stays as it is for the next name.
    async function expectPressable(name: string) {
      const button = getButton(page, name).first();
      // Has to come first, because even a trial click scrolls its target into view and would hide
      // that the button was cut off.
      await expect(button).toBeInViewport({ ratio: 1 });
      await button.click({ trial: true });
    }
    const tools = ['Zoom', 'Practice Mode', 'Settings', 'More actions'];
    for (const name of [...tools, 'Loop', 'Back to the start', 'Play', 'Cursor', 'Full screen'])
      await expectPressable(name);
    await pressButton(page, 'More actions');
    // These buttons belong to the menu that was just opened.
    for (const name of ['Metronome', 'Close', 'Mixer']) await expectPressable(name);
    await pressButton(page, 'Mixer');
    await expectPressable('Solo');
  });

test('a pedal key presses a button that was focused with the keyboard, but not one that was tapped', async ({
  page,
}) => {
  await page.addInitScript(markTipsAsSeen);
  // Adds two pedal keys to the stored settings and keeps the others. If nothing is stored,
  // `JSON.parse` returns null, which spreads to no properties, so this works with empty storage
  // too.
  await page.addInitScript(() => {
    const key = 'kv/default-persist/score_modules';
    const settings = JSON.parse(localStorage.getItem(key)!) as object;
    // In this test, Space acts as key 62 and Enter as key 66.
    const pedalSettings = { playPause: '62', nextPage: '66' };
    localStorage.setItem(key, JSON.stringify({ ...settings, pedalSettings }));
  });
  await page.goto('/?link=vellora://score/1001');
  await expectLoaded(page, 'Moonlight Walk');
  await pressButton(page, 'Play');
  await expect(getButton(page, 'Pause')).toBeVisible();
  // The tapped button may still have the focus. If Space also pressed it, playback would stop and
  // start again, and "Pause" would stay visible.
  await page.keyboard.press('Space');
  await expect(getButton(page, 'Play')).toBeVisible();

  // Pressing this button again would return to page 0, so the rising index below shows that Enter
  // works as the pedal and not as a click.
  await pressButton(page, 'Back to the start');
  for (const pageIndex of [1, 2]) {
    await page.keyboard.press('Enter');
    await expect.poll(() => getPageIndex(page)).toBe(pageIndex);
  }
  // The arrow key moves the focus within the toolbar. From now on the focus comes from the
  // keyboard, so Enter must press the focused button.
  await page.keyboard.press('ArrowRight');
  await expect(getButton(page, 'Play')).toBeFocused();
  await page.keyboard.press('Enter');
  await expect(getButton(page, 'Pause')).toBeVisible();
  // Playback begins at the start of the score, so the first page is shown. If Enter had turned the
  // page as well, the index would have gone up from 2.
  expect(await getPageIndex(page)).toBe(0);
});

test('going back from a second score returns to the same page of the first one', async ({ page }) => {
  await startApp(page, { platform: 'ios', link: 'vellora://score/1001' });
  // With the iOS platform, a question about tracking appears first and has to be answered.
  await page.getByTestId('device-tracking-denied').click();
  await expectLoaded(page, 'Moonlight Walk');
  await tapScore(page, 'right');
  await expect.poll(() => getPageIndex(page)).toBe(1);

  await page.evaluate(() => __device.searchItem('1002'));
  await expectLoaded(page, 'The Glass Staircase');
  // Only one score may be in the document. The first one is therefore not just covered, and its
  // page has to be restored on the way back.
  await expect(page.getByTestId('score-view')).toHaveCount(1);
  await pressButton(page, 'Go back');
  await expectLoaded(page, 'Moonlight Walk');
  await expect.poll(() => getPageIndex(page)).toBe(1);
});

test('a link to another score replaces the one that is playing', async ({ page }) => {
  await startApp(page, { link: 'vellora://score/1001' });
  await expectLoaded(page, 'Moonlight Walk');
  await pressButton(page, 'Play');
  await expect(getButton(page, 'Pause')).toBeVisible();
  // The link arrives while the app is running, unlike the one passed to `startApp`.
  await page.evaluate(() =>
    __device.link('https://link.vellora.example/share?deep_link_value=score_id&deep_link_sub1=1007'),
  );
  await expectLoaded(page, 'Seven Lanterns');
  // "Play" in place of "Pause" shows that the playback of the first score didn't carry over to the
  // second.
  await expect(getButton(page, 'Play')).toBeVisible();
  await expect(page.getByTestId('score-view')).toHaveCount(1);
});

test('a PDF score can be scrolled and turned page by page', async ({ page }) => {
  // Remove functions that a browser from a year ago doesn't have.
  await page.addInitScript(() => {
    // The PDF must be displayed without these functions, so nothing that draws it may rely on
    // them.
    for (const name of ['getOrInsert', 'getOrInsertComputed']) Reflect.deleteProperty(Map.prototype, name);
    Reflect.deleteProperty(Math, 'sumPrecise');
  });
  // Record whether the first page is drawn before the controls appear.
  await page.addInitScript(() => {
    // The original function is kept and called below with the same context and arguments, so the
    // pages are still drawn.
    const drawImage = Reflect.get(CanvasRenderingContext2D.prototype, 'drawImage') as (...args: unknown[]) => void;
    CanvasRenderingContext2D.prototype.drawImage = function (...args: unknown[]) {
      // Canvases outside the document are ignored, as the user can't see them. The assignment
      // `??=` keeps the first answer, and later drawings don't change it.
      if (this.canvas.isConnected)
        document.body.dataset['early'] ??= String(!document.querySelector('[aria-label=Settings]'));
      Reflect.apply(drawImage, this, args);
    };
  });
  await startApp(page, { platform: 'ios', link: 'vellora://score/1003' });
  await page.getByTestId('device-tracking-denied').click();
  await expectLoaded(page, 'Organ Book from a Mountain Church');
  // A PDF has no notes to play, so the button must not be there.
  await expect(getButton(page, 'Play')).toBeHidden();
  expect(await page.evaluate(() => document.body.dataset['early'])).toBe('true');

  // Returns the gap between the lower edge of the first page and the "Full screen" button. It is
  // negative as long as the page reaches behind the controls.
  const getSpaceBelow = async () => {
    const { y, height } = (await page.getByRole('img', { name: 'Page 1' }).boundingBox())!;
    return (await getButton(page, 'Full screen').boundingBox())!.y - y - height;
  };
  expect(await getSpaceBelow()).toBeLessThan(0);
  await dragFinger(page, { x: 200, y: 500 }, { x: 200, y: 150 });
  await expect.poll(getSpaceBelow).toBeGreaterThan(0);
  await dragFinger(page, { x: 320, y: 300 }, { x: 80, y: 310 }, { pauseAtEnd: true });
  await expect(page.getByRole('img', { name: 'Page 2' })).toBeInViewport({ ratio: 1 });
  await tapScore(page, 'left');
  await expect(page.getByRole('img', { name: 'Page 1' })).toBeInViewport({ ratio: 1 });
  await tapScore(page, 'right');
  await expect(page.getByRole('img', { name: 'Page 2' })).toBeInViewport({ ratio: 1 });
  // Wheel events go to what is under the mouse, so the mouse is moved over the score first. A
  // negative distance turns back.
  await page.mouse.move(200, 300);
  await page.mouse.wheel(0, -100);
  await expect(page.getByRole('img', { name: 'Page 1' })).toBeInViewport({ ratio: 1 });
  await tapScore(page, 'right');
  await expect(page.getByRole('img', { name: 'Page 2' })).toBeInViewport({ ratio: 0.9 });

  // Leaves the PDF on page 2 for another score. After going back, the same page must be shown.
  await page.evaluate(() => __device.searchItem('1001'));
  await expectLoaded(page, 'Moonlight Walk');
  await pressButton(page, 'Go back');
  await expectLoaded(page, 'Organ Book from a Mountain Church');
  await expect(page.getByRole('img', { name: 'Page 2' })).toBeInViewport({ ratio: 0.9 });
  await tapScore(page, 'middle');
  await expect(getButton(page, 'Full screen')).toBeHidden();
});

test('a vertical PDF stays on the same page when the phone is turned', async ({ page }) => {
  await startApp(page, { link: 'vellora://score/1003' });
  await expectLoaded(page, 'Organ Book from a Mountain Church');
  await pressButton(page, 'Settings');
  const layoutButton = page.getByText('Vertical', { exact: true });
  await layoutButton.click();
  // The settings must have closed before the tap, which would otherwise hit them and not the
  // score.
  await page.keyboard.press('Escape');
  await expect(layoutButton).toBeHidden();
  await tapScore(page, 'right');
  // Simulate Safari, which scrolls as soon as the size changes. Chromium sometimes does that later.
  await page.evaluate(() =>
    window.addEventListener('resize', () => document.querySelector('.device-pdf')!.dispatchEvent(new Event('scroll'))),
  );
  // Expects page 2 to start at the top of the window, with less than 1 px of deviation, and to
  // fill its width.
  const expectPage2 = (width: number) =>
    expect
      .poll(async () => {
        const box = (await page.getByRole('img', { name: 'Page 2' }).boundingBox())!;
        return { isAtTop: Math.abs(box.y) < 1, width: box.width };
      })
      .toEqual({ isAtTop: true, width });
  await expectPage2(390);
  // Pages grow with the width, by about 2.16 from 390 to 844 px. An unchanged scroll offset would
  // end up before the middle of page 1, so the app has to correct it.
  await page.setViewportSize({ width: 844, height: 390 });
  await expectPage2(844);
  await page.setViewportSize({ width: 390, height: 844 });
  await expectPage2(390);
});

test('opening a score retries files that failed to load, and shows the notes while the sound is still loading', async ({
  page,
}) => {
  // Has to be called before the app starts, like any init script.
  await trackAudio(page);
  const files = ['verovio.js', 'default_font.sf2'];
  // Collects the names of the aborted files, so that the test knows when both have failed.
  const failedFiles: string[] = [];
  const abortRequest = (route: Route) => {
    failedFiles.push(new URL(route.request().url()).pathname.split('/').at(-1)!);
    return route.abort();
  };
  await page.context().route(/\/assets\/.*(verovio\.js|default_font\.sf2)$/, abortRequest);
  await startApp(page);
  // Both files must have failed before the routes are removed. Only then does opening the score
  // depend on a second attempt.
  await expect.poll(() => failedFiles).toEqual(expect.arrayContaining(files));
  await page.context().unrouteAll();
  // The promise runs its callback at once, so `releaseSound` is the real function before anything
  // can call it. The empty one only gives the variable its type.
  let releaseSound = () => {};
  const soundReleased = new Promise<void>((resolve) => (releaseSound = resolve));
  // Holds back the sound and lets the other files through, so the notes must appear without it.
  await page.context().route(/default_font\.sf2$/, async (route) => {
    await soundReleased;
    await route.continue();
  });

  await page.getByText('Moonlight Walk', { exact: true }).click();
  await expectLoaded(page, 'Moonlight Walk');
  // Pressed while the sound is still held back. Playback must start later by itself, without a
  // second press.
  await pressButton(page, 'Play');
  releaseSound();
  await page.waitForFunction(() => audio.loudness() > 0.01);
});

/** Makes the page's loudness available as `audio`. */
const trackAudio = (page: Page) =>
  page.addInitScript(() => {
    // Returns 0 until the app creates an analyser, so waiting for silence also works before the
    // first playback.
    const audio = { loudness: () => 0 };
    Object.assign(globalThis, { audio });
    // Takes the place of the browser's own function. The app gets a normal analyser, and the test
    // measures the sound that passes through the one created last.
    AudioContext.prototype.createAnalyser = function () {
      const analyser = new AnalyserNode(this);
      const block = new Float32Array(analyser.fftSize);
      // Fills the block with the current waveform and returns its highest sample, which is 0 in
      // silence. The block is reused between calls.
      audio.loudness = () => (analyser.getFloatTimeDomainData(block), Math.max(...block));
      return analyser;
    };
  });
declare const audio: { loudness: () => number };

async function expectToSound(page: Page) {
  // Waits for silence first, so that the sound found after Play can't be a remainder of an earlier
  // score.
  await page.waitForFunction(() => audio.loudness() < 0.001);
  await pressButton(page, 'Play');
  await page.waitForFunction(() => audio.loudness() > 0.01);
  await pressButton(page, 'Pause');
}

test('a score with fewer parts than the previous one plays', async ({ page }) => {
  await trackAudio(page);
  await startApp(page, { link: 'vellora://score/1001' });
  await expectLoaded(page, 'Moonlight Walk');
  await expectToSound(page);
  await pressButton(page, 'Go back');
  // Opens the second score without loading the page again, so what the first one left in memory is
  // still there when the second one plays.
  await page.evaluate(() =>
    __device.link('https://link.vellora.example/s?deep_link_value=score_id&deep_link_sub1=1002'),
  );
  await expectLoaded(page, 'The Glass Staircase');
  await expectToSound(page);
});

test('Play reports a missing sound output or network connection, and works once both are available', async ({
  page,
}) => {
  await trackAudio(page);
  // Simulate a device without sound output, on which some browsers never start an `AudioContext`.
  await page.addInitScript(() => {
    // The object is global, so that the test can switch the output on later from outside.
    const device = { hasOutput: false };
    Object.assign(globalThis, { device });
    // The context is suspended as soon as it is created, so it can't run before `resume`. As long
    // as there is no output, `resume` returns a promise that stays pending, with no error for the
    // app to catch.
    globalThis.AudioContext = class extends AudioContext {
      suspension = super.suspend();
      override resume = () => (device.hasOutput ? super.resume() : new Promise<void>(() => {}));
    };
  });
  // Prepares the second problem. It shows up only after the first one is solved.
  await page.route(/default_font\.sf2$/, (route) => route.abort());
  await startApp(page, { link: 'vellora://score/1001' });
  await expectLoaded(page, 'Moonlight Walk');
  // Pairs the title of each alert with what solves the problem. The order matters: the missing
  // output is reported first, the missing connection on the next press.
  for (const [problem, fixProblem] of [
    ['This device has no sound output', () => page.evaluate(() => void (device.hasOutput = true))],
    ['No connection', () => page.unrouteAll()],
  ] as const) {
    await pressButton(page, 'Play');
    await page.getByRole('alertdialog', { name: problem }).getByRole('button').click();
    await fixProblem();
  }
  // Both problems are solved now, so the third press must be enough to hear the score.
  await pressButton(page, 'Play');
  await page.waitForFunction(() => audio.loudness() > 0.01);
});
declare const device: { hasOutput: boolean };

// The first row has a page that was used before, with a delay of four seconds. The second has an
// untouched page and waits longer, for eleven seconds.
for (const [awaited, delay, hasBeenActive] of [
  ['headphones that take seconds to wake up', 4000, true],
  ['the first tap in the page, however long it takes', 11_000, false],
] as const)
  test(`Play waits for ${awaited}, and doesn’t report a missing sound output`, async ({ page }) => {
    await trackAudio(page);
    // The values are passed as an argument, because the function runs in the page and can't see
    // the variables of the loop.
    await page.addInitScript(
      ([delay, hasBeenActive]) => {
        // The click on Play would count as activity, so the browser's answer is replaced by a
        // fixed one on the prototype.
        Object.defineProperty(UserActivation.prototype, 'hasBeenActive', { value: hasBeenActive });
        globalThis.AudioContext = class extends AudioContext {
          suspension = super.suspend();
          /**
           * Unlike a device without output, this one does start, only late.
           */
          override resume = async () => {
            await new Promise((resolve) => setTimeout(resolve, delay));
            await super.resume();
          };
        };
      },
      [delay, hasBeenActive] as const,
    );
    await startApp(page, { link: 'vellora://score/1001' });
    await expectLoaded(page, 'Moonlight Walk');
    await pressButton(page, 'Play');
    await page.waitForFunction(() => audio.loudness() > 0.01);
  });

test('the score scrolls so that the line with the cursor is above the controls', async ({ page }) => {
  await startApp(page, { link: 'vellora://score/1001' });
  await expectLoaded(page, 'Moonlight Walk');
  await expect(getCursor(page)).toBeVisible();
  const initialPosition = await getCursorPosition(page);
  // Long-press the last line of the page, which is behind the details sheet.
  await page.getByTestId('score-view').dispatchEvent('pointerdown', { clientX: 200, clientY: 820 });
  // No `pointerup` follows, so the app sees a finger that stays down until this counts as a long
  // press.
  await expect.poll(() => getCursorPosition(page)).not.toBe(initialPosition);
  await expect
    .poll(async () => {
      // Both boxes are measured again in each attempt, because the score may still be scrolling.
      // The line must lie completely between the top of the window and the toolbar.
      const [cursorBox, toolbarBox] = [
        await getCursor(page).boundingBox(),
        await page.getByRole('toolbar').boundingBox(),
      ];
      return cursorBox!.y >= 0 && cursorBox!.y + cursorBox!.height <= toolbarBox!.y;
    })
    .toBe(true);
});

test('tips appear next to the controls that they describe, even if the user taps through the tips quickly', async ({
  page,
}) => {
  // `startApp` isn't used here, because it marks the tips as seen.
  await page.goto('/?link=vellora://score/1001');
  // Dispatches the click directly, without waiting until the button stands still. This imitates a
  // user who taps faster than the tips move.
  const showNextTip = () => page.getByRole('button', { name: 'Next' }).dispatchEvent('click');
  // Compares the vertical distance between the title of the tip and its control. It is polled, as
  // the tip may still be on its way.
  const expectTipAt = (title: string, controlLabel: string) =>
    expect
      .poll(async () => {
        const tip = await page.getByText(title, { exact: true }).boundingBox();
        const target = await page.locator(`[aria-label=${controlLabel}]`).boundingBox();
        return Math.abs(tip!.y - target!.y);
      })
      .toBeLessThan(170);
  await showNextTip();
  await expectTipAt('Change notation size', 'Zoom');
  await showNextTip();
  await expectTipAt('Toggle cursor', 'Cursor');
  await showNextTip();
  await pressButton(page, 'Got it');
});

test('tapping a button offline shows an alert even while another button is busy', async ({ page }) => {
  // The request gets no answer, which keeps the Share button busy for the rest of the test.
  await page.route('**/score/share*', () => {});
  await signIn(page, { user: 5 });
  await startApp(page, { link: 'vellora://score/1001' });
  // The user is signed in, so the tips aren't marked as seen and one of them has to be closed
  // first.
  await page.getByTestId('Close tooltip button').click();
  await pressButton(page, 'Share');
  await expect(getButton(page, 'Share')).toHaveAttribute('aria-busy', 'true');
  await page.evaluate(() => __device.network({ isConnected: false, type: 'none' }));
  // The alert must come from this second button, although the first one is still waiting for its
  // response.
  await pressButton(page, 'Follow');
  await expect(page.getByRole('alertdialog', { name: 'No connection' })).toBeVisible();
});

test('notes keep a white background in forced dark mode and in a high-contrast theme', async ({ page }) => {
  // Playwright has no option of its own for forced dark mode, so it is set through the DevTools
  // protocol, which works only in Chromium.
  const cdp = await page.context().newCDPSession(page);
  const setDarkMode = (enabled: boolean) => cdp.send('Emulation.setAutoDarkModeOverride', { enabled });
  // Retry, because a score is rendered more than once while it opens.
  const expectWhite = (locator: Locator) =>
    expect(async () => {
      // The notes cover much less area than the paper, so the most frequent color is the
      // background. If even its darkest channel is above 240, it is nearly white.
      const { dominant } = await sharp(await locator.screenshot()).stats();
      expect(Math.min(dominant.r, dominant.g, dominant.b)).toBeGreaterThan(240);
    }).toPass();
  for (const [url, selector] of [
    ['/?link=vellora://score/1001', '.score-sheet svg'],
    ['/files/songbooks/401.html', 'section'],
  ] as const) {
    await page.goto(url);
    const notation = page.locator(selector).first();
    // Also resets the forced colors, which are still active from the previous round.
    await page.emulateMedia({ colorScheme: 'dark', forcedColors: 'none' });
    await setDarkMode(true);
    await expectWhite(notation);
    // Switched off again, so that the high-contrast theme is tested by itself.
    await setDarkMode(false);
    await page.emulateMedia({ forcedColors: 'active' });
    await expectWhite(notation);
  }
});

test.describe('on a desktop', () => {
  test.use({ viewport: { width: 1440, height: 900 } });

  test('the details sheet collapses again when the keyboard focus leaves it', async ({ page }) => {
    await startApp(page, { link: 'vellora://score/1001' });
    await expectLoaded(page, 'Moonlight Walk');
    // The row with the number of views must be completely hidden at first.
    await expect(page.getByText('views', { exact: true })).not.toBeInViewport();
    const followButton = getButton(page, 'Follow');
    // The focus alone must bring the sheet up, because a keyboard user couldn't see the focused
    // button otherwise.
    await followButton.focus();
    await expect(followButton).toBeInViewport();
    await page.keyboard.press('Tab');
    await expect(followButton).not.toBeInViewport();
  });

  test('a mouse can hide and expand the details sheet, and turn pages with its wheel', async ({ page }) => {
    await startApp(page, { link: 'vellora://score/1001' });
    await expectLoaded(page, 'Moonlight Walk');
    const saveButton = getButton(page, 'Save');
    await expect(saveButton).toBeInViewport();
    // A click in the middle hides the controls, and the next one shows them again.
    await tapScore(page, 'middle');
    await expect(saveButton).toBeHidden();

    await tapScore(page, 'middle');
    await expect(saveButton).toBeInViewport();
    expect(await areAllNotesVisible(page)).toBe(false);
    // The distance is more than enough to reach the end of the page, but the wheel must stop
    // there. The index is still 0 afterwards.
    await page.mouse.wheel(0, 600);
    await expect.poll(() => areAllNotesVisible(page)).toBe(true);
    expect(await getPageIndex(page)).toBe(0);
    await page.waitForTimeout(200); // after this pause, the wheel starts a new movement
    // A trackpad keeps sending events for a while after the fingers are lifted.
    await Promise.all([60, 50, 40, 30, 20].map((distance) => page.mouse.wheel(0, distance)));
    // The five events add up to 200 px and belong to one movement, so they must turn exactly one
    // page.
    await expect.poll(() => getPageIndex(page)).toBe(1);
    // The new page must begin at its top, even though the last one was scrolled to its end.
    expect(await page.getByTestId('score-view').evaluate(({ scrollTop }) => scrollTop)).toBe(0);

    // The drag starts on the Save button and is released elsewhere. It must expand the sheet
    // without saving the score.
    await saveButton.hover();
    await page.mouse.down();
    await page.mouse.move(400, 300);
    await page.mouse.up();
    await expect(getButton(page, 'Follow')).toBeInViewport();
    // Looks into storage for the title of the score. If nothing has been stored, the empty string
    // takes the place of null.
    expect(await page.evaluate(() => localStorage.getItem('kv/default-persist/songbook_modules') ?? '')).not.toContain(
      'Moonlight',
    );
  });
});

test.describe('in a desktop window at 400 %', () => {
  // A quarter of 1280 x 1024 px in each direction, which is what remains at 400 %.
  test.use({
    viewport: { width: 320, height: 256 },
    screen: { width: 1280, height: 1024 },
    hasTouch: false,
    isMobile: false,
  });

  test('the details of a score cover no buttons until they are dragged up, and can then be scrolled', async ({
    page,
  }) => {
    await startApp(page, { link: 'vellora://score/1001' });
    await expectLoaded(page, 'Moonlight Walk');
    // A trial click fails if another element would receive it, so this finds a sheet that covers
    // one of the buttons.
    for (const name of ['Go back', 'Zoom', 'Practice Mode', 'Settings', 'More actions', 'Play', 'Full screen'])
      await getButton(page, name).click({ trial: true });

    // Starts 11 px above the lower edge of the window, on the collapsed sheet, and drags it to the
    // top.
    await page.mouse.move(160, 245);
    await page.mouse.down();
    await page.mouse.move(160, 100);
    await page.mouse.move(160, 5);
    await page.mouse.up();
    // The click scrolls its target into view first, so it also needs a sheet whose content can be
    // scrolled.
    for (const name of ['Follow', 'Save']) await getButton(page, name).click({ trial: true });
  });
});
