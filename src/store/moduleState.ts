import type { Owner } from './owners';
import { onDeparture } from './person';

/** What a module remembers outside of the store. A person's starts anew when they leave. */
export function createModuleState<State extends object>(owner: Exclude<Owner, 'screen'>, create: () => State): State {
  const state = create();
  if (owner === 'person') onDeparture(() => void Object.assign(state, create()));
  return state;
}
