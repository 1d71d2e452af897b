import { markAsKnownDevice } from '../knownDevice.mjs';
import { createBenchmarkResult, median } from './benchHelpers.mjs';

/** A desktop window, because phones always show a start animation first. */
const viewport = { width: 1024, height: 768 };
const welcomeSelector = '[data-testid="Login with email button"]';
const browseSelector = '[data-testid=BrowseMain]';
const tourFile =
  /Tour(Install|Update)Screen|ScreenNotifications|\/Steps-|tour_first|fancyNote|animation-background|push_notif|say_thanks/;

/** Opens the app with an empty cache. Returns the page, and the time in ms until it shows the element. */
async function visitApp(browser, address, selector) {
  const page = await browser.newPage({ viewport });
  if (selector === browseSelector) await page.addInitScript(markAsKnownDevice);
  await page.addInitScript((awaitedSelector) => {
    window.appearanceTime = new Promise((resolve) => {
      const observer = new MutationObserver(() => {
        if (!document.querySelector(awaitedSelector)) return;
        observer.disconnect();
        requestAnimationFrame(() => setTimeout(() => resolve(performance.now())));
      });
      observer.observe(document, { childList: true, subtree: true });
    });
  }, selector);
  await page.goto(address);
  return { page, time: await page.evaluate(() => window.appearanceTime) };
}

/** Alternates between the welcome and Browse screens, so that the machine's load affects both equally. */
async function benchWelcome(browser, address) {
  const times = { [welcomeSelector]: [], [browseSelector]: [] };
  for (let i = 0; i < 15; i++) {
    for (const selector of [welcomeSelector, browseSelector]) {
      const { page, time } = await visitApp(browser, address, selector);
      times[selector].push(time);
      await page.close();
    }
  }
  const [welcomeTime, browseTime] = [median(times[welcomeSelector]), median(times[browseSelector])];
  return createBenchmarkResult('Welcome screen, compared to the first Browse screen', welcomeTime / browseTime, {
    unit: '×',
    digits: 2,
    limit: 1.1,
    note: `${Math.round(welcomeTime)} ms vs. ${Math.round(browseTime)} ms`,
  });
}

/** Counts the files of the tour that the app loads with its first screen or within three seconds after it. */
async function countTourFiles(browser, address, selector) {
  const { page } = await visitApp(browser, address, selector);
  await page.waitForTimeout(3000);
  const urls = await page.evaluate(() => performance.getEntriesByType('resource').map(({ name }) => name));
  await page.close();
  return new Set(urls.filter((url) => tourFile.test(url))).size;
}

export default async function benchTour(browser, address) {
  const newUserFileCount = await countTourFiles(browser, address, welcomeSelector);
  if (!newUserFileCount) throw new Error('No file name matches `tourFile`');
  return [
    await benchWelcome(browser, address),
    createBenchmarkResult(
      'Tour files loaded once the tour is finished',
      await countTourFiles(browser, address, browseSelector),
      {
        unit: '',
        limit: 0,
        note: `new users load ${newUserFileCount}`,
      },
    ),
  ];
}
