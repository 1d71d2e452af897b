/**
 * Reloads a page that was open during an update, once it requests code that the server no longer has. This only happens
 * if no service worker has stored the code.
 */

const outdatedBuildKey = 'device/leftBuild';

/** Returns the URL of the app's code, which differs in each build. Other pages, such as a Wi-Fi login, have none. */
const getBuild = (page: Document) => page.querySelector('script[src^="/code/start-"]')?.getAttribute('src');

async function fetchLatestPage() {
  const response = await fetch('/', { cache: 'no-cache' });
  return new DOMParser().parseFromString(await response.text(), 'text/html');
}

/**
 * Returns whether a reload would lose text that the user has typed. Ignores searches, which are quickly typed again,
 * and text that is stored, such as the draft of a comment. Other forms are only open if the app has requested the
 * missing code by itself: to open another screen, the user has to send or close them first.
 */
function hasUnsavedText() {
  const storedText = Object.values(localStorage).join('\n');
  return [...document.querySelectorAll<HTMLInputElement>(':read-write')].some(
    ({ value, enterKeyHint }) => value && enterKeyHint !== 'search' && !storedText.includes(JSON.stringify(value)),
  );
}

async function reloadIfOutdated() {
  const build = getBuild(document);
  const latestBuild = build && getBuild(await fetchLatestPage());
  // Stay if a reload has led back to the same build. This happens if two servers have different builds.
  if (!latestBuild || latestBuild === build || hasUnsavedText() || sessionStorage.getItem(outdatedBuildKey) === build)
    return;
  sessionStorage.setItem(outdatedBuildKey, build);
  location.reload();
}

const failedMessages = new Set<string>();

/**
 * Reloads the page if a code file fails to load for the second time, because Firefox never requests it again. Only does
 * so after a tap: the app also retries by itself when the network is back, and music may be playing then.
 */
async function reloadOnSecondFailure({ message }: Error) {
  const isFirstFailure = !failedMessages.has(message);
  failedMessages.add(message);
  const url = /https?:\S+$/.exec(message)?.[0];
  if (isFirstFailure || !url || !navigator.userActivation?.isActive || hasUnsavedText()) return;
  // Ask the server, because the browser's cache may have this file, but not the page to reload.
  if ((await fetch(url, { cache: 'no-cache' })).ok) location.reload();
}

/** Reloads the page if its code can't be loaded. Offline, the requests above fail as well, so the page stays. */
export function reloadOnStaleBuild() {
  window.addEventListener('vite:preloadError', ({ payload }) => {
    reloadIfOutdated().catch(() => {});
    reloadOnSecondFailure(payload).catch(() => {});
  });
}
