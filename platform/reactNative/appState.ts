import type { AppStateStatic, AppStateStatus } from 'react-native';
import { createListeners } from '../listeners';
import { startParameters } from '../startParameters';

const listeners = createListeners<[state: AppStateStatus]>();
const page = globalThis.document;

/** The simulated app state. If undefined, the state follows the page's visibility. */
let stateOverride = startParameters.state as AppStateStatus | undefined;

const getPageState = (): AppStateStatus => (page?.visibilityState === 'hidden' ? 'background' : 'active');

let currentState = stateOverride ?? getPageState();

function changeState(state: AppStateStatus) {
  if (state === currentState) return;
  // Phones report "inactive" first, and that is when the app sends its collected analytics events.
  if (state === 'background' && currentState === 'active') changeState('inactive');
  currentState = state;
  listeners.emit(state);
}

export function setAppState(state: AppStateStatus | null) {
  stateOverride = state ?? undefined;
  changeState(stateOverride ?? getPageState());
}

page?.addEventListener('visibilitychange', () => stateOverride ?? changeState(getPageState()));
globalThis.window?.addEventListener('pagehide', () => stateOverride ?? changeState('background'));
globalThis.window?.addEventListener('pageshow', () => stateOverride ?? changeState(getPageState()));

export const AppState: AppStateStatic = {
  get currentState() {
    return currentState;
  },
  isAvailable: true,
  addEventListener: (event, listener) => ({ remove: event === 'change' ? listeners.add(listener) : () => {} }),
};
