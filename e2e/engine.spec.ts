/*
 * Tests the score engine on its playground page, where `playground.events` records what the engine
 * reports. A test usually clears that record, acts through `playground.set`, `playground.module`
 * or the mouse, and then compares the events or the drawn pages. One page serves most tests, and
 * before each of them the view is replaced and the sample 'study' is opened. Whatever else a test
 * changes in that page, such as a property of the audio context, it has to undo itself. Tests that
 * interfere with the loading of the engine use a page of their own.
 */
import type { Page } from '@playwright/test';
import { strToU8, zipSync } from 'fflate';
import { expect, test } from './test';

type Payload = Record<string, unknown>;

/** Page shared by the tests, because the engine takes a second to start. Each test opens a score in a new view. */
let page: Page;
// Runs the tests of this file one after another in one worker, even if the configuration runs
// tests in parallel. They would disturb each other in the shared page.
test.describe.configure({ mode: 'default' });
test.beforeAll(async ({ browser, baseURL }) => {
  page = await browser.newPage({ baseURL, viewport: { width: 390, height: 844 } });
  await page.goto('/engine/platform/engine/playground.html');
  // The size of the controls depends on the machine's fonts, and the layout of a score on the remaining height.
  await page.addStyleTag({ content: 'header { box-sizing: border-box; height: 92px }' });
});
test.beforeEach(async () => {
  await page.evaluate(() => {
    // `null` removes the view and `{}` creates a new one, so no test continues with the view of
    // the one before.
    playground.set(null);
    playground.set({});
  });
  await openSample('study');
});

const getEventNames = () => page.evaluate(() => playground.events.map(({ name }) => name));
/**
 * The name is passed as an argument, because a function that runs in the page can't see the
 * variables of the test.
 */
const getPayloads = (eventName: string) =>
  page.evaluate(
    (name) => playground.events.filter((event) => event.name === name).map(({ payload }) => payload as Payload),
    eventName,
  );
/**
 * Status 0 means playing, 1 paused and 2 stopped, for example at the end of the score.
 */
const getStatuses = async () => (await getPayloads('EventOnPlaybackStatusChanged')).map(({ status }) => status);
/**
 * Empties the array in place, so that code in the page that holds it keeps recording into the same
 * one. `void` keeps the removed events from being sent back to the test.
 */
const clearEvents = () => page.evaluate(() => void playground.events.splice(0));
const playOrPause = () => page.getByRole('button', { name: 'Play or pause' }).click();

async function openSample(sampleName: 'study' | 'short') {
  // Clear first, or the wait below could end with an event of the previous score. It waits for
  // `onNoteSizeChanged`, because that is the last of the events that loading a score emits.
  await clearEvents();
  await page.evaluate((name) => playground.open(playground.createSampleFile(name)), sampleName);
  await expect.poll(getEventNames).toContain('onNoteSizeChanged');
}

/** Opens a score in a new view, and waits until its first page is there. */
async function openInNewView(sampleName: 'study' | 'long' | 'longest', configuration = {}) {
  await page.evaluate(() => {
    playground.set(null);
    playground.set({});
  });
  // Clear after the old view is gone, because its removal can emit events too, such as a pause.
  await clearEvents();
  await page.evaluate(([name, settings]) => playground.open(playground.createSampleFile(name), settings), [
    sampleName,
    configuration,
  ] as const);
  // `onLoaded` comes before the layout is complete, so a test can act on a long score while its
  // later pages are still missing.
  await page.waitForFunction(() => playground.events.some(({ name }) => name === 'onLoaded'));
}
/** Setting the note size only resolves once all pages are laid out. */
const waitForAllPages = () => page.evaluate(() => playground.module.setNoteSize(12));

test('loading a score emits each event once and in order, and rerendering its view emits none', async () => {
  await openSample('short');
  // Leaves out the playback events, whose names start with "EventOn".
  const getCallbackNames = async () => (await getEventNames()).filter((name) => name.startsWith('on'));
  expect(await getCallbackNames()).toEqual(['onLoaded', 'onChangePage', 'onNoteSizeChanged']);
  const [result] = await getPayloads('onLoaded');
  expect(result).toMatchObject({
    status: 0,
    meta: { title: 'Short', partsCount: 1, duration: 4, fileName: 'playground.vlpz' },
  });
  // Still three events afterwards, so a changed setting alone doesn't load the score or report its
  // page again.
  await page.evaluate(() => playground.set({ showCursor: false }));
  expect(await getCallbackNames()).toHaveLength(3);
});

test('opening an invalid or malicious file only reports status -1, and the next score still opens', async () => {
  const entity = '<!DOCTYPE x [<!ENTITY a SYSTEM "file:///etc/passwd">]><score-partwise>&a;</score-partwise>';
  // 80 MiB of spaces, which compress to a tiny archive. The size only shows while unpacking.
  const zipBomb = zipSync({ 'score.xml': new Uint8Array(80 * 2 ** 20).fill(32) });
  const pathTraversal = zipSync({ '../score.xml': strToU8('<score-partwise></score-partwise>') });
  // A single bar with 20,000 notes, so the file is small and well-formed but its layout would be
  // huge.
  const barXml = `<measure number="1"><attributes><divisions>1</divisions></attributes>${'<note/>'.repeat(20_000)}</measure>`;
  const oversizedScore = strToU8(
    `<score-partwise><part-list><score-part id="P"/></part-list><part id="P">${barXml}</part></score-partwise>`,
  );
  // The comment in this text contains the root element of another format. If the handler of the
  // picture ran, it would push an empty event, and the comparison below would find one entry too
  // many.
  const script = strToU8(
    '<mei xmlns="http://www.music-encoding.org/ns/mei"><!-- <score-partwise></score-partwise> --><music><body><mdiv><score>' +
      '<scoreDef><pgHead><fig><svg><image href="x" onerror="playground.events.push({})"/></svg></fig></pgHead>' +
      '<staffGrp><staffDef n="1" lines="5"/></staffGrp></scoreDef><section><measure><staff n="1"><layer><mRest/></layer>' +
      '</staff></measure></section></score></mdiv></body></music></mei>',
  );
  for (const file of [
    strToU8('%PDF-1.7'),
    new Uint8Array(),
    strToU8(entity),
    strToU8('<score-partwise></score-partwise>'),
    pathTraversal,
    zipBomb,
    oversizedScore,
    script,
  ]) {
    await clearEvents();
    // The bytes travel into the page as base64 text and are turned back into an array there.
    await page.evaluate(async (base64) => {
      const bytes = Uint8Array.from(atob(base64), (character) => character.charCodeAt(0));
      await playground.open(bytes);
      // `open` can return before the result is reported, so wait for the first event.
      while (!playground.events.length) await new Promise((resolve) => setTimeout(resolve, 10));
    }, Buffer.from(file).toString('base64'));
    // Stopping without an open score, even twice, must not add an event, because the whole list is
    // compared below.
    await page.evaluate(async () => {
      await playground.module.stop();
      await playground.module.stop();
    });
    expect(await page.evaluate(() => playground.events.map(({ name, payload }) => [name, payload]))).toEqual([
      ['onLoaded', { status: -1 }],
    ]);
  }
  await expect(page.locator('.score-view svg')).toHaveCount(0);
  // The engine must still work after all these files, and `openSample` only returns once the score
  // has been loaded and laid out.
  await openSample('short');
});

