import { createListeners } from '../listeners';

interface NetworkState {
  isConnected: boolean;
  type: string;
}

const listeners = createListeners<[state: NetworkState]>();

/** State that a test has set. If null, the browser's own state counts. */
let stateOverride: NetworkState | null = null;

function getState(): NetworkState {
  const isConnected = globalThis.navigator?.onLine ?? true;
  return stateOverride ?? { isConnected, type: isConnected ? 'wifi' : 'none' };
}

export function setNetwork(state: NetworkState | null) {
  stateOverride = state;
  listeners.emit(getState());
}

for (const eventName of ['online', 'offline']) {
  globalThis.window?.addEventListener(eventName, () => stateOverride ?? listeners.emit(getState()));
}

export const NetInfo = {
  fetch: async () => getState(),
  /** Returns a function that removes the listener. */
  addEventListener: listeners.add,
};
