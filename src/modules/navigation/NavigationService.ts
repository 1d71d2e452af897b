import { useContext } from 'react';
import { TabBarLayoutContext } from '@react-navigation/bottom-tabs';
import {
  CommonActions,
  type NavigationAction,
  type NavigationContainerRef,
  type ParamListBase,
  StackActions,
} from '@react-navigation/native';
import { createModuleState } from '@/store';
import type { ScreenName } from './screenNames';

const screens = createModuleState('device', () => ({
  container: null as NavigationContainerRef<ParamListBase> | null,
  onReady: () => {},
}));

/** Nobody waits for a navigation: without a container it's simply lost. */
function dispatch(action: NavigationAction) {
  if (screens.container?.isReady()) screens.container.dispatch(action);
}

/** Navigation from outside of screens: it starts at the screen that the user is on. Screens have `useAppNavigation`. */
export const NavigationService = {
  setContainer: (reference: typeof screens.container) => {
    screens.container = reference;
  },
  tellReady: () => screens.onReady(),
  /** For whoever is about to start the app afresh: ends once its new screens can be reached. */
  whenRestarted: () => new Promise<void>((resolve) => (screens.onReady = resolve)),

  /** Opens a screen on top of all others (`pushOnNavigate`). */
  navigate: (name: ScreenName, params?: object) => dispatch(CommonActions.navigate(name, params)),
  replace: (name: ScreenName, params?: object) => dispatch(StackActions.replace(name, params)),
  pop: (count?: number) => dispatch(StackActions.pop(count)),
  popToTop: () => dispatch(StackActions.popToTop()),
  /** Tells whether there was a way back. */
  goBack: () => {
    if (!screens.container?.isReady() || !screens.container.canGoBack()) return false;
    screens.container.goBack();
    return true;
  },

  getState: () => (screens.container?.isReady() ? screens.container.getRootState() : undefined),
  /** The screen that the user is on. */
  getEventSource() {
    const route = screens.container?.isReady() ? screens.container.getCurrentRoute() : undefined;
    return { routeName: route?.name ?? null, routeParams: route?.params ?? null };
  },

  /** What comes late opens only where it was asked for: by then another screen may lie above. */
  isOn: (name: ScreenName) => NavigationService.getEventSource().routeName === name,

  /** 0 outside of the tabs. */
  useBottomTabBarHeight: () => useContext(TabBarLayoutContext)?.height ?? 0,
  useHasTabBar: () => NavigationService.useBottomTabBarHeight() > 0,
};
