import { useContext } from 'react';
import { TabBarLayoutContext } from '@react-navigation/bottom-tabs';
import {
  CommonActions,
  type NavigationAction,
  type NavigationContainerRef,
  type ParamListBase,
  StackActions,
} from '@react-navigation/native';
import { createStateOutsideStore } from '@/store';
import type { ScreenName } from './screenNames';

const navigation = createStateOutsideStore('device', () => ({
  container: null as NavigationContainerRef<ParamListBase> | null,
  onReady: () => {},
}));

/** Ignores the action if the navigators aren't ready. */
function dispatch(action: NavigationAction) {
  if (navigation.container?.isReady()) navigation.container.dispatch(action);
}

/** Navigates from the screen that the user is on, for functions that can't call the hook `useAppNavigation`. */
export const NavigationService = {
  setContainer: (container: typeof navigation.container) => {
    navigation.container = container;
  },
  notifyReady: () => navigation.onReady(),
  /** Call this before something remounts all screens, such as a sign-out. Resolves when the new screens are ready. */
  waitForRestart: () => new Promise<void>((resolve) => (navigation.onReady = resolve)),

  /** Opens a screen on top of all others (`pushOnNavigate`). */
  navigate: (name: ScreenName, params?: object) => dispatch(CommonActions.navigate(name, params)),
  replace: (name: ScreenName, params?: object) => dispatch(StackActions.replace(name, params)),
  pop: (count?: number) => dispatch(StackActions.pop(count)),
  popToTop: () => dispatch(StackActions.popToTop()),
  /** Returns false if there's no screen to go back to. */
  goBack: () => {
    if (!navigation.container?.isReady() || !navigation.container.canGoBack()) return false;
    navigation.container.goBack();
    return true;
  },

  getState: () => (navigation.container?.isReady() ? navigation.container.getRootState() : undefined),
  /** Returns the name and the params of the screen that the user is on. */
  getEventSource() {
    const route = navigation.container?.isReady() ? navigation.container.getCurrentRoute() : undefined;
    return { routeName: route?.name ?? null, routeParams: route?.params ?? null };
  },

  /** Whether the user is on this screen. Check it before a late response opens something there. */
  isCurrentScreen: (name: ScreenName) => NavigationService.getEventSource().routeName === name,

  /** Returns 0 for screens outside of the tabs. */
  useBottomTabBarHeight: () => useContext(TabBarLayoutContext)?.height ?? 0,
  useHasTabBar: () => NavigationService.useBottomTabBarHeight() > 0,
};
