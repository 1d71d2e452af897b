/** A watching debugger slows the start down, a big app's more than a small one's: it comes when all is over. */
const undisturbed = 1000;
const paint = `new Promise((done) => {
  const tell = (list) => list.getEntriesByName('first-contentful-paint').forEach(({ startTime }) => done(startTime));
  new PerformanceObserver(tell).observe({ type: 'paint', buffered: true });
})`;
const desk = { width: 1024, height: 768 };

/** Milliseconds until a page of this width shows something, with nothing in the browser's cache. */
export async function timeFirstScreen(browser, url) {
  const cdp = await browser.newBrowserCDPSession();
  const { browserContextId } = await cdp.send('Target.createBrowserContext');
  const { targetId } = await cdp.send('Target.createTarget', { url, browserContextId, ...desk });
  await new Promise((done) => setTimeout(done, undisturbed));

  const { sessionId } = await cdp.send('Target.attachToTarget', { targetId });
  const time = await evaluate(cdp, sessionId, paint);
  await cdp.send('Target.disposeBrowserContext', { browserContextId });
  await cdp.detach();
  return time;
}

async function evaluate(cdp, sessionId, expression) {
  const answer = new Promise((resolve) =>
    cdp.once('Target.receivedMessageFromTarget', ({ message }) => resolve(JSON.parse(message))),
  );
  const message = JSON.stringify({ id: 1, method: 'Runtime.evaluate', params: { expression, awaitPromise: true } });
  await cdp.send('Target.sendMessageToTarget', { sessionId, message });
  return (await answer).result.result.value;
}
