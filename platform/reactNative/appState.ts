import type { AppStateStatic, AppStateStatus } from 'react-native';
import { createListeners } from '../listeners';
import { startParameters } from '../startParameters';

const listeners = createListeners<[state: AppStateStatus]>();
const page = globalThis.document;

/** The simulated app state. If undefined, the state follows the page's visibility. */
let forced = startParameters.state as AppStateStatus | undefined;

const pageState = (): AppStateStatus => (page?.visibilityState === 'hidden' ? 'background' : 'active');

let currentState = forced ?? pageState();

function enter(state: AppStateStatus) {
  if (state === currentState) return;
  // Phones report "inactive" first, and that is when the app sends its collected analytics events.
  if (state === 'background' && currentState === 'active') enter('inactive');
  currentState = state;
  listeners.emit(state);
}

export function setAppState(state: AppStateStatus | null) {
  forced = state ?? undefined;
  enter(forced ?? pageState());
}

page?.addEventListener('visibilitychange', () => forced ?? enter(pageState()));
globalThis.window?.addEventListener('pagehide', () => forced ?? enter('background'));
globalThis.window?.addEventListener('pageshow', () => forced ?? enter(pageState()));

export const AppState: AppStateStatic = {
  get currentState() {
    return currentState;
  },
  isAvailable: true,
  addEventListener: (event, listener) => ({ remove: event === 'change' ? listeners.add(listener) : () => {} }),
};
