import { createListeners } from '../listeners';

interface NetworkState {
  isConnected: boolean;
  type: string;
}

const listeners = createListeners<[state: NetworkState]>();

/** What a test has said; the browser's own state counts again when that is taken back. */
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
  /** Gives back what ends it. */
  addEventListener: listeners.add,
};
