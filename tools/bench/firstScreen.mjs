import { markAsKnownDevice } from '../knownDevice.mjs';

/** Time in ms before the debugger is attached. During the start, it would slow down big apps more than small ones. */
const attachDelay = 1000;
/** Resolves to the time of the first text or picture. The logo that the page shows before the app doesn't count. */
const firstPaintExpression = `new Promise((done) => {
  const onPaint = (list) => done(list.getEntries()[0].startTime);
  new PerformanceObserver(onPaint).observe({ type: 'largest-contentful-paint', buffered: true });
})`;
const windowSize = { width: 1024, height: 768 };

/** Resolves to the time in ms until the first screen, with an empty cache on a device that has finished the tour. */
export async function measureFirstScreenTime(browser, url) {
  const cdp = await browser.newBrowserCDPSession();
  const { browserContextId } = await cdp.send('Target.createBrowserContext');
  await markTourAsFinished(cdp, browserContextId, url);
  const { targetId } = await cdp.send('Target.createTarget', { url, browserContextId, newWindow: true, ...windowSize });
  await new Promise((resolve) => setTimeout(resolve, attachDelay));

  const { sessionId } = await cdp.send('Target.attachToTarget', { targetId });
  const { result } = await sendToTarget(cdp, sessionId, 'Runtime.evaluate', {
    expression: firstPaintExpression,
    awaitPromise: true,
  });
  await cdp.send('Target.disposeBrowserContext', { browserContextId });
  await cdp.detach();
  return result.value;
}

/** Marks the tour as finished, from a page of the same origin that doesn't load the app. */
async function markTourAsFinished(cdp, browserContextId, url) {
  const { targetId } = await cdp.send('Target.createTarget', { url: 'about:blank', browserContextId });
  const { sessionId } = await cdp.send('Target.attachToTarget', { targetId });
  await sendToTarget(cdp, sessionId, 'Page.navigate', { url: new URL('/__test/requests', url).href });
  const expression = `(${markAsKnownDevice.toString()})(), localStorage.length`;
  const { result } = await sendToTarget(cdp, sessionId, 'Runtime.evaluate', { expression });
  if (!result.value) throw new Error("The tour couldn't be marked as finished");
  await cdp.send('Target.closeTarget', { targetId });
}

async function sendToTarget(cdp, sessionId, method, params) {
  const responsePromise = new Promise((resolve) =>
    cdp.once('Target.receivedMessageFromTarget', ({ message }) => resolve(JSON.parse(message))),
  );
  await cdp.send('Target.sendMessageToTarget', { sessionId, message: JSON.stringify({ id: 1, method, params }) });
  return (await responsePromise).result;
}