test('a long score can be read and played before all its pages are laid out, and its first page doesn’t change later', async () => {
  await clearEvents();
  const { initialPage, finalPage } = await page.evaluate(async () => {
    const { module } = playground;
    // Pages are the children without a class, and `querySelector` takes the first one.
    const getPageSvg = () => document.querySelector('.score-sheet > div:not([class])')?.querySelector('svg');
    const previousPage = getPageSvg();
    await playground.open(playground.createSampleFile('long'));
    // The page of the previous score can stay for a moment. Wait until it is gone, and then until
    // the new one is there, or the old page would be taken for the early one.
    while (getPageSvg() === previousPage) await new Promise(requestAnimationFrame);
    while (!getPageSvg()) await new Promise(requestAnimationFrame);
    const earlyPage = getPageSvg()!;
    // Both calls are made while later pages are still missing, and neither waits for the other.
    await Promise.all([module.setNextPage(), module.play(0, '')]);
    await module.setNoteSize(12); // waits until all pages are laid out
    await module.stop();
    while (!getPageSvg()) await new Promise(requestAnimationFrame);
    return {
      initialPage: earlyPage.outerHTML,
      finalPage: getPageSvg() === earlyPage ? 'not laid out again' : getPageSvg()!.outerHTML,
    };
  });
  // This also fails if the first page was never laid out again, because `finalPage` is then a note
  // instead of HTML. So it has to be a new element with exactly the same content.
  expect(finalPage).toBe(initialPage);
  expect((await getPayloads('onChangePage')).map(({ current }) => current)).toContain(2);
  await expect.poll(getStatuses).toContain(0);
  await page.evaluate(() => playground.module.stop());
});

test('seeking as soon as a long score is playable shows the new position, unless the user turns the page', async () => {
  const seek = (shouldTurnPage: boolean) =>
    page.evaluate(async (shouldTurn) => {
      const { events, module } = playground;
      await module.stop(); // back to the start, because a score that is opened again keeps its position
      // Drop the events of the previous score and of `stop`, so that the loop below waits for the
      // new `onLoaded`.
      events.splice(0);
      await playground.open(playground.createSampleFile('long'));
      while (!events.some(({ name }) => name === 'onLoaded')) await new Promise(requestAnimationFrame);
      // Not awaited, so that the page turn in the second run comes while the jump is still under
      // way.
      void module.setCurrentSecond(300, true, true);
      if (shouldTurn) await module.setNextPage();
    }, shouldTurnPage);
  await seek(false);
  // Without a page turn, the view follows the jump, so the cursor at 300 seconds is in view.
  await expect(page.locator('.score-cursor')).toBeVisible();
  await seek(true);
  await waitForAllPages();
  // From page 1, one turn leads to page 2. The jump, which ends later, must not pull the view away
  // to the page at 300 seconds.
  expect((await getPayloads('onChangePage')).at(-1)).toMatchObject({ current: 2 });
});

test('each of several quick taps turns a page, even before a long score is laid out', async () => {
  const getFirstBar = async () => (await getPayloads('onChangePage')).at(-1)!['firstBarIndex'];
  await openInNewView('longest');
  // Each turn is finished before the next one starts. This gives the bar that three quick turns
  // have to reach as well.
  for (const _ of [1, 2, 3]) await page.evaluate(() => playground.module.setNextPage());
  const barAfterSlowTaps = await getFirstBar();
  await waitForAllPages();
  await openInNewView('longest');
  // Here, the three calls are made at once. If one were dropped while another is running, the view
  // would end at an earlier bar.
  await page.evaluate(() => Promise.all([1, 2, 3].map(() => playground.module.setNextPage())));
  expect(await getFirstBar()).toBe(barAfterSlowTaps);
});

test('playing or rewinding a long score shows the music, even right after several quick page turns', async () => {
  // Both operations take the same arguments, so one call by name covers them.
  for (const operation of ['play', 'rewind'] as const) {
    await openInNewView('long');
    await page.evaluate((name) => {
      const { module } = playground;
      playground.set({ playbackSpeed: 0.1 }); // so that the music stays on the first page
      return Promise.all([module.setNextPage(), module.setNextPage(), module[name](0, '')]);
    }, operation);
    // The music starts at bar 0, so the last page reported must be the first one, although two
    // page turns were requested before.
    await expect.poll(async () => (await getPayloads('onChangePage')).at(-1)).toMatchObject({ firstBarIndex: 0 });
    await page.evaluate(() => playground.module.stop());
  }
});

for (const [length, sampleName] of [
  ['short', 'study'],
  ['long', 'long'],
] as const) {
  test(`a ${length} score can open at another page than its playback position`, async () => {
    await openInNewView(sampleName);
    await waitForAllPages();
    // Two turns from page 1 lead to page 3, whose first bar is then used to open the score again.
    for (const _ of [1, 2]) await page.evaluate(() => playground.module.setNextPage());
    const lastPage = (await getPayloads('onChangePage')).at(-1)!;
    expect(lastPage).toMatchObject({ current: 3 });

    // The page and the playback position differ on purpose: the view starts at page 3, while 4
    // seconds into the music is still on page 1.
    await openInNewView(sampleName, { firstBarIndex: lastPage['firstBarIndex'], playbackSecond: 4 });
    await waitForAllPages();
    expect((await getPayloads('onChangePage')).at(-1)).toEqual(lastPage);
    // The position is reported once and unchanged. Opening at another page must not move it.
    expect(await getPayloads('EventOnPlaybackPositionChanged')).toEqual([{ playbackSecond: 4 }]);
    await expect(page.locator('.score-cursor')).toBeHidden();
    await page.evaluate(() => playground.module.setPrevPage());
    await page.evaluate(() => playground.module.setPrevPage());
    // Two pages back, the view is at page 1, where the cursor has been all the time.
    await expect(page.locator('.score-cursor')).toBeVisible();
  });
}

test('a view that closes during a page turn doesn’t report another page', async () => {
  await openInNewView('longest');
  await page.evaluate(async () => {
    await playground.module.setNextPage();
    const turn = playground.module.setNextPage();
    // Gives the second turn the chance to start before the view is removed. Without this pause, it
    // would not be interrupted in the middle.
    await new Promise((resolve) => setTimeout(resolve));
    playground.set(null);
    await turn;
  });
  // Loading reported page 1 and the finished turn page 2. The interrupted turn would have been
  // page 3.
  expect(await getPayloads('onChangePage')).toMatchObject([{ current: 1 }, { current: 2 }]);
});

test('a score that is laid out while another screen covers it shows its notes after the return', async () => {
  const section = page.locator('section');
  await openInNewView('long', { scrollMode: 1 });
  await page.getByTestId('score-view').evaluate((view) => view.scrollTo(0, 900));
  // Without a display, the view has no size while the pages are laid out, so nothing that was
  // measured in this time can be used after the return.
  await section.evaluate(({ style }) => void (style.display = 'none'));
  await waitForAllPages();
  await section.evaluate(({ style }) => void (style.display = ''));
  await expect(page.getByRole('img', { name: 'Page 2' })).toBeInViewport();
});

