import { createBenchmarkResult, median, openPhonePage } from './benchHelpers.mjs';

const cardSelector = '[data-testid=course-card] [role=button]';
const rounds = 5;
/** Time in ms for which a lesson plays. Long enough for the player to send its progress twice. */
const watchTime = 11_000;

/** Measures how long a course takes to open, and what is rendered while a lesson plays. */
export default async function benchCourses(browser, address) {
  const firstFrameTimes = [];
  let earlyDownloadCount = 0;
  let renderCounts;
  // Each round starts with an empty cache, so that it includes loading the code of the course screen.
  for (let round = 1; round <= rounds; round++) {
    const page = await openCatalogue(browser, address);
    earlyDownloadCount += await page.evaluate(
      () => performance.getEntriesByType('resource').filter(({ name }) => name.includes('/code/hls')).length,
    );
    firstFrameTimes.push(await page.evaluate(timeFirstFrame, cardSelector));
    if (round === rounds) renderCounts = await countRenders(page);
    await page.close();
  }

  return [
    createBenchmarkResult('From tapping a course to its first video frame', median(firstFrameTimes), {
      limit: 1200,
      note: `median of ${rounds}, slowest ${Math.max(...firstFrameTimes).toFixed(0)} ms`,
    }),
    createBenchmarkResult(
      'Components rendered outside the controls while playing',
      renderCounts.inside ? renderCounts.outside : NaN,
      {
        unit: '',
        limit: 0,
        note: `in ${watchTime / 1000} s`,
      },
    ),
    createBenchmarkResult('Components rendered in the hidden controls meanwhile', renderCounts.inside, {
      unit: '',
      limit: 1000,
    }),
    createBenchmarkResult('Downloads of the streaming library before a lesson', earlyDownloadCount, {
      unit: '',
      limit: 0,
    }),
  ];
}

async function openCatalogue(browser, address) {
  const page = await openPhonePage(browser);
  const session = await (await page.request.post(`${address}/__test/session`, { data: { user: 5 } })).json();
  await page.addInitScript(({ token, refresh_token: refreshToken }) => {
    localStorage.setItem('kv/default/currentUserId', '5');
    localStorage.setItem('kv/5-persist/auth_modules', JSON.stringify({ token, refreshToken, user: { id: 5 } }));
  }, session);
  await page.addInitScript(watchRenders);
  await page.goto(`${address}/?link=vellora://courses`);
  await page.waitForSelector(cardSelector);
  // Wait a while, like a user who looks at the carousels.
  await page.waitForTimeout(2000);
  return page;
}

function timeFirstFrame(selector) {
  const startTime = performance.now();
  document.querySelector(selector).click();
  return new Promise((resolve) => addEventListener('loadeddata', () => resolve(performance.now() - startTime), true));
}

/** Counts rendered components by acting as React's developer tools, which are notified of each commit. */
function watchRenders() {
  const performedWorkFlag = 1;
  function countComponents(fiber, isParentInControls) {
    for (let child = fiber.child; child; child = child.sibling) {
      const isInControls = isParentInControls || child.memoizedProps?.testID === 'lesson-controls';
      // The component of the controls has no test id itself. It's the parent of the view that has it.
      const rendersControls = child.child?.memoizedProps?.testID === 'lesson-controls';
      if (child.flags & performedWorkFlag)
        window.renderCounts[isInControls || rendersControls ? 'inside' : 'outside']++;
      if (child.child !== child.alternate?.child) countComponents(child, isInControls);
    }
  }
  window.__REACT_DEVTOOLS_GLOBAL_HOOK__ = {
    supportsFiber: true,
    inject: () => 1,
    onCommitFiberRoot: (_, { current }) => window.renderCounts && countComponents(current, false),
  };
}

async function countRenders(page) {
  // By then, the controls are hidden.
  await page.waitForFunction(() => document.querySelector('video').currentTime > 5);
  await page.evaluate(() => void (window.renderCounts = { inside: 0, outside: 0 }));
  await page.waitForTimeout(watchTime);
  return page.evaluate(() => window.renderCounts);
}
