import { type Action, resetStoreState, type RootState } from '@/store';

/** What an action does to a slice: the fields it brings, or a function that answers the changed ones. */
type Change<State> = readonly (keyof State & string)[] | ((state: State, action: never) => Partial<State>);

const takeFields = (action: object, fields: readonly string[]) =>
  Object.fromEntries(fields.map((field) => [field, (action as Record<string, unknown>)[field]]));

/** An older slice's reducer. Its actions have no payload: their data stand as fields beside the type. */
export const createLegacyReducer =
  <State extends object>(initialState: State, changes: Record<string, Change<State>>) =>
  (state: State = initialState, action: Action): State => {
    const change = Object.hasOwn(changes, action.type) ? changes[action.type] : undefined;
    if (!change) return state;
    const changed = typeof change === 'function' ? change(state, action as never) : takeFields(action, change);
    return changed === state ? state : { ...state, ...changed };
  };

/** For slices that belong to the user: they start anew when the account is deleted. */
export const withReset =
  <State>(reduce: (state: State | undefined, action: Action) => State) =>
  (state: State | undefined, action: Action) =>
    reduce(action.type === String(resetStoreState) ? undefined : state, action);

/** Reads a slice from the root; before the older slices are in, its first values. */
export const createSliceSelector =
  <State>(key: string, initialState: State) =>
  (state: RootState) =>
    (state[key] ?? initialState) as State;
