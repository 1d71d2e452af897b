import type { NavigationAction, ParamListBase, Router, StackNavigationState } from '@react-navigation/native';
import { appNavigators, mainAppScreens } from './screenNames';

type StackRouter<Action extends NavigationAction> = Router<StackNavigationState<ParamListBase>, Action>;
type Params = Record<string, unknown>;

/** A stack has each of them once, whatever is open in it: who asks for one goes back to it. */
const navigators = new Set<string>([...Object.values(appNavigators), mainAppScreens.tabNavigator]);

/** A record is known by its id, and links bring numbers as text. */
const identify = (value: unknown) => JSON.stringify((value as { id?: unknown } | null)?.id ?? value)?.replace(/"/g, '');

/** Some ways to a screen tell more than others, such as a title: what both tell must be the same. */
function haveSameSubject(open: Params = {}, wanted: Params = {}) {
  const names = Object.keys(wanted);
  const shared = names.filter((name) => name in open);
  return (
    (!names.length || shared.length > 0) && shared.every((name) => identify(open[name]) === identify(wanted[name]))
  );
}

/**
 * How every stack opens a screen, whether a button, a link or a message asks for it: on top, so that the way back leads
 * through all that was open. Only the very same screen is used again, when it lies on top already.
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
