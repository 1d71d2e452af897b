import { createListeners } from '../listeners';

interface NetworkState {
  isConnected: boolean;
  type: string;
}

const listeners = createListeners<[state: NetworkState]>();

/** State that a test has set. If null, the browser's own state counts. */
let forced: NetworkState | null = null;

function state(): NetworkState {
  const isConnected = globalThis.navigator?.onLine ?? true;
  return forced ?? { isConnected, type: isConnected ? 'wifi' : 'none' };
}

export function setNetwork(record: NetworkState | null) {
  forced = record;
  listeners.emit(state());
}

for (const event of ['online', 'offline']) {
  globalThis.window?.addEventListener(event, () => forced ?? listeners.emit(state()));
}

export const NetInfo = {
  fetch: async () => state(),
  /** Returns a function that removes the listener. */
  addEventListener: listeners.add,
};
