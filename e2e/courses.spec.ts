/*
 * Tests courses from the list to the lesson: searching, rotating, playing, commenting, downloading
 * and failing streams. Playback is judged by the video element itself, which `getVideoState` reads
 * and `expectVideo` polls, so a button that merely looks right isn't enough. Tests that need a
 * fixed position start by pausing, and `pauseVideo` first waits until the video really plays.
 * Delays, replaced responses and listeners are set up before the step that triggers the requests,
 * since they would miss earlier ones.
 */
import { readFile } from 'node:fs/promises';
import type { Download, Page } from '@playwright/test';
import { markTipsAsSeen } from '../tools/knownDevice.mjs';
import { dragFinger, expect, getButton, openApp, signIn, test } from './test';

/**
 * The users aren't interchangeable: for this one, the video of course 301 resumes at about 95
 * seconds.
 */
const annaId = 1;
const doraId = 5;

/** Returns the state of the page's video. Fails if there are two videos, because the user would hear both. */
const getVideoState = (page: Page) =>
  page.locator('video').evaluate((video: HTMLVideoElement) => ({
    time: video.currentTime,
    isPlaying: !video.paused && video.readyState > video.HAVE_CURRENT_DATA,
    rate: video.playbackRate,
    height: video.videoHeight,
  }));
/**
 * Compares only the given fields, and retries until they match. A video that is waiting for data
 * counts as not playing, even though it isn't paused, because `isPlaying` also requires data
 * beyond the current frame.
 */
const expectVideo = (page: Page, expected: Partial<Awaited<ReturnType<typeof getVideoState>>>) =>
  expect.poll(() => getVideoState(page)).toMatchObject(expected);
/**
 * With 0 digits, the difference must be below half a second: 30 accepts 29.6 but not 30.6. The
 * cast is needed because the matcher stands where the type expects a number.
 */
const closeTo = (seconds: number) => expect.closeTo(seconds, 0) as unknown as number;

async function openCourse(page: Page, id: number, userId: number) {
  await signIn(page, { user: userId });
  await openApp(page, { link: `vellora://course_id/${id}` });
}

/** Presses a button by keyboard, which also works while the video controls are hidden. */
const pressButton = (page: Page, name: string) => getButton(page, name).press('Enter');

async function pauseVideo(page: Page) {
  // Without this wait, the press could come before playback has started, and the returned time
  // might not be the position at which the lesson resumes.
  await expectVideo(page, { isPlaying: true });
  await pressButton(page, 'Pause');
  await expectVideo(page, { isPlaying: false });
  // Read after the pause is confirmed, so the time no longer moves and can be compared later.
  return (await getVideoState(page)).time;
}

/** Opens the first lesson of the long course and pauses it, which keeps the controls visible. */
async function openPausedLesson(page: Page) {
  await openCourse(page, 301, doraId);
  return pauseVideo(page);
}

test('a course can be added to the favorites from a list, and the video library only loads when a lesson opens', async ({
  page,
}) => {
  const libraries: string[] = [];
  // Registered before the app opens, so that a library loaded at startup would be counted too.
  page.on('request', (request) => /\/code\/hls/.test(request.url()) && libraries.push(request.url()));
  await signIn(page, { user: doraId });
  await openApp(page, { link: 'vellora://courses' });
  await expect(page.getByRole('group', { name: "Editor's picks" }).getByTestId('course-card')).toHaveCount(3);
  await getButton(page, 'view all').click();
  const firstCourse = page.getByTestId('course-row').first();
  await firstCourse.getByRole('button', { name: 'Favorite' }).click();
  await expect(firstCourse.getByRole('button', { name: 'Favorite' })).toHaveAttribute('aria-pressed', 'true');
  expect(libraries).toEqual([]);

  await firstCourse.click();
  // The course page has to show the favorite that was set in the list, so the two must agree on
  // its state.
  await expect(getButton(page, 'Favorite')).toHaveAttribute('aria-pressed', 'true');
  await expectVideo(page, { isPlaying: true });
  expect(libraries).toHaveLength(1);
});

