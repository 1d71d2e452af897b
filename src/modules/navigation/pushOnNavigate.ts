import type { NavigationAction, ParamListBase, Router, StackNavigationState } from '@react-navigation/native';
import { appNavigators, mainAppScreens } from './screenNames';

type StackRouter<Action extends NavigationAction> = Router<StackNavigationState<ParamListBase>, Action>;
type Params = Record<string, unknown>;

/** Names of navigators. Each of them exists only once, so `navigate` goes back to it instead of opening another one. */
const navigators = new Set<string>([...Object.values(appNavigators), mainAppScreens.tabNavigator]);

/** Converts a param to text for a comparison, since links pass numbers as text. For a record, only the id counts. */
const identify = (value: unknown) => JSON.stringify((value as { id?: unknown } | null)?.id ?? value)?.replace(/"/g, '');

/**
 * Whether two sets of params belong to the same screen. Compares only the params that both sets have, because some
 * callers also pass a title.
 */
function haveSameSubject(open: Params = {}, wanted: Params = {}) {
  const names = Object.keys(wanted);
  const shared = names.filter((name) => name in open);
  return (
    (!names.length || shared.length > 0) && shared.every((name) => identify(open[name]) === identify(wanted[name]))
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
    const change = (changed: object) => router.getStateForAction(state, { ...action, ...changed }, options);
    if (action.type !== 'NAVIGATE') return change({});

    const { name, params } = action.payload as { name: string; params?: Params };
    if (navigators.has(name)) return change({ payload: { ...action.payload, pop: true } });
    const top = state.routes[state.index]!;
    const isOnTop = top.name === name && haveSameSubject(top.params as Params | undefined, params);
    return isOnTop ? state : change({ type: 'PUSH' });
  },
});
