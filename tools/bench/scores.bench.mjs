import { markTipsAsSeen } from '../knownDevice.mjs';
import { createBenchmarkResult, median, openPhonePage, scoreRowSelector } from './benchHelpers.mjs';

const scoreCount = 100;

/** Measures the time from tapping a score to the next frame and to its notes, and the memory that closed scores leave. */
export default async function benchScores(browser, address) {
  const page = await openPhonePage(browser);
  await page.addInitScript(markTipsAsSeen);
  await page.goto(address);
  await page.waitForSelector(scoreRowSelector);
  // Give the engine time to load. Usually, it loads while the user looks at the list.
  await page.waitForTimeout(5000);

  const cdp = await page.context().newCDPSession(page);
  /** Opens the same score before each measurement, because the engine keeps the last one in memory. */
  async function measureMemory() {
    await openScore(page, 0);
    // Clear the calls that are recorded for tests. They take up to 2.5 MB, which could hide a real leak.
    await page.evaluate(() => __device.clearCalls());
    await cdp.send('HeapProfiler.collectGarbage');
    const { usedSize } = await cdp.send('Runtime.getHeapUsage');
    return { MB: usedSize / 1e6, elements: await page.locator('*').count() };
  }

  const uncachedTimes = [];
  const cachedTimes = [];
  for (let index = 0; index < 5; index++) {
    uncachedTimes.push(await openScore(page, index));
    cachedTimes.push(await openScore(page, index));
  }
  const frameTimes = await measureFrameTimes(page, cdp);
  const memoryBefore = await measureMemory();
  for (let index = 5; index < 5 + scoreCount; index++) await openScore(page, index);
  const memoryAfter = await measureMemory();
  await page.close();

  const note = `slowest of ${uncachedTimes.length}`;
  return [
    createBenchmarkResult('From tapping a score to the next frame, slow phone', median(frameTimes), {
      limit: 300,
      note: `median of ${frameTimes.length}, slowest ${Math.max(...frameTimes)} ms`,
    }),
    createBenchmarkResult('From tapping a score to its notes, first time', Math.max(...uncachedTimes), {
      limit: 1500,
      note,
    }),
    createBenchmarkResult('From tapping a score to its notes, cached', Math.max(...cachedTimes), { limit: 800, note }),
    createBenchmarkResult(
      `Memory after ${scoreCount} more scores, compared to before`,
      memoryAfter.MB / memoryBefore.MB,
      {
        unit: '×',
        digits: 2,
        limit: 1.2,
        note: `${memoryAfter.MB.toFixed(1)} MB vs. ${memoryBefore.MB.toFixed(1)} MB`,
      },
    ),
    createBenchmarkResult('Elements in the page', memoryAfter.elements, {
      unit: '',
      note: `${memoryBefore.elements} before`,
    }),
  ];
}

/** Opens a score several times on a processor that is four times slower. Returns the times in ms until the next frame. */
async function measureFrameTimes(page, cdp) {
  // By now, the app has asked for a review. The question would cover the list.
  await page.getByTestId('device-review-later').click();
  await cdp.send('Emulation.setCPUThrottlingRate', { rate: 4 });
  const times = [];
  for (let i = 0; i < 7; i++) {
    const timePromise = page.evaluate(waitForFrameAfterClick);
    await page.locator(scoreRowSelector).first().click();
    times.push(await timePromise);
    await page.waitForSelector('.score-sheet svg');
    await closeScore(page);
    await page.waitForTimeout(1000);
  }
  await cdp.send('Emulation.setCPUThrottlingRate', { rate: 1 });
  return times;
}

/** Resolves to the time in ms from the next click to the frame after it. */
const waitForFrameAfterClick = () =>
  new Promise((resolve) => {
    const observer = new PerformanceObserver((list) => {
      const [click] = list.getEntriesByName('click');
      if (click) resolve(click.duration);
    });
    observer.observe({ type: 'event', durationThreshold: 16 });
  });

/** Opens and closes the score at an index of the list. Returns the time in ms until its notes are shown. */
async function openScore(page, index) {
  const time = await page.evaluate(
    async ([selector, position]) => {
      const waitForFrame = () => new Promise(requestAnimationFrame);
      const findRows = () => [...document.querySelectorAll(selector)];
      const list = document.querySelector('[data-testid="Explore score"]');
      const { offsetHeight } = findRows()[0].parentElement;
      // Positions of rows are relative to the block below the list's header.
      const getTop = (element) => element.parentElement.offsetParent.offsetTop;
      const isTarget = (element) => Math.abs(getTop(element) - position * offsetHeight) < 2;
      // The list only loads more rows near its end.
      while (!findRows().some(isTarget)) {
        list.scrollTop = position * offsetHeight;
        await waitForFrame();
      }
      const startTime = performance.now();
      findRows().find(isTarget).click();
      while (!document.querySelector('.score-sheet svg')) {
        if (performance.now() - startTime > 60_000) throw new Error(`Score ${position} of the list doesn't open.`);
        await waitForFrame();
      }
      return performance.now() - startTime;
    },
    [scoreRowSelector, index],
  );
  await closeScore(page);
  return time;
}

async function closeScore(page) {
  // Dispatch the click directly, because a dialog that asks for a review may cover the button.
  await page.getByTestId('Score back').dispatchEvent('click');
  await page.waitForFunction(() => !document.querySelector('.score-sheet'));
}
