import type { NavigationAction, ParamListBase, Router, StackNavigationState } from '@react-navigation/native';
import { appNavigators, mainAppScreens } from './screenNames';

type StackRouter<Action extends NavigationAction> = Router<StackNavigationState<ParamListBase>, Action>;
type Params = Record<string, unknown>;

/** Names of navigators. Each of them exists only once, so `navigate` goes back to it instead of opening another one. */
const navigators = new Set<string>([...Object.values(appNavigators), mainAppScreens.tabNavigator]);

/** Converts a param to text for a comparison, since links pass numbers as text. For a record, only the id counts. */
const toComparableText = (value: unknown) =>
  JSON.stringify((value as { id?: unknown } | null)?.id ?? value)?.replace(/"/g, '');

/**
 * Whether two sets of params belong to the same screen. Compares only the params that both sets have, because some
 * callers also pass a title.
 */
function haveSameSubject(openParams: Params = {}, requestedParams: Params = {}) {
  const keys = Object.keys(requestedParams);
  const sharedKeys = keys.filter((key) => key in openParams);
  return (
    (!keys.length || sharedKeys.length > 0) &&
    sharedKeys.every((key) => toComparableText(openParams[key]) === toComparableText(requestedParams[key]))
  );
}

/**
 * Makes `navigate` open screens on top of all others, so that the back button leads back through all of them. Does
 * nothing if the very same screen is already on top.
 */
export const pushOnNavigate = <Action extends NavigationAction>(
  router: StackRouter<Action>,
): Partial<StackRouter<Action>> => ({
  getStateForAction(state, action, options) {
    const getNextState = (overrides: object) => router.getStateForAction(state, { ...action, ...overrides }, options);
    if (action.type !== 'NAVIGATE') return getNextState({});

    const { name, params } = action.payload as { name: string; params?: Params };
    if (navigators.has(name)) return getNextState({ payload: { ...action.payload, pop: true } });
    const topRoute = state.routes[state.index]!;
    const isOnTop = topRoute.name === name && haveSameSubject(topRoute.params as Params | undefined, params);
    return isOnTop ? state : getNextState({ type: 'PUSH' });
  },
});