test('scrolling a single line reports the first bar in view, even on the same page', async () => {
  await page.evaluate(() => {
    playground.set({ scrollMode: 0 });
    return playground.module.setNoteSize(12); // waits until all pages are laid out
  });
  await clearEvents();
  // Scrolling by 350 pixels stays within page 1, so the page number alone would not show any
  // change. The index of the first bar has to rise above 0.
  await page.getByTestId('score-view').evaluate((view) => view.scrollTo(350, 0));
  await expect.poll(async () => (await getPayloads('onChangePage')).at(-1)).toMatchObject({ current: 1 });
  expect((await getPayloads('onChangePage')).at(-1)!['firstBarIndex']).toBeGreaterThan(0);
});

test('transposing a long score keeps the position and the cursor, even if the user turns pages meanwhile', async () => {
  const cursor = page.locator('.score-cursor');
  const getPageNumber = async () => {
    // The comparison at the end is about the page number and the page count, so the other fields
    // are left out.
    const { total, current } = (await getPayloads('onChangePage')).at(-1)!;
    return { total, current };
  };
  await clearEvents();
  await page.evaluate(() => playground.open(playground.createSampleFile('long')));
  await expect.poll(getEventNames).toContain('onNoteSizeChanged');
  await waitForAllPages();
  await page.evaluate(() => playground.module.setCurrentSecond(300, true, true));
  await expect(cursor).toBeVisible();
  const initialPageNumber = await getPageNumber();

  await page.evaluate(() => {
    // Not awaited, so the page turn arrives while the score is still being transposed.
    void playground.module.setTranspose(3);
    return playground.module.setNextPage();
  });
  // The music is on the page before, so the cursor is hidden until the view turns back.
  await expect(cursor).toBeHidden();
  await page.evaluate(() => playground.module.setPrevPage());
  await expect(cursor).toBeVisible();
  // The size returns to 12, the value that `waitForAllPages` has set at the start, and the
  // transposition then returns to 0. Only so can the page count be equal to the initial one again.
  for (const size of [20, 12]) await page.evaluate((noteSize) => playground.module.setNoteSize(noteSize), size);
  await page.evaluate(() => playground.module.setTranspose(0));
  expect(await getPageNumber()).toEqual(initialPageNumber);
});

test('if the notation library fails to load, opening another score loads it again', async ({ page: otherPage }) => {
  const getLoadResults = () =>
    otherPage.evaluate(() => playground.events.filter(({ name }) => name === 'onLoaded').map(({ payload }) => payload));
  // Only the first request fails, so the second attempt can get the library.
  await otherPage.context().route('**/verovio-module.js', (route) => route.abort(), { times: 1 });
  await otherPage.goto('/engine/platform/engine/playground.html');
  // The playground opens a score by itself when it starts, so the failure is reported without a
  // call of `open`.
  await expect.poll(getLoadResults).toEqual([{ status: -1 }]);
  await otherPage.evaluate(() => playground.open(playground.createSampleFile('short')));
  await expect.poll(getLoadResults).toMatchObject([{ status: -1 }, { status: 0 }]);
});

test('a score stays open if the notation worker crashes while laying it out', async () => {
  // Finish the layout of the current score first, or its messages could trigger the crash below
  // instead of those of the new one.
  await waitForAllPages();
  await page.evaluate(() => {
    const postMessage = Reflect.get(Worker.prototype, 'postMessage') as (message: object) => void;
    Worker.prototype.postMessage = function (message: { name?: string }) {
      postMessage.call(this, message);
      // Other messages pass as usual. The first one named 'layout' puts the original method back,
      // so that a second attempt isn't disturbed, and then lets the worker report an error a
      // moment after it has received the message.
      if (message.name !== 'layout') return;
      Worker.prototype.postMessage = postMessage;
      setTimeout(() => this.dispatchEvent(new Event('error')));
    };
  });
  await openSample('study');
  // Page 2 can only be there if the layout was done again after the crash. The score must not be
  // reported as loaded a second time.
  await expect(page.getByRole('img', { name: 'Page 2', includeHidden: true })).toBeAttached();
  expect(await getPayloads('onLoaded')).toMatchObject([{ status: 0 }]);
});

test('a browser without WebAssembly reports that a score can’t be opened', async ({ page: otherPage }) => {
  await otherPage.context().route(/notation\.worker.*\.js/, async (route) => {
    const response = await route.fetch();
    // Puts a statement in front of the worker's script, so WebAssembly is already gone when the
    // rest of it runs.
    await route.fulfill({ response, body: `delete self.WebAssembly;${await response.text()}` });
  });
  await otherPage.goto('/engine/platform/engine/playground.html');
  await expect
    .poll(() => otherPage.evaluate(() => playground.events.map(({ name, payload }) => [name, payload])))
    .toEqual([['onLoaded', { status: -1 }]]);
});

test('playing, pausing and reaching the end are reported to every listener until it is removed', async () => {
  await openSample('short');
  await clearEvents();
  // A handle refers to the object in the page, where the listeners go on counting. A plain
  // `evaluate` would return a copy with two zeros.
  const callCounts = await page.evaluateHandle(() => {
    const counts = { first: 0, second: 0 };
    const firstListener = playground.module.addListener('EventOnPlaybackStatusChanged', () => {
      counts.first++;
      // The listener removes itself while the event is being delivered. The second listener must
      // still be called for that event, and for the ones after it.
      firstListener.remove();
    });
    playground.module.addListener('EventOnPlaybackStatusChanged', () => counts.second++);
    return counts;
  });
  await playOrPause();
  await expect.poll(() => getPayloads('EventOnPlayingNotesInfo')).not.toHaveLength(0);
  await playOrPause();
  await expect.poll(() => getStatuses()).toEqual([0, 1]);
  // When the score pauses, the last report has no notes, so that none stays highlighted.
  expect((await getPayloads('EventOnPlayingNotesInfo')).at(-1)).toEqual({ notesInfo: [] });

  // The sample lasts 4 seconds, so the end is half a second away.
  await page.evaluate(() => playground.module.setCurrentSecond(3.5, true, true));
  await playOrPause();
  await expect.poll(() => getStatuses()).toEqual([0, 1, 0, 2]);
  // At the end, the position returns to 0, ready for the next start.
  expect((await getPayloads('EventOnPlaybackPositionChanged')).at(-1)).toEqual({ playbackSecond: 0 });
  // Four statuses were reported: 0, 1, 0 and 2. The first listener got one of them before it
  // removed itself, the second all four.
  expect(await callCounts.jsonValue()).toEqual({ first: 1, second: 4 });
});

test('a press on Play while a score is loading starts it once it has loaded', async () => {
  await clearEvents();
  // Like the app, let the reported status decide whether the score should play.
  const subscription = await page.evaluateHandle(() =>
    playground.module.addListener('EventOnPlaybackStatusChanged', ({ status }) =>
      playground.set({ play: { status: status === 0 } }),
    ),
  );
  await page.evaluate(async () => {
    await playground.open(playground.createSampleFile('study'));
    // `open` has returned, but the score is still loading. If a status such as "paused" were
    // reported now, the listener above would cancel the press.
    playground.set({ play: { status: true } });
  });
  await expect.poll(() => getStatuses()).toEqual([0]);
  await playOrPause();
  // The page is shared, so the listener would otherwise go on changing the playback in later
  // tests.
  await subscription.evaluate((subscription) => subscription.remove());
});

