import type { Owner } from './owners';
import { onUserLeave } from './switchUser';

/** Creates state that a module stores outside the store. With the owner 'user', it's reset when the user leaves. */
export function createModuleState<State extends object>(owner: Exclude<Owner, 'screen'>, create: () => State): State {
  const state = create();
  if (owner === 'user') onUserLeave(() => void Object.assign(state, create()));
  return state;
}
