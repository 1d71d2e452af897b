import { Linking as PhoneLinking } from 'react-native';
import {
  getStateFromPath,
  type LinkingOptions,
  type NavigatorScreenParams,
  type PartialRoute,
  type Route,
} from '@react-navigation/native';
import { changeActionSheetModalStatus } from '@/legacy/settings';
import { type LinkTargets, linksByScreen, linksByTab } from '@/modules/navigation/linkTargets';
import { NavigationService } from '@/modules/navigation/NavigationService';
import { mainAppScreens, NavigatorName, type ScreenName, tourInstallScreens } from '@/modules/navigation/screenNames';
import { store } from '@/store';
import { AppsFlyerService } from './AppsFlyerService';
import { appLinkPrefixes, getLinkPath } from './linkPrefixes';

type Screens = Record<ScreenName, undefined>;
interface Navigators {
  App: NavigatorScreenParams<Omit<Screens, 'TabNavigator'> & { TabNavigator: NavigatorScreenParams<Screens> }>;
  TourInstall: NavigatorScreenParams<Screens>;
  TourUpdate: undefined;
}

/** Converts an id from a link to a number. Returns invalid ids unchanged, for which the screen then finds nothing. */
const parseId = (text: string) => Number(text) || text;
const getIdParsers = (path: string) =>
  Object.fromEntries([...path.matchAll(/:(\w+Id)\b/g)].map(([, id]) => [id, parseId]));

/** Converts link targets for React Navigation, which rejects our own fields. */
const createPathConfigs = (targets: LinkTargets) =>
  Object.fromEntries(
    Object.entries(targets).map(([screenName, { path, parse }]) => [
      screenName,
      { path, parse: { ...getIdParsers(path), ...parse } },
    ]),
  );

const config: LinkingOptions<Navigators>['config'] = {
  screens: {
    [NavigatorName.AppNavigator]: {
      // Opens a linked screen on top of the tabs, so that the back button leads to them.
      initialRouteName: mainAppScreens.tabNavigator,
      screens: {
        [mainAppScreens.tabNavigator]: { screens: createPathConfigs(linksByTab) },
        ...createPathConfigs(linksByScreen),
      },
    },
    [NavigatorName.TourInstallNavigator]: {
      screens: { [tourInstallScreens.tourInstall]: 'tourInstall', [tourInstallScreens.notifications]: 'notifications' },
    },
    [NavigatorName.TourUpdateNavigator]: { path: 'update' },
  },
};

/** The links that open the app, and the screens that they lead to. */
export const Linking = {
  prefixes: appLinkPrefixes,
  getInitialURL: () => PhoneLinking.getInitialURL(),
  /** Calls the listener with each link from `AppsFlyerService`. Returns a cleanup function. */
  subscribe: (listener: (link: string) => void) => AppsFlyerService.subscribe(() => true, listener),
  config,
};

/** Returns the navigation state for a link, or undefined if it leads to no screen. */
export function getStateFromLink(url: string | null) {
  const path = url ? getLinkPath(url, Linking.prefixes) : undefined;
  return path === undefined ? undefined : getStateFromPath(path, config);
}

type LinkRoute = PartialRoute<Route<string>>;

/** Returns the params with which `navigate` opens the innermost screen of a route. */
function getNestedParams({ state, params }: LinkRoute): object | undefined {
  const nestedRoute = state?.routes.at(-1);
  return nestedRoute ? { screen: nestedRoute.name, params: getNestedParams(nestedRoute), initial: false } : params;
}

/** Opens the screen that a link leads to, from anywhere in the app. */
export function openAppLink(url: string) {
  const route = getStateFromLink(url)?.routes.at(-1);
  if (!route) return;
  // The action sheet would cover the screen.
  store.dispatch(changeActionSheetModalStatus(false));
  NavigationService.navigate(route.name as ScreenName, getNestedParams(route));
}