for (const [name, scrollMode] of Object.entries({ 'separate pages': 2, 'vertical scrolling': 1, 'a single line': 0 })) {
  test(`a page that the user turns to during playback stays in view until the music reaches a later page (${name})`, async () => {
    const getPageNumbers = async () => (await getPayloads('onChangePage')).map(({ current }) => current as number);
    // A low speed keeps the music on its page for the whole step, and a high one takes it to later
    // pages quickly.
    const play = (playbackSpeed: number) =>
      page.evaluate((speed) => playground.set({ play: { status: true }, playbackSpeed: speed }), playbackSpeed);
    const turnPage = async (method: 'setNextPage' | 'setPrevPage') => {
      await clearEvents();
      await page.evaluate((method) => playground.module[method](), method);
      // More than five position reports have to pass after the turn. So playback has had several
      // chances to pull the view back to the music before the page is read.
      await page.waitForFunction(
        () => playground.events.filter((event) => event.name === 'EventOnPlaybackPositionChanged').length > 5,
      );
      return (await getPageNumbers()).at(-1);
    };
    await page.evaluate((mode) => {
      playground.set({ scrollMode: mode });
      return playground.module.setNoteSize(11); // waits until all pages are laid out
    }, scrollMode);
    await play(0.1);
    expect(await turnPage('setNextPage')).toBe(2);
    await play(10);
    await expect.poll(getPageNumbers).toContain(3);
    // The music was still on page 1 when the view turned to page 2. If the view had followed it,
    // page 1 would be in this list.
    expect(await getPageNumbers()).not.toContain(1);
    await play(0.1);
    const currentPage = (await getPageNumbers()).at(-1)!;
    // The same in the other direction: from page 4, for example, the view has to stay at 3, though
    // the music is already further on.
    expect(await turnPage('setPrevPage')).toBe(currentPage - 1);
    await play(10);
    await expect.poll(async () => (await getPageNumbers()).at(-1)).toBeGreaterThan(currentPage - 1);
    // Return to the settings the other tests expect, because the page is shared.
    await page.evaluate(() => playground.set({ play: { status: false }, playbackSpeed: 1, scrollMode: 2 }));
  });
}

test('a page scrolls to the line being played, but stays where the user has scrolled it until the music gets there', async () => {
  const view = page.getByTestId('score-view');
  const getScrollTop = () => view.evaluate(({ scrollTop }) => scrollTop);
  const scrollTo = (top: number) => view.evaluate((element, scrollTop) => element.scrollTo(0, scrollTop), top);
  // Clears the events first, so that the count covers new position reports only.
  const waitForPlayback = async () => {
    await clearEvents();
    await expect.poll(async () => (await getPayloads('EventOnPlaybackPositionChanged')).length).toBeGreaterThan(5);
  };
  // Covering 400 pixels leaves too little height for a whole page, so the page has to scroll. At a
  // tenth of the speed, the music stays on its line.
  await page.evaluate(() => playground.set({ coveredHeight: 400, play: { status: true }, playbackSpeed: 0.1 }));
  await waitForPlayback();
  await scrollTo(300);
  await waitForPlayback();
  // The position was reported more than five times since the user scrolled, and none of these
  // reports may move the page.
  expect(await getScrollTop()).toBe(300);
  await scrollTo(0);
  await waitForPlayback();
  // Now the music gets to a line further down, and the page has to scroll to it again without
  // turning.
  await page.evaluate(() => playground.set({ playbackSpeed: 4 }));
  await expect.poll(getScrollTop).toBeGreaterThan(0);
  expect((await getPayloads('onChangePage')).length).toBe(0);
  await page.evaluate(() => playground.set({ coveredHeight: 300, play: { status: false }, playbackSpeed: 1 }));

  // A short score can't be scrolled, because the controls don't cover its notes. Allow for a rounding error.
  await openSample('short');
  expect(await view.evaluate(({ scrollHeight, clientHeight }) => scrollHeight - clientHeight)).toBeLessThan(2);
  await page.evaluate(() => playground.set({ coveredHeight: 0 }));
});

test('a jump to a distant bar shows the cursor when pages scroll vertically', async () => {
  await openInNewView('long', { scrollMode: 1 });
  await waitForAllPages();
  await page.evaluate(() => playground.module.setCurrentSecond(240, true, true));
  // Wait until the view has stopped, because the cursor could also be in view for a moment on the way.
  await page.getByTestId('score-view').evaluate(async (view) => {
    // Starts as `undefined`, so there is at least one round. The loop ends when the position is
    // the same after half a second.
    let lastScrollTop;
    while (view.scrollTop !== lastScrollTop) {
      lastScrollTop = view.scrollTop;
      await new Promise((resolve) => setTimeout(resolve, 500));
    }
  });
  await expect(page.locator('.score-cursor')).toBeInViewport();
});

test('pages don’t turn back while the browser’s estimate of the sound’s delay varies', async () => {
  await clearEvents();
  await page.evaluate(() => {
    const { context } = playground.engine.sound!;
    let latency = 0;
    // Each read returns the other value: 0.1 first, then 0.1 - 0.1 = 0, then 0.1 again. The
    // property is set on this one context and hides the built-in one. It is configurable so that
    // it can be deleted at the end.
    Object.defineProperty(context, 'outputLatency', { get: () => (latency = 0.1 - latency), configurable: true });
    playground.set({ play: { status: true }, playbackSpeed: 30 });
  });
  await expect.poll(getStatuses).toContain(2);
  const pageNumbers = (await getPayloads('onChangePage')).map(({ current }) => current);
  // Each page appears once and in order. If the position followed the varying delay, a page turn
  // could be taken back and reported twice.
  expect(pageNumbers).toEqual([2, 3, 4, 5, 1]); // back to the start at the end
  await page.evaluate(() => {
    Reflect.deleteProperty(playground.engine.sound!.context, 'outputLatency');
    playground.set({ play: { status: false }, playbackSpeed: 1 });
  });
});

test('the cursor waits for the sound if wireless headphones are connected during playback', async () => {
  const getCursorPosition = () => page.locator('.score-cursor').evaluate(({ style }) => style.transform);
  await page.evaluate(() => playground.module.rewind());
  // The cursor has no transform until it has been placed, so wait for the first one before storing
  // it as the start position.
  await expect.poll(getCursorPosition).not.toBe('');
  const startPosition = await getCursorPosition();
  await playOrPause();
  await expect.poll(getCursorPosition).not.toBe(startPosition);
  // With a delay of 60 seconds, nothing that has been started would be heard yet. So the cursor
  // must go back to the start and wait there.
  await page.evaluate(() =>
    Object.defineProperty(playground.engine.sound!.context, 'outputLatency', { value: 60, configurable: true }),
  );
  await expect.poll(getCursorPosition).toBe(startPosition);
  await page.evaluate(() => Reflect.deleteProperty(playground.engine.sound!.context, 'outputLatency'));
  await playOrPause();
});

