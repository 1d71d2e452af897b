import { Linking as PhoneLinking } from 'react-native';
import {
  getStateFromPath,
  type LinkingOptions,
  type NavigatorScreenParams,
  type PartialRoute,
  type Route,
} from '@react-navigation/native';
import { type LinkTargets, screenLinkTargets, tabLinkTargets } from '@/modules/navigation/linkTargets';
import { NavigationService } from '@/modules/navigation/NavigationService';
import {
  appNavigators,
  mainAppScreens as main,
  type ScreenName,
  tourInstallScreens,
  tourUpdateScreens,
} from '@/modules/navigation/screenNames';
import { AppsFlyerService } from './AppsFlyerService';
import { appPrefixes, getLinkPath } from './linkPrefixes';

type Screens = Record<ScreenName, undefined>;
interface Navigators {
  App: NavigatorScreenParams<Omit<Screens, 'TabNavigator'> & { TabNavigator: NavigatorScreenParams<Screens> }>;
  TourInstall: NavigatorScreenParams<Screens>;
  TourUpdate: undefined;
}

/** Screens know ids as numbers. Any other text finds nothing. */
const parseId = (text: string) => Number(text) || text;
const parseIds = (path: string) => Object.fromEntries([...path.matchAll(/:(\w+Id)\b/g)].map(([, id]) => [id, parseId]));

/** The library takes no fields but its own. */
const getPaths = (targets: LinkTargets) =>
  Object.fromEntries(
    Object.entries(targets).map(([screen, { path, parse }]) => [
      screen,
      { path, parse: { ...parseIds(path), ...parse } },
    ]),
  );

const config: LinkingOptions<Navigators>['config'] = {
  screens: {
    [appNavigators.app]: {
      // Whatever a link opens, the way back leads to the tabs.
      initialRouteName: main.tabNavigator,
      screens: {
        [main.tabNavigator]: { screens: getPaths(tabLinkTargets) },
        ...getPaths(screenLinkTargets),
      },
    },
    [appNavigators.tourInstall]: {
      screens: { [tourInstallScreens.tourInstall]: 'tourInstall', [tourInstallScreens.notifications]: 'notifications' },
    },
    [tourUpdateScreens.tourUpdate]: { path: 'update' },
  },
};

/** Which screens a link opens. */
export const Linking = {
  prefixes: appPrefixes,
  getInitialURL: () => PhoneLinking.getInitialURL(),
  /** Hears of links while the app runs. */
  subscribe: (listener: (link: string) => void) => AppsFlyerService.subscribe(() => true, listener),
  config,
};

/** The open screens, from the tabs to the one that the link names; nothing when it names none. */
export function getStateFromLink(url: string | null) {
  const path = url ? getLinkPath(url, Linking.prefixes) : undefined;
  return path === undefined ? undefined : getStateFromPath(path, config);
}

type LinkRoute = PartialRoute<Route<string>>;

/** For `navigate`: what leads from a route through the navigators in it to the last one. */
function getNestedParams({ state, params }: LinkRoute): object | undefined {
  const next = state?.routes.at(-1);
  return next ? { screen: next.name, params: getNestedParams(next as LinkRoute), initial: false } : params;
}

/** Goes where a link leads, as the user would who is somewhere in the app. */
export function openAppLink(url: string) {
  const route = getStateFromLink(url)?.routes.at(-1);
  if (route) NavigationService.navigate(route.name as ScreenName, getNestedParams(route as LinkRoute));
}
