import { markAsKnownDevice } from '../knownDevice.mjs';
import { createMeasurement, median } from './benchHelpers.mjs';

/** Wide, since a phone plays its start animation first, whatever follows. */
const viewport = { width: 1024, height: 768 };
const welcome = '[data-testid="Login with email button"]';
const browse = '[data-testid=BrowseMain]';
const tourFile =
  /Tour(Install|Update)Screen|ScreenNotifications|\/Steps-|tour_first|fancyNote|animation-background|push_notif|say_thanks/;

/** A visit with nothing in the browser's cache, until the frame that shows this element. */
async function visit(browser, address, selector) {
  const page = await browser.newPage({ viewport });
  if (selector === browse) await page.addInitScript(markAsKnownDevice);
  await page.addInitScript((wanted) => {
    window.stands = new Promise((done) => {
      const observer = new MutationObserver(() => {
        if (!document.querySelector(wanted)) return;
        observer.disconnect();
        requestAnimationFrame(() => setTimeout(() => done(performance.now())));
      });
      observer.observe(document, { childList: true, subtree: true });
    });
  }, selector);
  await page.goto(address);
  return { page, time: await page.evaluate(() => window.stands) };
}

/** In turns, so that both meet the same machine. */
async function benchWelcome(browser, address) {
  const times = { [welcome]: [], [browse]: [] };
  for (let i = 0; i < 15; i++) {
    for (const selector of [welcome, browse]) {
      const { page, time } = await visit(browser, address, selector);
      times[selector].push(time);
      await page.close();
    }
  }
  const [first, known] = [median(times[welcome]), median(times[browse])];
  const note = `${Math.round(first)} ms against ${Math.round(known)} ms`;
  return createMeasurement("The welcome, against the Browse tab's first screen", first / known, {
    unit: '×',
    digits: 2,
    limit: 1.1,
    note,
  });
}

/** Also what the app loads a little after its first screen. */
async function countTourFiles(browser, address, selector) {
  const { page } = await visit(browser, address, selector);
  await page.waitForTimeout(3000);
  const files = await page.evaluate(() => performance.getEntriesByType('resource').map(({ name }) => name));
  await page.close();
  return new Set(files.filter((file) => tourFile.test(file))).size;
}

export default async function benchTour(browser, address) {
  const ofNewcomer = await countTourFiles(browser, address, welcome);
  if (!ofNewcomer) throw new Error("The tour's files go by other names");
  return [
    await benchWelcome(browser, address),
    createMeasurement("The tour's files loaded by a device past it", await countTourFiles(browser, address, browse), {
      unit: '',
      limit: 0,
      note: `a newcomer loads ${ofNewcomer}`,
    }),
  ];
}