test('a carousel can be dragged to its last course by mouse without opening a course', async ({ page }) => {
  await openApp(page, { link: 'vellora://courses' });
  const cards = page.getByRole('group', { name: "Editor's picks" }).getByTestId('course-card');
  const y = (await cards.first().boundingBox())!.y + 60;
  await expect(cards.last()).not.toBeInViewport();
  // Each drag moves 210 pixels to the left, from 360 to 150. Two of them are needed to bring the
  // last card fully into view.
  for (let drag = 0; drag < 2; drag++) {
    await page.mouse.move(360, y);
    await page.mouse.down();
    // Intermediate steps make the movement arrive as several events, like a real drag, and not as
    // one jump.
    await page.mouse.move(150, y, { steps: 4 });
    await page.mouse.up();
  }
  await expect(cards.last()).toBeInViewport({ ratio: 1 });
  await cards.last().click();
  // Exactly one About tab means that only the click opened a course. One opened by a drag as well
  // would add a second tab or block the click.
  await expect(page.getByRole('tab', { name: 'About' })).toHaveCount(1);
});

test('after a phone is rotated, the same courses are in view, even at the end of the list', async ({ page }) => {
  await openApp(page, { link: 'vellora://courses' });
  await page.getByRole('textbox').fill('a');
  await page.getByTestId('course-row').first().hover();
  await page.mouse.wheel(0, 1500);
  const title = page.getByText('Choir Basics');
  await expect(title).toBeInViewport({ ratio: 1 });
  await page.setViewportSize({ width: 844, height: 390 });
  // Landscape shows cards where portrait shows rows. The locator is evaluated again here, so it
  // finds the title in the new layout.
  await expect(page.getByTestId('course-card').filter({ has: title })).toBeInViewport();
  await expect(title).toBeInViewport({ ratio: 1 });
});

test('after a search in landscape, a rotation keeps the first results in view', async ({ page }) => {
  await openApp(page, { link: 'vellora://courses' });
  await page.getByRole('textbox').fill('a');
  await page.getByTestId('course-row').first().hover();
  await page.mouse.wheel(0, 800);
  await expect(page.getByText('Christmas Carols')).not.toBeInViewport();
  await page.setViewportSize({ width: 844, height: 390 });
  // The new search starts in landscape, while the portrait list was last scrolled past its first
  // results.
  await page.getByRole('textbox').fill('i');
  await expect(page.getByText('Drums on Pillows')).toBeInViewport();
  await page.setViewportSize({ width: 390, height: 844 });
  await expect(page.getByTestId('course-row').first()).toBeVisible();
  // This course was out of view before the search. Seeing it now shows that the rotation didn't
  // bring back the old scroll position.
  await expect(page.getByText('Christmas Carols')).toBeInViewport();
});

test('a search loads more pages until the results fill the window of a tablet', async ({ page }) => {
  await page.setViewportSize({ width: 1000, height: 1800 });
  await openApp(page, { link: 'vellora://courses', tablet: '1' });
  await page.getByPlaceholder('Search for Courses').fill(' ');
  // Nothing is scrolled here, so all 24 cards have to be loaded just because there is room for
  // them.
  await expect(page.getByTestId('course-card')).toHaveCount(24);
});

for (const delay of [0, 2000]) {
  test(`a lesson resumes at its saved position if the URL of its video takes ${delay} ms to load`, async ({ page }) => {
    // The delay has to be registered before the course opens. It covers two requests for the
    // lesson's content, not just the first.
    await page.request.post('/__test/next', { data: { path: '/v2/course/content', delay_ms: delay, times: 2 } });
    await openCourse(page, 301, annaId);
    // Reads the earliest position that has been played, not the current one. A video that began at
    // 0 and then jumped to 95 would return 0 and fail. Until something has played, the result is
    // undefined and the poll goes on.
    const getStartTime = () =>
      page.locator('video').evaluate(({ played }: HTMLVideoElement) => (played.length ? played.start(0) : undefined));
    await expect.poll(getStartTime).toEqual(closeTo(95));
  });
}

