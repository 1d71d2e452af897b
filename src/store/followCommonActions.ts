import { type Action, forgetPerson, reloadPersistedState, rereadStoredValues, resetStoreState } from './actions';
import { leaveToNext, type Owners } from './owners';

interface Slice<State> {
  state: State;
  owner: Owners<State>;
  /** What a reset goes back to. */
  getFresh: () => State;
  /** What is stored for whoever is in force, nothing without a storage. */
  read: () => Partial<State> | undefined;
  /** The first values of what is stored. */
  defaultValues: Partial<State>;
  storageKey?: string;
}

/** What reads the same as before stays the very same value, so that nothing is drawn or fetched again for it. */
function withChanges<State extends object>(state: State, values: object): State {
  const changes = Object.entries(values).filter(
    ([name, value]) => JSON.stringify(value) !== JSON.stringify(state[name as keyof State]),
  );
  return changes.length ? { ...state, ...Object.fromEntries(changes) } : state;
}

/** How each slice, of today's kind or the older one, answers what is said to all of them. Nothing for other actions. */
export function followCommonActions<State extends object>({ type, payload }: Action, slice: Slice<State>) {
  const { state, owner, getFresh, read, defaultValues, storageKey } = slice;
  switch (type) {
    case String(resetStoreState):
      return getFresh();
    case String(forgetPerson):
      return leaveToNext(state, getFresh(), owner);
    case String(reloadPersistedState):
      return withChanges(state, read() ?? defaultValues);
    case String(rereadStoredValues): {
      const stored = payload === storageKey && read();
      return stored ? withChanges(state, { ...defaultValues, ...stored }) : state;
    }
    default:
      return undefined;
  }
}