test('playing never reads the browser’s estimate of the sound’s delay in Firefox on Linux, which could freeze', async () => {
  await openSample('short');
  await clearEvents();
  await page.evaluate(() => {
    // The engine can only tell the browser by this text, so it is replaced while the sound itself
    // runs in the real browser.
    const userAgent = 'Mozilla/5.0 (X11; Linux x86_64; rv:140.0) Gecko/20100101 Firefox/140.0';
    Object.defineProperty(navigator, 'userAgent', { value: userAgent, configurable: true });
    // A read has no visible effect of its own, so record it as an event. `void` makes the property
    // return `undefined`.
    const recordRead = () => void playground.events.push({ name: 'latencyRead', payload: {}, at: 0 });
    Object.defineProperty(playground.engine.sound!.context, 'outputLatency', { get: recordRead, configurable: true });
    playground.set({ play: { status: true }, playbackSpeed: 4 });
  });
  // Play to the end, so that the check below covers the start, the playback and the stop.
  await expect.poll(getStatuses).toContain(2);
  expect(await getPayloads('latencyRead')).toHaveLength(0);
  await page.evaluate(() => {
    Reflect.deleteProperty(navigator, 'userAgent');
    Reflect.deleteProperty(playground.engine.sound!.context, 'outputLatency');
    playground.set({ play: { status: false }, playbackSpeed: 1 });
  });
});

test('pausing lets the sound fade out without a click, and the next note sounds on time, even after a long silence', async () => {
  const [peak, lastSample, nextStart] = await page.evaluate(async () => {
    const rate = 48_000;
    // Renders 13 seconds at 48,000 samples each without waiting for real time, so a silence of ten
    // seconds costs little and each sample can be checked.
    const context = new OfflineAudioContext(2, 13 * rate, rate);
    const synth = await playground.Synth.start(context);
    synth.node.connect(context.destination);
    await synth.loadBank(await (await fetch('/assets/default_font.sf2')).arrayBuffer());
    const waitForMessages = () => synth.loadBank(new ArrayBuffer()).catch(() => {}); // fails after all earlier messages
    for (const pitch of [57, 64, 69]) synth.play({ channel: 0, pitch, velocity: 100, start: 0, end: 1 });
    // The notes have to arrive at the synthesizer before the rendering starts, or the beginning
    // could stay silent.
    await waitForMessages();
    // The pauses are set up before the rendering and take effect during it, at 0.5 and 11 seconds.
    // They must not be awaited here, because their promises wait for a rendering that hasn't
    // started. Each pause holds the clock until the messages have arrived, so their moment doesn't
    // depend on the speed of the machine.
    for (const pauseTime of [0.5, 11])
      void context.suspend(pauseTime).then(async () => {
        synth.silence();
        synth.play({ channel: 0, pitch: 57, velocity: 100, start: 12, end: 13 });
        await waitForMessages();
        await context.resume();
      });
    const samples = (await context.startRendering()).getChannelData(0).map(Math.abs);
    const firstSecond = samples.subarray(0, rate);
    // The first sample after 11 seconds that isn't silent, converted from an index to seconds.
    // Index 576,000, for example, is 12 seconds.
    const nextStart = samples.findIndex((value, i) => i > 11 * rate && value > 0) / rate;
    return [Math.max(...firstSecond), firstSecond.findLast((value) => value > 0)!, nextStart];
  });
  expect(peak).toBeGreaterThan(0.01);
  // The last sample before the silence must be below a hundredth of the loudest one. With a peak
  // of 0.2, that is less than 0.002. An abrupt stop would leave a much higher value, which is
  // heard as a click.
  expect(lastSample! / peak!).toBeLessThan(0.01);
  // By default, `toBeCloseTo` allows a difference of less than 0.005, here 5 ms.
  expect(nextStart).toBeCloseTo(12);
});

test('a score that the device interrupts, for example for a phone call, pauses and resumes with one press', async () => {
  await clearEvents();
  await playOrPause();
  await expect.poll(() => getStatuses()).toEqual([0]);
  // Suspends the context from outside, without a call to the engine. The engine has to notice it
  // and report a pause.
  await page.evaluate(() => playground.engine.sound!.context.suspend());
  await expect.poll(() => getStatuses()).toEqual([0, 1]);
  // Reacts to the reported pause as the app would. Then a single press must be enough to play
  // again.
  await page.evaluate(() => playground.set({ play: { status: false } }));
  await playOrPause();
  await expect.poll(() => getStatuses()).toEqual([0, 1, 0]);
  await playOrPause();
});

test('a score can be played again after the only headphones were unplugged for a while', async () => {
  await clearEvents();
  await page.evaluate(async () => {
    const { context } = playground.engine.sound!;
    await context.suspend();
    // Chromium behaves like this after a tap without any sound output.
    context.resume = () => new Promise(() => {});
    // The replaced `suspend` removes both replacements, so `resume` only works again after the
    // engine has called `suspend`. An engine that just kept calling `resume` would wait forever.
    context.suspend = async () => ['resume', 'suspend'].forEach((method) => Reflect.deleteProperty(context, method));
    context.dispatchEvent(new Event('error'));
  });
  await playOrPause();
  await expect.poll(() => getStatuses()).toEqual([0]);
  await playOrPause();
});

test('a score stops if the audio clock stands still, as it can on an iPhone after a phone call', async () => {
  await clearEvents();
  await page.evaluate(async () => {
    const { context } = playground.engine.sound!;
    await context.suspend();
    // The clock always shows 5, whatever the state of the context. Playback can't advance, so the
    // engine has to report 2, and not a 0 first.
    Object.defineProperty(context, 'currentTime', { value: 5, configurable: true });
  });
  await playOrPause();
  await expect.poll(() => getStatuses()).toEqual([2]);
  await page.evaluate(() => Reflect.deleteProperty(playground.engine.sound!.context, 'currentTime'));
  await playOrPause();
});

test('the audio clock stops after two minutes without playback, and only Play starts it again', async () => {
  await clearEvents();
  await page.evaluate(() => {
    const startTimer = window.setTimeout.bind(window);
    window.setTimeout = ((callback: () => void, delay: number) => {
      // Keeps the callback of the two-minute timer, so that the test can call it at once. The
      // timer itself still starts and returns its id, so the engine can cancel it as usual.
      if (delay === 120_000) Object.assign(window, { endTwoMinutes: callback });
      return startTimer(callback, delay);
    }) as typeof window.setTimeout;
  });
  // Calls the latest callback that was kept, and then waits for the state that the clock must
  // have.
  const expectAfterTwoMinutes = async (state: AudioContextState) => {
    await page.evaluate(() => endTwoMinutes());
    await expect.poll(() => page.evaluate(() => playground.engine.sound!.context.state)).toBe(state);
  };
  await playOrPause();
  await expect.poll(() => getStatuses()).toEqual([0]);
  await expectAfterTwoMinutes('running');
  await playOrPause();
  await expectAfterTwoMinutes('suspended');
  // A tap on the score is input too, but it must not start the clock again.
  await page.getByTestId('score-view').click();
  await expectAfterTwoMinutes('suspended');

  // A take is about to start, but the user is still being asked for the microphone.
  await page.evaluate(() => playground.engine.sound!.waitUntilReady());
  await expectAfterTwoMinutes('running');
  await playOrPause();
  await expect.poll(() => getStatuses()).toEqual([0, 1, 0]);
  await playOrPause();
});
/**
 * Only tells TypeScript about the function that the test above puts on the page's `window`.
 */
