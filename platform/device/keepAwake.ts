import { AppState } from '../reactNative/appState';

let shouldStayAwake = false;
let lock: WakeLockSentinel | undefined;

/** Requests or releases the wake lock, depending on `shouldStayAwake`. */
async function updateLock() {
  if (!shouldStayAwake) {
    await lock?.release();
    lock = undefined;
  } else if (!lock || lock.released) {
    // If the battery is low or the browser has no wake locks, the display turns off as usual.
    lock = await globalThis.navigator?.wakeLock?.request('screen').catch(() => undefined);
  }
}

/** Resolves after the latest change. Changes wait for each other, so that every lock is released. */
let lastUpdate = Promise.resolve();
const queueUpdate = () => void (lastUpdate = lastUpdate.then(updateLock));

/** Keeps the display on, or lets it turn off again if `isEnabled` is false. */
export function keepAwake(isEnabled: boolean) {
  shouldStayAwake = isEnabled;
  queueUpdate();
}

// Request the lock again, because the browser releases it when the page is hidden.
AppState.addEventListener('change', (state) => state === 'active' && queueUpdate());
