import { buildSeparatePage } from '../buildSeparatePage.mjs';
import { createBenchmarkResult } from './benchHelpers.mjs';

/** Times an action and an analytics event, with the app's whole state and 1,000 components that read it. */
export default async function benchStore(browser, address) {
  const page = await browser.newPage();
  await page.goto(address + (await buildSeparatePage('src/root/speed/index.html', 'store')));
  await page.waitForFunction(() => document.querySelectorAll('#root div').length > 1000);
  const [actionTime, eventTime] = await page.evaluate(measureCalls);
  await page.close();
  return [
    createBenchmarkResult('Action whose value no component reads', actionTime, { digits: 2, limit: 0.2 }),
    createBenchmarkResult('Analytics event with all its fields', eventTime, { digits: 2, limit: 0.2 }),
  ];
}

/** Runs in the page. Times 100 calls together, because the clock is coarse, and returns the fastest of many rounds. */
function measureCalls() {
  const { reportEvent, store } = __device.app;
  const timeCall = (call, rounds) => {
    const times = Array.from({ length: rounds }, () => {
      const startTime = performance.now();
      for (let i = 0; i < 100; i++) call(i);
      return (performance.now() - startTime) / 100;
    });
    return Math.min(...times);
  };
  return [
    timeCall((i) => store.dispatch({ type: 'modules/search/setIsEndEditing', payload: i % 2 === 0 }), 200),
    timeCall((value) => reportEvent('Score Click', { value }), 20),
  ];
}
