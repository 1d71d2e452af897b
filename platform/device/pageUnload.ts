/**
 * A browser breaks off a page's requests when it closes the page, and the page may still hear of that. It's nobody's
 * refusal: such a failure counts only once the page is sure to stay.
 */

/** In ms. Some browsers do it as soon as they are told to leave, which may lead to a mere download. */
const longestGoodbye = 5000;

let staying: Promise<unknown> = Promise.resolve();
const page = globalThis.window as Window | undefined;
page?.addEventListener('beforeunload', () => {
  staying = new Promise((stay) => setTimeout(stay, longestGoodbye));
});
page?.addEventListener('pagehide', () => {
  staying = new Promise((stay) => page.addEventListener('pageshow', stay, { once: true }));
});

export const waitWhilePageUnloads = () => staying;
