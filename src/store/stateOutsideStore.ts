import type { Owner } from './owners';
import { onUserLeave } from './switchUser';

/** Creates a module's state that isn't in the store. If its owner is 'user', it's reset when the user leaves. */
export function createStateOutsideStore<State extends object>(
  owner: Exclude<Owner, 'screen'>,
  createState: () => State,
): State {
  const state = createState();
  if (owner === 'user') onUserLeave(() => void Object.assign(state, createState()));
  return state;
}