test('users can seek in a video with its progress bar, an arrow key or a double tap, and change its speed and quality', async ({
  page,
}) => {
  await openPausedLesson(page);
  const progressBar = (await page.getByRole('slider', { name: 'Position in the lesson' }).boundingBox())!;
  const y = progressBar.y + progressBar.height / 2;
  // A quarter of the bar gives 30 seconds and half of it 60, so the lesson lasts about 120. The x
  // coordinates count from the left edge of the window, which assumes that the bar starts there.
  await page.touchscreen.tap(progressBar.width / 4, y);
  await expectVideo(page, { time: closeTo(30) });

  await dragFinger(page, { x: progressBar.width / 4, y }, { x: progressBar.width / 2, y });
  await expectVideo(page, { time: closeTo(60) });
  await page.getByRole('slider', { name: 'Position in the lesson' }).press('ArrowRight');
  // The arrow key moves the video by 5 seconds, from 60 to 65.
  await expectVideo(page, { time: closeTo(65) });

  // Send both taps at once. Otherwise, the second one would wait until the page has handled the first.
  const tap = () => page.touchscreen.tap(progressBar.width - 40, y - 110);
  await Promise.all([tap(), tap()]);
  // A double tap near the right edge skips 15 seconds, from 65 to 80. If the taps were handled as
  // two single ones, the time would stay at 65.
  await expectVideo(page, { time: closeTo(80) });

  await getButton(page, 'Settings').click();
  await page.getByRole('radio', { name: '1.5x' }).click();
  await page.getByRole('radio', { name: '360' }).click();
  await page.touchscreen.tap(20, 700);
  await getButton(page, 'Play').click();
  // Speed and quality are checked together, because switching to another stream must not reset the
  // speed.
  await expectVideo(page, { isPlaying: true, rate: 1.5, height: 360 });

  await getButton(page, 'Show controls').click();
  await expect(getButton(page, 'Show controls')).toBeHidden();
  // Bringing up the controls must not pause the video.
  await expectVideo(page, { isPlaying: true });
});

test('a link to a lesson pauses the playing score, and a lesson paused by a headset resumes after one press on Play', async ({
  page,
}) => {
  await page.addInitScript(markTipsAsSeen);
  await openApp(page, { link: 'vellora://score/1001' });
  await getButton(page, 'Play').click();
  await expect(getButton(page, 'Pause')).toBeVisible();
  // This link arrives while the app is already running and a score is playing, unlike the link
  // passed to `openApp`.
  await page.evaluate(() =>
    __device.link('https://link.vellora.example/s?deep_link_value=course_id&deep_link_sub1=301'),
  );
  await expectVideo(page, { isPlaying: true });

  const video = page.locator('video');
  // Pauses the element directly, past the app's own buttons, as a headset does. If the app missed
  // this, its button would still offer Pause, and one press on Play couldn't resume the video.
  await video.evaluate((element: HTMLVideoElement) => element.pause());
  await pressButton(page, 'Play');
  await expectVideo(page, { isPlaying: true });
  await getButton(page, 'Go back').click();
  // The score must still be paused after the lesson closes, so its button offers Play.
  await expect(getButton(page, 'Play')).toBeVisible();
});

test('a video keeps its position when full screen is turned on or off, and pauses while another screen is open', async ({
  page,
}) => {
  await openCourse(page, 301, annaId);
  const time = closeTo(await pauseVideo(page));
  const fullScreenDialog = page.getByRole('dialog', { name: 'Hands together, half as fast' });
  // The steps alternate between entering and leaving full screen, first by button and then by
  // rotation. Their order matters, because the loop derives the expected state from the index: 0
  // and 2 enter, 1 and 3 leave.
  const toggles = [
    () => getButton(page, 'Full screen').click(),
    () => getButton(page, 'Leave full screen').click(),
    async () => {
      // After a tap on the button, the app ignores rotations until the phone has been held upright.
      await page.evaluate(() => [__device.turn('FACE-UP'), __device.turn('PORTRAIT')]);
      await page.setViewportSize({ width: 844, height: 390 });
    },
    () => page.setViewportSize({ width: 390, height: 844 }),
  ];
  for (const [index, toggle] of toggles.entries()) {
    await toggle();
    await expect(fullScreenDialog).toBeVisible({ visible: index % 2 === 0 });
    // Checked after each step, so a video that restarts or jumps fails at the step that caused it.
    await expectVideo(page, { time, isPlaying: false });
  }

  await page.getByRole('tab', { name: 'Comments' }).click();
  await pressButton(page, 'Play');
  await expectVideo(page, { isPlaying: true });
  await getButton(page, 'Freya Winterbourne').click();
  await expectVideo(page, { isPlaying: false });
  await page.goBack();
  // Nothing presses Play after going back, so the video has to resume by itself.
  await expectVideo(page, { isPlaying: true });
});

