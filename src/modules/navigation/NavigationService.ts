import { useContext } from 'react';
import { TabBarLayoutContext } from '@react-navigation/bottom-tabs';
import {
  CommonActions,
  type NavigationAction,
  type NavigationContainerRef,
  type ParamListBase,
  StackActions,
} from '@react-navigation/native';
import type { ScreenName } from './screenNames';

let container: NavigationContainerRef<ParamListBase> | null = null;

/** Nobody waits for a navigation: without a container it's simply lost. */
function dispatch(action: NavigationAction) {
  if (container?.isReady()) container.dispatch(action);
}

/** Opens a screen, or goes back to it when the same stack has it open already. */
export const navigateAction = (name: ScreenName, params?: object) =>
  CommonActions.navigate(name, params, { pop: true });

/** Navigation from outside of screens: it starts at the screen that the user is on. Screens have `useAppNavigation`. */
export const NavigationService = {
  setContainer: (reference: typeof container) => {
    container = reference;
  },

  navigate: (name: ScreenName, params?: object) => dispatch(navigateAction(name, params)),
  /** Opens one more screen, even above one of the same name. */
  push: (name: ScreenName, params?: object) => dispatch(StackActions.push(name, params)),
  replace: (name: ScreenName, params?: object) => dispatch(StackActions.replace(name, params)),
  pop: (count?: number) => dispatch(StackActions.pop(count)),
  popToTop: () => dispatch(StackActions.popToTop()),
  /** Tells whether there was a way back. */
  goBack: () => {
    if (!container?.isReady() || !container.canGoBack()) return false;
    container.goBack();
    return true;
  },

  getState: () => (container?.isReady() ? container.getRootState() : undefined),
  /** The screen that the user is on. */
  getEventSource() {
    const route = container?.isReady() ? container.getCurrentRoute() : undefined;
    return { routeName: route?.name ?? null, routeParams: route?.params ?? null };
  },

  /** 0 outside of the tabs. */
  useBottomTabBarHeight: () => useContext(TabBarLayoutContext)?.height ?? 0,
  useHasTabBar: () => NavigationService.useBottomTabBarHeight() > 0,
};
