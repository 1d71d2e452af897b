import { createListeners } from '../listeners';
import { http } from './http';

interface NetworkState {
  isConnected: boolean;
  type: string;
}

const listeners = createListeners<[state: NetworkState]>();

/** State that a test has set. If null, the browser's own state counts. */
let stateOverride: NetworkState | null = null;
/** What the listeners were last called with. */
let wasConnected: boolean | undefined;
let reachabilityUrl = '';

/** Maximum time in ms to wait for a response before the device counts as offline. */
const reachabilityTimeout = 1000;

const isOnline = () => globalThis.navigator?.onLine ?? true;

/** The running request. Checks at the same time share it, so that an older result can't replace a newer one. */
let pendingRequest: Promise<boolean> | undefined;

const isServiceReachable = () =>
  (pendingRequest ??= http
    .request(reachabilityUrl, { timeout: reachabilityTimeout })
    .then(
      () => true,
      () => false,
    )
    .finally(() => (pendingRequest = undefined)));

/**
 * Resolves to the current state, and reports it to the listeners if it has changed. If the browser says that it's
 * offline, asks the service: it can still be reachable if it runs on the same computer, or behind some VPNs.
 */
async function updateState() {
  const isConnected = stateOverride?.isConnected ?? (isOnline() || (await isServiceReachable()) || isOnline());
  const state = stateOverride ?? { isConnected, type: isConnected ? 'wifi' : 'none' };
  if (state.isConnected !== wasConnected) {
    wasConnected = state.isConnected;
    listeners.emit(state);
  }
  return state;
}

export function setNetwork(state: NetworkState | null) {
  stateOverride = state;
  void updateState();
}

for (const eventName of ['online', 'offline']) {
  globalThis.window?.addEventListener(eventName, () => void updateState());
}

export const NetInfo = {
  /** Sets an address of the service. Any response from it means that the device is connected. */
  configure(options: { reachabilityUrl: string }) {
    reachabilityUrl = options.reachabilityUrl;
  },
  fetch: updateState,
  /** Returns a function that removes the listener. */
  addEventListener: listeners.add,
};
