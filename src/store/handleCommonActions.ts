import { type Action, resetUserState, reloadPersistedState, reloadStoredValues, resetStoreState } from './actions';
import { getStateForNextUser, type Owners } from './owners';

interface Slice<State> {
  state: State;
  owner: Owners<State>;
  getResetState: () => State;
  /** Reads the stored values of the current user. Returns undefined without a storage. */
  read: () => Partial<State> | undefined;
  /** The initial values of the persisted keys. */
  defaultValues: Partial<State>;
  storageKey?: string;
}

/** Updates the values that have changed. The others stay the same objects, so that nothing renders or loads again. */
function applyChanges<State extends object>(state: State, values: object): State {
  const changes = Object.entries(values).filter(
    ([name, value]) => JSON.stringify(value) !== JSON.stringify(state[name as keyof State]),
  );
  return changes.length ? { ...state, ...Object.fromEntries(changes) } : state;
}

/** Handles the actions that all chunks and legacy slices share. Returns undefined for other actions. */
export function handleCommonActions<State extends object>({ type, payload }: Action, slice: Slice<State>) {
  const { state, owner, getResetState, read, defaultValues, storageKey } = slice;
  switch (type) {
    case String(resetStoreState):
      return getResetState();
    case String(resetUserState):
      return getStateForNextUser(state, getResetState(), owner);
    case String(reloadPersistedState):
      return applyChanges(state, read() ?? defaultValues);
    case String(reloadStoredValues): {
      const storedValues = payload === storageKey && read();
      return storedValues ? applyChanges(state, { ...defaultValues, ...storedValues }) : state;
    }
    default:
      return undefined;
  }
}
