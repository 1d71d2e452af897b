/**
 * Without the service worker, a page that stays open over an update asks for code that is gone, for ever. It makes way for
 * the new build's page instead.
 */

const leftKey = 'device/leftBuild';

/** The file that this page began with: each build names its own. */
const getBuild = () => document.querySelector('script[type=module][src]')?.getAttribute('src') ?? '';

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
  const build = getBuild();
  // Two services may each have their own build: whoever comes back to one that was left stays there.
  if (!build || isWriting() || sessionStorage.getItem(leftKey) === build) return;
  const newest = await fetch('/', { cache: 'no-cache' });
  if (!newest.ok || (await newest.text()).includes(build)) return;
  sessionStorage.setItem(leftKey, build);
  location.reload();
}

/** A lost network fails the same way: then the question for the newest page does too, and all stays as it is. */
export const followBuilds = () => window.addEventListener('vite:preloadError', () => void makeWay().catch(() => {}));
