import { Linking as PhoneLinking } from 'react-native';
import {
  getStateFromPath,
  type LinkingOptions,
  type NavigatorScreenParams,
  type PartialRoute,
  type Route,
} from '@react-navigation/native';
import { AppsFlyerService } from '@/modules/links/AppsFlyerService';
import { appPrefixes, getLinkPath } from '@/modules/links/linkPrefixes';
import { NavigationService } from './NavigationService';
import {
  appNavigators,
  mainAppScreens as main,
  type ScreenName,
  tabNavigators as tabs,
  tourInstallScreens,
  tourUpdateScreens,
} from './screenNames';

type Screens = Record<ScreenName, undefined>;
interface Navigators {
  App: NavigatorScreenParams<Omit<Screens, 'TabNavigator'> & { TabNavigator: NavigatorScreenParams<Screens> }>;
  TourInstall: NavigatorScreenParams<Screens>;
  TourUpdate: undefined;
}

const config: LinkingOptions<Navigators>['config'] = {
  screens: {
    [appNavigators.app]: {
      // Whatever a link opens, the way back leads to the tabs.
      initialRouteName: main.tabNavigator,
      screens: {
        [main.tabNavigator]: {
          screens: {
            [tabs.browse]: 'scores',
            [tabs.learn]: 'courses',
            [tabs.library]: 'library',
            [tabs.feed]: 'feed',
            [tabs.profile]: 'profile',
          },
        },
        // The score's screen takes a record of which the id is enough.
        [main.score]: { path: 'score/:score(\\d+)', parse: { score: (id: string) => ({ id: Number(id) }) } },
        [main.courseMain]: 'course_id/:courseId',
        [main.hubMain]: 'hub_section/:hubId',
        [main.profileMain]: 'user/:userId',
        [main.profileSet]: 'my_sets/:userName',
        [main.myProfileFavorites]: 'favorites',
        [main.mySheetmusic]: 'my_scores',
        [main.allHubs]: 'hubs',
        [main.activity]: 'activity',
        [main.addSet]: 'addSet',
        [main.artist]: 'artist',
        [main.createEditSet]: 'createEditSet',
        [main.comments]: 'comments',
        [main.courseCommentThread]: 'courseCommentThread',
        [main.followers]: 'followers',
        [main.searchCourses]: 'coursesSearch',
        [main.songBook]: 'librarySongbook',
        [main.songBookOrders]: 'librarySongbookOrders',
        [main.songSheetmusic]: 'songSheetmusic',
        [main.userSetting]: 'screenSettingsId',
        [main.debug]: 'debug',
        [main.debugAnalytics]: 'debugAnalytics',
        [main.debugEvent]: 'debugEvent',
        [main.debugApi]: 'debugApi',
        [main.debugRequest]: 'debugRequest',
        [main.profileSheetMusic]: 'profileSheetMusic',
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
export function getLinkState(url: string | null) {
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
export function followLink(url: string) {
  const route = getLinkState(url)?.routes.at(-1);
  if (route) NavigationService.navigate(route.name as ScreenName, getNestedParams(route as LinkRoute));
}
