import { markAsKnownDevice } from '../knownDevice.mjs';

/** A watching debugger slows the start down, a big app's more than a small one's: it comes when all is over. */
const undisturbed = 1000;
/** The first text or picture. The mark, which the page draws before there is an app, counts as neither. */
const paint = `new Promise((done) => {
  const tell = (list) => done(list.getEntries()[0].startTime);
  new PerformanceObserver(tell).observe({ type: 'largest-contentful-paint', buffered: true });
})`;
const desk = { width: 1024, height: 768 };

/** Milliseconds until a page of this width shows its first screen, on a device past the tour with nothing in its cache. */
export async function timeFirstScreen(browser, url) {
  const cdp = await browser.newBrowserCDPSession();
  const { browserContextId } = await cdp.send('Target.createBrowserContext');
  await passTour(cdp, browserContextId, url);
  const { targetId } = await cdp.send('Target.createTarget', { url, browserContextId, newWindow: true, ...desk });
  await new Promise((done) => setTimeout(done, undisturbed));

  const { sessionId } = await cdp.send('Target.attachToTarget', { targetId });
  const { result } = await call(cdp, sessionId, 'Runtime.evaluate', { expression: paint, awaitPromise: true });
  await cdp.send('Target.disposeBrowserContext', { browserContextId });
  await cdp.detach();
  return result.value;
}

/** Fills the origin's storage from a page that loads nothing of the app. */
async function passTour(cdp, browserContextId, url) {
  const { targetId } = await cdp.send('Target.createTarget', { url: 'about:blank', browserContextId });
  const { sessionId } = await cdp.send('Target.attachToTarget', { targetId });
  await call(cdp, sessionId, 'Page.navigate', { url: new URL('/__test/requests', url).href });
  const expression = `(${markAsKnownDevice.toString()})(), localStorage.length`;
  const { result } = await call(cdp, sessionId, 'Runtime.evaluate', { expression });
  if (!result.value) throw new Error('The device could not be marked as known');
  await cdp.send('Target.closeTarget', { targetId });
}

async function call(cdp, sessionId, method, params) {
  const answer = new Promise((resolve) =>
    cdp.once('Target.receivedMessageFromTarget', ({ message }) => resolve(JSON.parse(message))),
  );
  await cdp.send('Target.sendMessageToTarget', { sessionId, message: JSON.stringify({ id: 1, method, params }) });
  return (await answer).result;
}
