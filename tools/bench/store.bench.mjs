import { buildPage } from '../buildPage.mjs';
import { figure } from './figures.mjs';

/** What an action costs with the whole state in place and 1,000 components reading from it. */
export default async function benchStore(browser, address) {
  const page = await browser.newPage();
  await page.goto(address + (await buildPage('src/root/speed/index.html', 'store')));
  await page.waitForFunction(() => document.querySelectorAll('#root div').length > 1000);
  const ms = await page.evaluate(measureAction);
  await page.close();
  return [figure('An action that nobody reads', ms, { digits: 2, limit: 0.2 })];
}

/** In the page. By the hundred, as the clock is coarse; the quickest counts, as a busy machine only adds to it. */
function measureAction() {
  const { dispatch } = __device.app.store;
  const times = Array.from({ length: 200 }, () => {
    const began = performance.now();
    for (let i = 0; i < 100; i++) dispatch({ type: 'modules/search/setIsEndEditing', payload: i % 2 === 0 });
    return (performance.now() - began) / 100;
  });
  return Math.min(...times);
}
