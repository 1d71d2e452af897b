/**
 * Without the service worker, a page that stays open over an update asks for code that is gone, for ever. It makes way for
 * the new build's page instead.
 */

const leftKey = 'device/leftBuild';

/** The app's own code, which each build names anew. No other page has it: the log-in page of a Wi-Fi is no build. */
const getBuild = (page: Document) => page.querySelector('script[src^="/code/start-"]')?.getAttribute('src');

async function readNewestPage() {
  const answer = await fetch('/', { cache: 'no-cache' });
  return new DOMParser().parseFromString(await answer.text(), 'text/html');
}

/**
 * Whether a text would be lost. Comments wait on the device as drafts, and a search is typed again in no time. No press
 * leads from any other form to another screen before its text is sent or given up: only code that comes by itself finds one.
 */
function isWriting() {
  const kept = Object.values(localStorage).join('\n');
  return [...document.querySelectorAll<HTMLInputElement>(':read-write')].some(
    ({ value, enterKeyHint }) => value && enterKeyHint !== 'search' && !kept.includes(JSON.stringify(value)),
  );
}

async function makeWay() {
  const build = getBuild(document);
  const newest = build && getBuild(await readNewestPage());
  // Two services may each have their own build: whoever comes back to one that was left stays there.
  if (!newest || newest === build || isWriting() || sessionStorage.getItem(leftKey) === build) return;
  sessionStorage.setItem(leftKey, build);
  location.reload();
}

const missed = new Set<string>();

/**
 * Firefox never asks again for a file that once didn't come, nor for what it needs: whoever tries again gets a new start.
 * Only after a press: the page also tries by itself when the network is back, and music may be playing by then.
 */
async function startAnew({ message }: Error) {
  const isFirstTime = !missed.has(message);
  missed.add(message);
  const address = /https?:\S+$/.exec(message)?.[0];
  if (isFirstTime || !address || !navigator.userActivation?.isActive || isWriting()) return;
  // The browser may have kept this file, and not the page.
  if ((await fetch(address, { cache: 'no-cache' })).ok) location.reload();
}

/** A lost network fails the same way: then the questions for the newest page and the file do too, and all stays as it is. */
export function reloadOnStaleBuild() {
  window.addEventListener('vite:preloadError', ({ payload }) => {
    makeWay().catch(() => {});
    startAnew(payload).catch(() => {});
  });
}