test('watching all lessons completes a course, and the user is only asked for feedback once', async ({ page }) => {
  // Triples the time limit of the test, since three lessons are played in full.
  test.slow();
  // A lesson takes ten seconds, but much longer on a busy machine.
  const lessonTimeout = { timeout: 90_000 };
  await openCourse(page, 302, doraId);
  await expect(page.getByText('1 of 3 lessons')).toBeVisible(lessonTimeout);
  await getButton(page, /Up, down or the same/).click();
  // Waits for the counter before opening the next lesson. Leaving earlier could cut off the
  // current one before it counts as completed.
  await expect(page.getByText('2 of 3 lessons')).toBeVisible(lessonTimeout);
  await getButton(page, /Name that interval/).click();
  await expect(page.getByText('100% completed')).toBeVisible(lessonTimeout);

  await expect(page.getByText('Congratulations! 🎉')).toBeVisible();
  const sendButton = page.getByRole('dialog').getByRole('button', { name: 'Send feedback' });
  await sendButton.click();
  await page.getByRole('textbox', { name: 'What could we do better?' }).fill('More humming');
  // The locator is looked up again for each click, so it also works if the sheet has replaced the
  // button in the meantime.
  await sendButton.click();
  await getButton(page, 'You’re welcome').click();
  await page.getByRole('radio', { name: '5' }).click();
  // Once feedback is sent, the course page must no longer offer it either.
  await expect(getButton(page, 'Send feedback')).toBeHidden();
  await expect(page.getByRole('dialog')).toBeHidden();
});

test('the feedback sheet can be scrolled to its button in landscape', async ({ page }) => {
  await page.setViewportSize({ width: 844, height: 390 });
  await openCourse(page, 302, doraId);
  // Wait for the video: when it starts, the page scrolls to the lesson, which would move the button.
  await expectVideo(page, { isPlaying: true });
  await getButton(page, 'Send feedback').click();
  // Moves the pointer onto the sheet, so that the wheel scrolls the sheet and not the page behind
  // it.
  await page.getByRole('dialog').getByRole('heading').hover();
  await page.mouse.wheel(0, 500);
  await expect(page.getByRole('dialog').getByRole('button', { name: 'Send feedback' })).toBeInViewport({ ratio: 1 });
});

test('a comment can be sent, replied to and deleted', async ({ page }) => {
  await openCourse(page, 304, annaId);
  await page.getByRole('tab', { name: 'Comments' }).click();
  await expect(page.getByText('There are no comments yet')).toBeVisible();
  await page.getByPlaceholder('Write a comment').fill('Which capo?');
  await page.keyboard.press('Enter');
  await getButton(page, 'Reply').click();
  await page.keyboard.type('found it');
  await getButton(page, 'Send').click();
  await expect(page.getByRole('article').getByText('@anna, found it')).toBeVisible();

  await getButton(page, 'More actions').click();
  await getButton(page, 'Delete').click();
  // Only the comment is deleted, yet the list has to be empty, so its reply must disappear with
  // it.
  await expect(page.getByText('There are no comments yet')).toBeVisible();
});

test('closing the keyboard with Android’s back button removes the space that it needed below the comments', async ({
  page,
}) => {
  await openCourse(page, 304, annaId);
  await page.getByRole('tab', { name: 'Comments' }).click();
  await page.getByPlaceholder('Write a comment').click();
  const title = page.getByRole('heading', { name: 'Fingerstyle Guitar for Quiet Evenings' });
  // Imitates an opening keyboard by making the window 344 pixels shorter, from 844 to 500.
  await page.setViewportSize({ width: 390, height: 500 });
  await title.hover();
  await page.mouse.wheel(0, 400);
  // Makes sure that the page really has scrolled. Otherwise, the last check would pass without any
  // space being removed.
  await expect(title).not.toBeInViewport({ ratio: 1 });
  // The field keeps the focus when the keyboard closes.
  await page.setViewportSize({ width: 390, height: 844 });
  // Nobody scrolls back, so the title can only return if the extra space below the comments is
  // gone.
  await expect(title).toBeInViewport({ ratio: 1 });
});