declare const endTwoMinutes: () => void;

test('a score that is about to play is paused if something else starts to play first', async () => {
  await clearEvents();
  await page.evaluate(() => {
    playground.set({ play: { status: true } });
    // Another sound takes over in the same step, before the score has started. So the status has
    // to be 1 without a 0 before it.
    playground.pauseOtherSounds({ pause() {} });
  });
  await expect.poll(() => getStatuses()).toEqual([1]);
  // Playback is still requested in the settings, so take that back first. The next press then
  // starts the score as usual.
  await page.evaluate(() => playground.set({ play: { status: false } }));
  await playOrPause();
  await expect.poll(() => getStatuses()).toEqual([1, 0]);
  await playOrPause();
});

test('removing the view during playback pauses the score and reports the pause', async () => {
  await clearEvents();
  await playOrPause();
  await expect.poll(() => getStatuses()).toEqual([0]);
  await page.evaluate(() => playground.set(null));
  // Read once and without polling, so the pause has to be reported as part of the removal, not
  // some time later.
  expect(await getStatuses()).toEqual([0, 1]);
});

test('the cursor doesn’t flash when the note size changes', async () => {
  const hasFlashed = await page.evaluate(async () => {
    const { module } = playground;
    await module.setNoteSize(12); // waits until all pages are laid out
    const cursor = document.querySelector<HTMLElement>('.score-cursor')!;
    // Starting with the current state makes the test fail too if the cursor is hidden from the
    // beginning, when no flash could be seen.
    let hasFlashed = cursor.hidden;
    // The observer is called after the running code has finished. Hiding and showing the cursor
    // within one step isn't noticed, and it wouldn't be painted either.
    const observer = new MutationObserver(() => (hasFlashed ||= cursor.hidden));
    observer.observe(cursor, { attributes: true });
    await module.setNoteSize(14);
    observer.disconnect();
    return hasFlashed;
  });
  expect(hasFlashed).toBe(false);
});

test('changing the note size keeps the current page, and limits the size to what fits the width', async () => {
  await page.evaluate(() => playground.module.setNextPage());
  await clearEvents();
  // Both calls are made at once. 99 is too large for the width and becomes 21, while 13 stays as
  // it is. Each call gets its own report, in the order of the calls.
  await page.evaluate(() => Promise.all([99, 13].map((size) => playground.module.setNoteSize(size))));
  expect(await getPayloads('onNoteSizeChanged')).toEqual([{ noteSize: 21 }, { noteSize: 13 }]);
  expect((await getPayloads('onChangePage')).at(-1)).toMatchObject({ current: 2 });

  await page.evaluate(() => {
    // The size change isn't awaited, so the turn comes during the layout. It still has to count:
    // page 2 becomes page 3.
    void playground.module.setNoteSize(12);
    return playground.module.setNextPage();
  });
  expect((await getPayloads('onChangePage')).at(-1)).toMatchObject({ current: 3 });
});

test('a view that is hidden by another screen keeps its page when its settings change', async () => {
  await clearEvents();
  const section = page.locator('section');
  // Without a display, the view has no size. A page number that was worked out from it now would
  // be wrong, so none may be reported.
  await section.evaluate((element) => (element.style.display = 'none'));
  await page.evaluate(() => {
    playground.set({ showCursor: true });
    return playground.module.setNoteSize(12); // waits until all pages are laid out
  });
  await section.evaluate((element) => (element.style.display = ''));
  expect(await getPayloads('onChangePage')).toEqual([]);
});

test('taps, long presses and swipes are reported', async () => {
  const { x, y, width, height } = (await page.getByTestId('score-view').boundingBox())!;
  await clearEvents();
  await page.mouse.click(x + 30, y + 40);
  // The reported position is relative to the view, not to the window, and comes with the size of
  // the view.
  expect(await getPayloads('onGestureSingleTap')).toEqual([{ x: 30, y: 40, width, height }]);

  await page.mouse.move(x + 200, y + 300);
  await page.mouse.down();
  // The button is still down, so the long press is reported while it lasts and not at its release.
  await expect.poll(() => getPayloads('onGestureLongTap')).toEqual([{ x: 200, y: 300 }]);
  await page.mouse.up();
  await page.evaluate(() => playground.module.setCursorPosition(200, 300));
  expect((await getPayloads('EventOnPlaybackPositionChanged')).at(-1)!['playbackSecond']).toBeGreaterThan(1);

  await page.mouse.move(x + 300, y + 300);
  await page.mouse.down();
  // 200 pixels to the left and 10 down, in several steps like a real movement. The slight slant
  // must not keep it from being a swipe.
  await page.mouse.move(x + 100, y + 310, { steps: 4 });
  await page.mouse.up();
  expect(await getPayloads('onSwipeLeft')).toHaveLength(1);
  // Still the one from the first click, so neither the long press nor the swipe has counted as a
  // tap.
  expect(await getPayloads('onGestureSingleTap')).toHaveLength(1);
});

test('pinching changes the note size, and ends even if the system cancels the touch', async () => {
  const pinch = (endType: 'pointerup' | 'pointercancel', endX: number) =>
    page.getByTestId('score-view').evaluate(
      (view, [end, x]) => {
        // Two pointers with different ids stand for two fingers. The events are made in the page,
        // because the mouse of the test has a single pointer.
        const dispatchPointer = (type: string, pointerId: number, clientX: number) =>
          view.dispatchEvent(new PointerEvent(type, { pointerId, clientX, clientY: 300, bubbles: true }));
        dispatchPointer('pointerdown', 1, 100);
        dispatchPointer('pointerdown', 2, 200);
        dispatchPointer('pointermove', 2, x);
        dispatchPointer(end, 2, x);
        dispatchPointer(end, 1, 100);
      },
      [endType, endX] as const,
    );
  await clearEvents();
  // The distance between the fingers grows from 100 to 150, which is a factor of 1.5.
  await pinch('pointerup', 250);
  await expect.poll(() => getPayloads('onNoteSizeChanged')).toEqual([{ noteSize: 18 }]);
  // The distance changes by a single pixel here, and the pointers are cancelled instead of lifted.
  // The zoom still has to end, or the view would go on waiting for the fingers.
  await pinch('pointercancel', 201);
  expect((await getEventNames()).filter((name) => name.startsWith('onZoom'))).toEqual([
    'onZoomStart',
    'onZoomEnd',
    'onZoomStart',
    'onZoomEnd',
  ]);
  expect(await getPayloads('onGestureSingleTap')).toEqual([]);
});

