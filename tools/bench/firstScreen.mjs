import { markAsKnownDevice } from '../knownDevice.mjs';

/** Time in ms before the debugger is attached. During the start, it would slow down big apps more than small ones. */
const undisturbed = 1000;
/** Resolves to the time of the first text or picture. The logo that the page shows before the app doesn't count. */
const paint = `new Promise((done) => {
  const tell = (list) => done(list.getEntries()[0].startTime);
  new PerformanceObserver(tell).observe({ type: 'largest-contentful-paint', buffered: true });
})`;
const desk = { width: 1024, height: 768 };

/** Resolves to the time in ms until the first screen, with an empty cache on a device that has finished the tour. */
export async function measureFirstScreenTime(browser, url) {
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

/** Marks the tour as finished, from a page of the same origin that doesn't load the app. */
async function passTour(cdp, browserContextId, url) {
  const { targetId } = await cdp.send('Target.createTarget', { url: 'about:blank', browserContextId });
  const { sessionId } = await cdp.send('Target.attachToTarget', { targetId });
  await call(cdp, sessionId, 'Page.navigate', { url: new URL('/__test/requests', url).href });
  const expression = `(${markAsKnownDevice.toString()})(), localStorage.length`;
  const { result } = await call(cdp, sessionId, 'Runtime.evaluate', { expression });
  if (!result.value) throw new Error("The tour couldn't be marked as finished");
  await cdp.send('Target.closeTarget', { targetId });
}

async function call(cdp, sessionId, method, params) {
  const answer = new Promise((resolve) =>
    cdp.once('Target.receivedMessageFromTarget', ({ message }) => resolve(JSON.parse(message))),
  );
  await cdp.send('Target.sendMessageToTarget', { sessionId, message: JSON.stringify({ id: 1, method, params }) });
  return (await answer).result;
}
