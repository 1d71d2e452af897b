import {
  type Action,
  handleCommonActions,
  getStateForNextUser,
  type Owners,
  persistStorageEngine,
  type RootState,
} from '@/store';

/** What an action does to a slice: the fields it brings, or a function that answers the changed ones. */
type Change<State> = readonly (keyof State & string)[] | ((state: State, action: never) => Partial<State>);

/** What an action brings beside its type. */
type Fields<State, Taken> = Taken extends readonly (infer Field extends keyof State)[]
  ? [fields: Pick<State, Field>]
  : Taken extends (state: never, action: infer Given) => unknown
    ? unknown extends Given
      ? []
      : [fields: Omit<Given, 'type'>]
    : never;

const takeFields = (action: object, fields: readonly string[]) =>
  Object.fromEntries(fields.map((field) => [field, (action as Record<string, unknown>)[field]]));

/** The person's fields that outlive a restart, and the key that they are stored under. */
interface Kept<State> {
  key: string;
  fields: readonly (keyof State & string)[];
}

/**
 * An older slice's reducer, and `action`, which makes what it answers. These actions have no payload: their data stand
 * as fields beside the type.
 */
export function createLegacyReducer<State extends object, Changes extends Record<string, Change<State>>>(
  owner: Owners<State>,
  initialState: State,
  changes: Changes,
  { key, fields }: Kept<State> = { key: '', fields: [] },
) {
  const defaultValues = Object.fromEntries(fields.map((field) => [field, initialState[field]])) as Partial<State>;
  const read = () => (key ? (persistStorageEngine.get(fields, key, defaultValues) as Partial<State>) : {});
  function store(change: Partial<State>) {
    const entries = fields
      .filter((field) => field in change)
      .map((field) => ({ query: field, payload: change[field] }));
    if (entries.length > 0) persistStorageEngine.set(entries, key, defaultValues);
  }

  function reduce(state: State = { ...initialState, ...read() }, action: Action): State {
    const change: Change<State> | undefined = Object.hasOwn(changes, action.type) ? changes[action.type] : undefined;
    if (!change) {
      const getFresh = () => getStateForNextUser(state, initialState, owner);
      return handleCommonActions(action, { state, owner, getFresh, read, defaultValues, storageKey: key }) ?? state;
    }
    const changed = typeof change === 'function' ? change(state, action as never) : takeFields(action, change);
    if (changed === state) return state;
    store(changed as Partial<State>);
    return { ...state, ...changed };
  }

  const action = <Type extends keyof Changes & string>(type: Type, ...[fields]: Fields<State, Changes[Type]>) => ({
    type,
    ...fields,
  });
  return Object.assign(reduce, { action });
}

/** Reads a slice from the root; before the older slices are in, its first values. */
export const createSliceSelector =
  <State>(key: string, initialState: State) =>
  (state: RootState) =>
    (state[key] ?? initialState) as State;