test('while the page scrolls and is laid out again, a swipe still turns it, but a pinch doesn’t', async () => {
  await page.evaluate(() => playground.set({ coveredHeight: 400 }));
  // Touches sent through the browser's protocol are handled like real ones, so they can scroll the
  // page. Events dispatched in the page can't do that.
  const cdp = await page.context().newCDPSession(page);
  const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd', ...points: [x: number, y: number][]) =>
    cdp.send('Input.dispatchTouchEvent', { type, touchPoints: points.map(([x, y], id) => ({ x, y, id })) });
  // One finger moves up by 30 pixels, so the browser starts to scroll. The finger stays down while
  // the new note size lays the pages out again.
  async function startScrolling(newNoteSize: number) {
    await clearEvents();
    await touch('touchStart', [300, 500]);
    await touch('touchMove', [300, 480]);
    await touch('touchMove', [300, 470]);
    await page.evaluate((size) => playground.module.setNoteSize(size), newNoteSize);
  }
  await startScrolling(14);
  // The same finger now moves 200 pixels to the left, which still has to count as a swipe.
  await touch('touchMove', [100, 470]);
  await touch('touchEnd');
  await expect.poll(getEventNames).toContain('onSwipeLeft');

  await startScrolling(12);
  // The first finger stays where it was, and a second one joins it.
  await touch('touchStart', [300, 470], [350, 480]);
  // The first finger alone moves 250 pixels to the left, far enough for a swipe. It must not count
  // as one, because two fingers are down.
  await touch('touchMove', [50, 470], [380, 480]);
  await touch('touchEnd');
  // The new layout emits these two events itself, so they say nothing about the gesture.
  const gestures = (await getEventNames()).filter((name) => !['onNoteSizeChanged', 'onChangePage'].includes(name));
  expect(gestures).toEqual(['onTouchStart', 'onTouchEnd']);
  await page.evaluate(() => playground.set({ coveredHeight: 0 }));
});

test('the end of a loop can be dragged even while pages are being laid out, and playback stays within the loop', async () => {
  await page.getByLabel('Loop').check();
  const handles = page.locator('.score-handle:visible');
  const { x, y, height } = (await handles.last().boundingBox())!;
  await clearEvents();
  await page.mouse.move(x + 22, y + height / 2);
  await page.mouse.down();
  // Lay the pages out while the handle is held. The drag has to go on with the new positions.
  await page.evaluate(() => playground.module.setNoteSize(14));
  // Measure only now, because the new note size has moved the bars.
  const firstBox = (await handles.first().boundingBox())!;
  await page.mouse.move(firstBox.x + 40, firstBox.y + height / 2, { steps: 5 });
  await page.mouse.up();
  // Dragging reports the new loop once, at the release, and not at each step.
  expect(await getPayloads('onLoopRegionChanged')).toEqual([{}]);

  await page.evaluate(() => playground.module.setCurrentSecond(1.5, true, true));
  await playOrPause();
  const getPositions = async () =>
    (await getPayloads('EventOnPlaybackPositionChanged')).map(({ playbackSecond }) => playbackSecond as number);
  // Counts how often the position is lower than the one before, which happens at each return to
  // the start. The positions 1.2, 1.6 and 0.1 give one. The first position is compared with 0 and
  // never counts.
  await expect
    .poll(async () => (await getPositions()).filter((sec, i, all) => sec < (all[i - 1] ?? 0)).length)
    .toBeGreaterThan(1);
  // The loop ends before 2 seconds, so no position may go beyond that. The status must stay at 0
  // too, because a return to the start isn't a stop.
  expect(Math.max(...(await getPositions()))).toBeLessThan(2);
  expect(await getStatuses()).toEqual([0]);
});

/**
 * The style holds the place and the size of each box. The same score in the same layout gives the
 * same text, so comparing it is enough.
 */
const getLoopBoxes = () =>
  page.locator('.score-region').evaluateAll((boxes) => boxes.map((box) => box.getAttribute('style')));

test('a loop keeps its bars if another view shows the same score in between', async () => {
  // Move away from the start first, so that the loop begins at other bars than it would in a score
  // that was just opened.
  await page.evaluate(() => playground.module.setCurrentSecond(5, true, true));
  await page.evaluate(() => playground.set({ isEnabledLoop: true }));
  const boxes = await getLoopBoxes();
  // The first new view has no loop at all, and the second one has it again. The bars must not be
  // forgotten in between.
  for (const isEnabledLoop of [false, true]) {
    await page.evaluate((isOn) => {
      playground.set(null);
      playground.set({ isEnabledLoop: isOn });
    }, isEnabledLoop);
    await openSample('study');
  }
  expect(await getLoopBoxes()).toEqual(boxes);
});

test('a loop keeps its bars if another score with a loop of its own is open in between', async () => {
  await page.evaluate(() => playground.module.setCurrentSecond(5, true, true));
  await page.evaluate(() => playground.set({ isEnabledLoop: true }));
  const boxes = await getLoopBoxes();
  await clearEvents();
  await page.evaluate(async () => {
    const uri = '/device/tmp/other.vlpz';
    // Store the other score as a file of its own, so that it is opened from its own path and not
    // in place of the first one.
    await __device.files.put(uri, playground.createSampleFile('short'));
    playground.set(null);
    playground.set({ isEnabledLoop: true, source: { uri, format: 'VELLORA_ANY' } });
  });
  await expect.poll(getEventNames).toContain('onNoteSizeChanged');
  // Wait until the other score shows its own loop, or it couldn't have replaced the first one yet.
  await expect(page.locator('.score-region')).not.toHaveCount(0);
  await page.evaluate(() => {
    playground.set(null);
    playground.set({ isEnabledLoop: true });
  });
  await openSample('study');
  expect(await getLoopBoxes()).toEqual(boxes);
});

test('exporting a score twice while it is loading only saves and reports one PDF', async () => {
  await clearEvents();
  await page.evaluate(async () => {
    await playground.open(playground.createSampleFile('study'));
    const startExport = () => playground.module.exportPdf('file:///device/caches/Study.pdf');
    // Both exports are requested before the score has loaded, so they have to wait for it and
    // share one result.
    await Promise.all([startExport(), startExport()]);
  });
  const result = { success: true, path: '/device/caches/Study.pdf' };
  await expect.poll(() => getPayloads('onExportPdf')).toEqual([result]);
  expect(await page.evaluate(() => __device.files.read('/device/caches/Study.pdf'))).toMatch(/^%PDF-/);
  await page.evaluate(() => playground.module.setNoteSize(14)); // waits until the worker has finished its earlier tasks
  // A second export would have been finished by now, because the worker has done its earlier
  // tasks. So there is still just one report.
  expect(await getPayloads('onExportPdf')).toEqual([result]);
});

test('two scores that are exported at the same time both get all their pages', async () => {
  await clearEvents();
  const pageCounts = await page.evaluate(async () => {
    const { events, module, openPdf, createSampleFile } = playground;
    const paths = ['long', 'study'].map((name) => `/device/caches/${name}.pdf`);
    // The second score is opened right after the export of the first one was requested. An export
    // that used the score that is currently open would mix up the pages.
    for (const [i, name] of (['long', 'study'] as const).entries()) {
      await playground.open(createSampleFile(name));
      await module.exportPdf(paths[i]!);
    }
    // Open the files only after both exports have been reported, when they are complete.
    while (events.filter(({ name }) => name === 'onExportPdf').length < 2) await new Promise(requestAnimationFrame);
    return Promise.all(paths.map(async (path) => (await openPdf(path)).pageCount));
  });
  expect(pageCounts).toEqual([15, 2]);
});

