import { markTipsAsSeen } from '../knownDevice.mjs';
import { createMeasurement, newPhonePage, scoreRowSelector as row } from './benchHelpers.mjs';

const manyScores = 100;

/** From the tap on a score to its notes, and what the page keeps of the scores that were open. */
export default async function benchScores(browser, address) {
  const page = await newPhonePage(browser);
  await page.addInitScript(markTipsAsSeen);
  await page.goto(address);
  await page.waitForSelector(row);
  // The first score finds the engine warm, as after a look at the list.
  await page.waitForTimeout(5000);

  const heap = await page.context().newCDPSession(page);
  /** The engine keeps the last score, long or short: so it is the same one each time. */
  async function getMemory() {
    await openScore(page, 0);
    // The record for tests fills up to its bound over some 200 scores, with 2.5 MB: it would hide what never stops.
    await page.evaluate(() => __device.clearCalls());
    await heap.send('HeapProfiler.collectGarbage');
    const { usedSize } = await heap.send('Runtime.getHeapUsage');
    return { MB: usedSize / 1e6, elements: await page.locator('*').count() };
  }

  const fresh = [];
  const cached = [];
  for (let index = 0; index < 5; index++) {
    fresh.push(await openScore(page, index));
    cached.push(await openScore(page, index));
  }
  const before = await getMemory();
  for (let index = 5; index < 5 + manyScores; index++) await openScore(page, index);
  const after = await getMemory();
  await page.close();

  const note = `the slowest of ${fresh.length}`;
  return [
    createMeasurement('Tap to notes, fresh', Math.max(...fresh), { limit: 1500, note }),
    createMeasurement('Tap to notes, from the cache', Math.max(...cached), { limit: 800, note }),
    createMeasurement(`Memory after ${manyScores} more scores, against before`, after.MB / before.MB, {
      unit: '×',
      digits: 2,
      limit: 1.2,
      note: `${after.MB.toFixed(1)} MB against ${before.MB.toFixed(1)} MB`,
    }),
    createMeasurement('Elements in the page', after.elements, { unit: '', note: `before ${before.elements}` }),
  ];
}

/** Taps the list's score of that index and leaves it again; returns the ms until its notes stood. */
async function openScore(page, index) {
  const time = await page.evaluate(
    async ([selector, position]) => {
      const frame = () => new Promise(requestAnimationFrame);
      const find = () => [...document.querySelectorAll(selector)];
      const list = document.querySelector('[data-testid="Explore score"]');
      const { offsetHeight } = find()[0].parentElement;
      // Rows have their places within the block that follows the list's header.
      const getPlace = (element) => element.parentElement.offsetParent.offsetTop;
      const isWanted = (element) => Math.abs(getPlace(element) - position * offsetHeight) < 2;
      // The list grows as its end comes near.
      while (!find().some(isWanted)) {
        list.scrollTop = position * offsetHeight;
        await frame();
      }
      const began = performance.now();
      find().find(isWanted).click();
      while (!document.querySelector('.score-sheet svg')) {
        if (performance.now() - began > 60_000) throw new Error(`Score ${position} of the list doesn't open.`);
        await frame();
      }
      return performance.now() - began;
    },
    [row, index],
  );
  // A dialog that asks for a review may lie over it.
  await page.getByTestId('Score back').dispatchEvent('click');
  await page.waitForFunction(() => !document.querySelector('.score-sheet'));
  return time;
}
