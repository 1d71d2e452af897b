import { AppState } from '../reactNative/appState';

let wanted = false;
let lock: WakeLockSentinel | undefined;

/** Takes the lock or gives it back, as is wanted now. */
async function settle() {
  if (!wanted) {
    await lock?.release();
    lock = undefined;
  } else if (!lock || lock.released) {
    // Refused with an empty battery, or by a browser without it: the display goes dark as usual.
    lock = await globalThis.navigator?.wakeLock?.request('screen').catch(() => undefined);
  }
}

/** One after the other, so that no lock is forgotten. */
let settled = Promise.resolve();
const settleNext = () => void (settled = settled.then(settle));

/** Keeps the display on, or no longer. */
export function keepAwake(flag: boolean) {
  wanted = flag;
  settleNext();
}

// The browser takes the lock away whenever the page is hidden.
AppState.addEventListener('change', (state) => state === 'active' && settleNext());