test('a PDF page that was scanned as a JPEG 2000 picture isn’t blank', async () => {
  const color = await page.evaluate(async () => {
    // A black square.
    const image = atob(
      '/0//UQApAAAAAAAIAAAACAAAAAAAAAAAAAAACAAAAAgAAAAAAAAAAAABDwEB/1IADAAAAAEAAAQEAAH/XAAEQID/kAAKAAAAAAAXAAH/k9/4kCgRUFSjcf/Z',
    );
    // The position in this list gives each object its number: the first is 1, so "5 0 R" refers to
    // the picture at the end. Don't change the order without changing the references.
    const objects = [
      '<</Type/Catalog/Pages 2 0 R>>',
      '<</Type/Pages/Count 1/Kids[3 0 R]>>',
      '<</Type/Page/Parent 2 0 R/MediaBox[0 0 8 8]/Contents 4 0 R/Resources<</XObject<</Scan 5 0 R>>>>>>',
      '<</Length 24>>stream\n8 0 0 8 0 0 cm /Scan Do \nendstream',
      `<</Subtype/Image/Width 8/Height 8/Filter/JPXDecode/Length ${image.length}>>stream\n${image}\nendstream`,
    ];
    const text = objects.map((object, i) => `${i + 1} 0 obj\n${object}\nendobj\n`).join('');
    // Turns each character into one byte. An encoder for UTF-8 would write two bytes for
    // characters above 127 and destroy the picture.
    const bytes = Uint8Array.from(`%PDF-1.5\n${text}trailer\n<</Root 1 0 R>>`, (letter) => letter.charCodeAt(0));
    await __device.files.put('/device/caches/scan.pdf', bytes);
    const canvas = document.createElement('canvas');
    document.body.append(canvas);
    const pdf = await playground.openPdf('/device/caches/scan.pdf');
    // `draw` tells through a callback when it is done, so wrap it in a promise. Reading the canvas
    // earlier could find it empty.
    await new Promise<void>((resolve) => void pdf.draw(1, canvas, resolve));
    canvas.remove();
    // Reads one pixel in the middle, as red, green, blue and opacity. A blank page would not be
    // opaque black there.
    return [...canvas.getContext('2d')!.getImageData(canvas.width / 2, canvas.height / 2, 1, 1).data];
  });
  expect(color).toEqual([0, 0, 0, 255]);
});

test('a device with Times New Roman or Liberation Serif downloads no font for a score', async ({ page: otherPage }) => {
  const fontUrls: string[] = [];
  // Listen before the page is opened, so that no early request is missed.
  otherPage.on('request', (request) => request.url().includes('tinos') && fontUrls.push(request.url()));
  await otherPage.goto('/engine/platform/engine/playground.html');
  // A font with only local sources loads if the device has one of them, and fails otherwise. No
  // request is made for it.
  const hasFont = await otherPage.evaluate(() =>
    new FontFace('Installed', 'local("Times New Roman"), local("Liberation Serif")').load().then(
      () => true,
      () => false,
    ),
  );
  test.skip(!hasFont, 'This device has neither font.');
  await expect(otherPage.locator('.score-sheet text').first()).toBeVisible();
  // Fonts are loaded when a text needs them, so a text has to be visible first. After this wait, a
  // download that it caused is in the list.
  await otherPage.evaluate(() => document.fonts.ready);
  expect(fontUrls).toEqual([]);
});

test('additional fonts are loaded from the device, except for broken ones', async () => {
  const families = await page.evaluate(async () => {
    const font = new Uint8Array(await (await fetch('/assets/fonts/onest-latin-400-normal.woff2')).arrayBuffer());
    const list = ['Good', 'Broken'].map((family) => ({ file: family, family, bold: false, italic: false, size: 1 }));
    await __device.files.put('/device/documents/fonts/Good', font);
    // The list names this file like the good one, but it holds plain text. It must neither be
    // added nor keep the good font from loading.
    await __device.files.put('/device/documents/fonts/Broken', 'nothing');
    await __device.files.put('/device/documents/fonts/fontslist.json', JSON.stringify(list));
    await playground.module.tryLoadingAdditionalFonts();
    return [...document.fonts].map(({ family }) => family);
  });
  expect(families).toContain('Good');
  expect(families).not.toContain('Broken');
});

test('a score plays with a newly selected soundfont, and a broken soundfont doesn’t stop the sound', async () => {
  const results = await page.evaluate(async () => {
    const { output } = playground.engine.sound!;
    const uri = '/device/caches/soundfonts/hqsf.sf2';
    const font = new Uint8Array(await (await fetch('/assets/default_font.sf2')).arrayBuffer());
    const samples = new Float32Array(2048);
    const waitForSound = async () => {
      // Reads the output until a sample reaches 0.01. If the sound never comes, the loop goes on
      // until the time limit ends the test.
      do {
        await new Promise((resolve) => setTimeout(resolve, 20));
        output.getFloatTimeDomainData(samples);
      } while (Math.max(...samples) < 0.01);
      return true;
    };
    const hasFailed = () => playground.events.some(({ name }) => name === 'onSoundFontLoadFailed');
    await __device.files.put(uri, font);
    playground.set({ soundFont: { enabled: true, type: 2, uri }, play: { status: true } });
    // Wait for the new soundfont, so that the sound measured next isn't taken before it has
    // loaded.
    await playground.engine.sound!.useSoundFont(uri);
    const isPlaying = await waitForSound();
    const hasFailedEarly = hasFailed();
    await __device.files.put(uri, 'no soundfont');
    // Switch the soundfont off and on again. The path is the same as before, so otherwise nothing
    // in the settings would change and the broken file might not be read.
    playground.set({ soundFont: { enabled: false } });
    playground.set({ soundFont: { enabled: true, type: 2, uri } });
    while (!hasFailed()) await new Promise((resolve) => setTimeout(resolve, 20));
    // The last entry is measured after the failure, so it shows that the score still sounds.
    return [isPlaying, hasFailedEarly, await waitForSound()];
  });
  expect(results).toEqual([true, false, true]);
  await page.evaluate(() => playground.set({ play: { status: false }, soundFont: { enabled: false } }));
});

test('playback waits until a newly selected soundfont has loaded', async () => {
  const order = await page.evaluate(async () => {
    const { engine, module, set } = playground;
    const { synth } = engine.sound!;
    const order: string[] = [];
    const uri = '/device/caches/soundfonts/slow.sf2';
    await __device.files.put(uri, new Uint8Array(await (await fetch('/assets/default_font.sf2')).arrayBuffer()));
    // The replacement on this one object hides the method of its class. It waits half a second and
    // then calls the real method, so playback that doesn't wait would be recorded first.
    synth.loadBank = async (bank) => {
      await new Promise((resolve) => setTimeout(resolve, 500));
      await Object.getPrototypeOf(synth).loadBank.call(synth, bank);
      order.push('read');
    };
    const listener = module.addListener('EventOnPlaybackStatusChanged', () => order.push('playing'));
    set({ soundFont: { enabled: true, type: 2, uri }, play: { status: true } });
    while (order.length < 2) await new Promise((resolve) => setTimeout(resolve, 20));
    listener.remove();
    // Deleting the replacement brings the method of the class back for later use of the shared
    // page.
    Reflect.deleteProperty(synth, 'loadBank');
    return order;
  });
  expect(order).toEqual(['read', 'playing']);
  await page.evaluate(() => playground.set({ play: { status: false }, soundFont: { enabled: false } }));
});
