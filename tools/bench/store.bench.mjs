import { buildPage } from '../buildPage.mjs';
import { createMeasurement } from './benchHelpers.mjs';

/** What an action and an event cost with the whole state in place and 1,000 components reading from it. */
export default async function benchStore(browser, address) {
  const page = await browser.newPage();
  await page.goto(address + (await buildPage('src/root/speed/index.html', 'store')));
  await page.waitForFunction(() => document.querySelectorAll('#root div').length > 1000);
  const [action, event] = await page.evaluate(measureCalls);
  await page.close();
  return [
    createMeasurement('An action that nobody reads', action, { digits: 2, limit: 0.2 }),
    createMeasurement('An event, with all that it tells', event, { digits: 2, limit: 0.2 }),
  ];
}

/** In the page. By the hundred, as the clock is coarse; the quickest counts, as a busy machine only adds to it. */
function measureCalls() {
  const { reportEvent, store } = __device.app;
  const measure = (call, rounds) => {
    const times = Array.from({ length: rounds }, () => {
      const began = performance.now();
      for (let i = 0; i < 100; i++) call(i);
      return (performance.now() - began) / 100;
    });
    return Math.min(...times);
  };
  return [
    measure((i) => store.dispatch({ type: 'modules/search/setIsEndEditing', payload: i % 2 === 0 }), 200),
    measure((value) => reportEvent('Score Click', { value }), 20),
  ];
}
