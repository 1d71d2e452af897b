import {
  type Action,
  handleCommonActions,
  getStateForNextUser,
  type Owners,
  persistStorageEngine,
  type RootState,
} from '@/store';

/** How an action changes a slice: fields to copy from the action, or a function that returns the changed fields. */
type Change<State> = readonly (keyof State & string)[] | ((state: State, action: never) => Partial<State>);

/** Parameters of `action` after the type: the fields that the action needs, if any. */
type Fields<State, ActionChange> = ActionChange extends readonly (infer Field extends keyof State)[]
  ? [fields: Pick<State, Field>]
  : ActionChange extends (state: never, action: infer HandledAction) => unknown
    ? unknown extends HandledAction
      ? []
      : [fields: Omit<HandledAction, 'type'>]
    : never;

/** The value that an action sets, if it only sets one field. */
type Value<State, ActionChange> = ActionChange extends readonly [infer Field extends keyof State]
  ? State[Field]
  : never;

const pickFields = (action: object, fields: readonly string[]) =>
  Object.fromEntries(fields.map((field) => [field, (action as Record<string, unknown>)[field]]));

/** Fields that are persisted for each user, and their storage key. */
interface PersistOptions<State> {
  key: string;
  fields: readonly (keyof State & string)[];
}

/**
 * Creates the reducer of a legacy slice. Its `action` function creates the actions that the reducer handles. They have
 * no payload: their data are fields next to `type`. If an action only sets one field, `createSetter` returns its
 * creator.
 */
export function createLegacyReducer<State extends object, const Changes extends Record<string, Change<State>>>(
  owner: Owners<State>,
  initialState: State,
  changes: Changes,
  { key, fields }: PersistOptions<State> = { key: '', fields: [] },
) {
  const defaultValues = Object.fromEntries(fields.map((field) => [field, initialState[field]])) as Partial<State>;
  const readStoredValues = () => (key ? (persistStorageEngine.get(fields, key, defaultValues) as Partial<State>) : {});
  function persistChange(changedFields: Partial<State>) {
    const entries = fields
      .filter((field) => field in changedFields)
      .map((field) => ({ query: field, payload: changedFields[field] }));
    if (entries.length > 0) persistStorageEngine.set(entries, key, defaultValues);
  }

  function reducer(state: State = { ...initialState, ...readStoredValues() }, action: Action): State {
    const change: Change<State> | undefined = Object.hasOwn(changes, action.type) ? changes[action.type] : undefined;
    if (!change) {
      const getResetState = () => getStateForNextUser(state, initialState, owner);
      return (
        handleCommonActions(action, {
          state,
          owner,
          getResetState,
          read: readStoredValues,
          defaultValues,
          storageKey: key,
        }) ?? state
      );
    }
    const changedFields = typeof change === 'function' ? change(state, action as never) : pickFields(action, change);
    if (changedFields === state) return state;
    persistChange(changedFields as Partial<State>);
    return { ...state, ...changedFields };
  }

  const action = <Type extends keyof Changes & string>(type: Type, ...[fields]: Fields<State, Changes[Type]>) => ({
    type,
    ...fields,
  });
  const createSetter = <Type extends keyof Changes & string>(type: Type) => {
    const [field] = changes[type] as readonly string[];
    return (value: Value<State, Changes[Type]>) => ({ type, [field!]: value });
  };
  return Object.assign(reducer, { action, createSetter });
}

/** Creates a selector for a slice. It returns the initial state until the legacy reducers are in the store. */
export const createSliceSelector =
  <State>(key: string, initialState: State) =>
  (state: RootState) =>
    (state[key] ?? initialState) as State;
