/**
 * Lets failed requests wait until it's certain that the page stays open. When a browser closes a page, it aborts all
 * requests, and the page must not handle that as an error.
 */

/**
 * If the page is still open this many ms after `beforeunload`, it's assumed to stay open. A link that only starts a
 * download also fires this event, and some browsers abort requests even then.
 */
const unloadTimeout = 5000;

let unloadCanceled: Promise<unknown> = Promise.resolve();
const page = globalThis.window as Window | undefined;
page?.addEventListener('beforeunload', () => {
  unloadCanceled = new Promise((resolve) => setTimeout(resolve, unloadTimeout));
});
page?.addEventListener('pagehide', () => {
  unloadCanceled = new Promise((resolve) => page.addEventListener('pageshow', resolve, { once: true }));
});

export const waitWhilePageUnloads = () => unloadCanceled;