test('lesson materials, and lessons that are documents, can be downloaded as PDFs', async ({ page }) => {
  const downloads: Download[] = [];
  // Collects downloads from the start, because three of them come from a single click.
  page.on('download', (download) => downloads.push(download));
  await openCourse(page, 301, annaId);
  await getButton(page, 'Download 3 lesson materials').click();
  await page.getByRole('dialog').getByRole('button', { name: 'Download 3 lesson materials' }).click();
  await expect.poll(() => downloads.length, { timeout: 60_000 }).toBe(3);
  await page.keyboard.press('Escape');
  await getButton(page, 'Reading as you play').click();
  await getButton(page, /Your practice sheet/).click();
  await getButton(page, 'Download PDF').click();

  // Sorted, because downloads can start in any order. The space in "Practice notes (2).pdf" sorts
  // before the dot in "Practice notes.pdf", and capitals sort before lowercase letters. The number
  // keeps two materials of the same name apart.
  await expect
    .poll(() => downloads.map((download) => download.suggestedFilename()).sort())
    .toEqual(['Practice notes (2).pdf', 'Practice notes.pdf', 'Your practice sheet.pdf', 'notes.pdf']);
  // Latin-1 turns each byte into one character, so binary data can be read as text and matched at
  // its start.
  for (const download of downloads) expect(await readFile(await download.path(), 'latin1')).toMatch(/^%PDF/);
});

test('scripts in the description of a course don’t run', async ({ page }) => {
  // The quotes are written as entities because the script goes into an attribute that is itself in
  // double quotes.
  const script = 'document.title = &quot;ran&quot;';
  // Fetches the real response and replaces only the description, so the rest of the course keeps
  // working.
  await page.route('**/v2/course/info*', async (route) => {
    const json = (await (await route.fetch()).json()) as { course: { description: string } };
    // Tries two ways in. Browsers don't run a script element inserted through `innerHTML`, but
    // they do run the error handler of an image that fails to load.
    json.course.description = `<script>document.title = "ran"</script><img src="x" onerror="${script}"><p>Safe words</p>`;
    await route.fulfill({ json });
  });
  await openCourse(page, 302, doraId);
  await page.getByRole('tab', { name: 'About' }).click();
  await expect(page.getByText('Safe words')).toBeVisible();
  await expectVideo(page, { isPlaying: true });
  // Checked last, because it would also pass if the handler simply hadn't had time to run.
  expect(await page.title()).not.toBe('ran');
});

for (const [problem, response] of [
  ['is missing', { status: 404 }],
  [
    'has no format that the browser can play',
    { body: '#EXTM3U\n#EXT-X-STREAM-INF:BANDWIDTH=1,CODECS="new"\n720.m3u8' },
  ],
] as const)
  test(`if a video stream ${problem}, the spinner stops, and Play requests the stream again`, async ({ page }) => {
    // Only the first request gets the bad response. The one that Play triggers reaches the server,
    // so playback can succeed only if the app requests the stream again.
    await page.route('**/index.m3u8', (route) => route.fulfill(response), { times: 1 });
    await openCourse(page, 302, doraId);
    await expect(page.getByText('Please try again later')).toBeVisible();
    await expect(page.getByRole('progressbar')).toBeHidden();
    await getButton(page, 'Play').click();
    await expectVideo(page, { isPlaying: true });
  });

test('after a seek that failed offline, Play continues from the new position once the network is back', async ({
  page,
  context,
}) => {
  await openPausedLesson(page);
  // `route` also turns off the browser's cache. With the cache, the whole sample video would be available offline,
  // because all its segments are the same file.
  await page.route('**/*.m4s', (route) => route.abort());
  await context.setOffline(true);
  const progressBar = (await page.getByRole('slider', { name: 'Position in the lesson' }).boundingBox())!;
  // Three quarters of a lesson of 120 seconds is 90, a part that has to be out of reach for the
  // seek to fail.
  await page.touchscreen.tap((progressBar.width * 3) / 4, progressBar.y + progressBar.height / 2);
  await expect(page.getByText('Please try again later')).toBeVisible();
  await expect(page.getByRole('progressbar')).toBeHidden();

  // Both blocks have to be lifted, since the aborted segments would keep failing even with the
  // network back.
  await page.unrouteAll();
  await context.setOffline(false);
  await getButton(page, 'Play').click();
  await expectVideo(page, { isPlaying: true });
  // The lower limit is one second below the target of 90, which allows for imprecise seeking.
  // There is no upper limit, because the video is already playing again.
  expect((await getVideoState(page)).time).toBeGreaterThanOrEqual(89);
});
