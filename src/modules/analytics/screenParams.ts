import { NavigationService } from '@/modules/navigation/NavigationService';
import { Screen } from '@/modules/navigation/screenNames';
import { getIsSearchActive } from '@/modules/search/searchSelectors';
import { getStoreValue } from '@/store';

interface Route {
  key?: string;
  name: string;
  params?: { mode?: string };
  state?: NavigatorState;
}

interface NavigatorState {
  routes: readonly Route[];
  /** The first tab, followed by the open tab if it's a different one. Only the tab navigator has a history. */
  history?: readonly { key?: string }[];
}

/** Screens that events mention by name. All others are reported as "Other". */
const knownScreens = new Set([
  'ScoreMain',
  'BrowseMain',
  'SearchMain',
  'LibraryMain',
  'HubMain',
  'AllHubs',
  'ProfileMain',
  'MyProfileMain',
  'ProfileSheetmusic',
  'MyProfileSheetmusic',
  'ProfileSet',
  'MyProfileSet',
  'ProfileFollowings',
  'ProfileFollowers',
  'MyProfileFollowings',
  'MyProfileFollowers',
  'FeedMain',
  'LibrarySongbook',
  'MyProfileFavorites',
  'Artist',
  'SongSheetmusic',
  'AddSet',
  'SongbooksMain',
  'SongbookMain',
]);

/** Returns the screen in the open tab. If the history has two tabs, the open one is the one that isn't Browse. */
function extractLastTabRoute({ history = [], routes }: NavigatorState) {
  const currentTab = history.length > 1 ? history.find(({ key }) => !key?.startsWith(Screen.browse)) : history[0];
  return routes.find(({ key }) => currentTab && key === currentTab.key)?.state?.routes.at(-1);
}

const getVisibleRoute = (route?: Route) =>
  route?.name === Screen.tabNavigator ? route.state && extractLastTabRoute(route.state) : route;

function processScreenName({ name, params }: Route) {
  if (name === Screen.browseMain && getStoreValue(getIsSearchActive('browse'))) return 'SearchMain';
  if (name === Screen.followers) return params?.mode === 'followings' ? 'ProfileFollowings' : 'ProfileFollowers';
  return name;
}

function getScreenName(route: Route) {
  const name = processScreenName(route);
  return knownScreens.has(name) ? name : 'Other';
}

/** Returns the names that events use for the current screen and the one below it. */
export function getScreenParams(): { screen: string; previousScreen: string | null } {
  const navigationState = NavigationService.getState() as NavigatorState | undefined;
  const stack = navigationState?.routes[0]?.state?.routes ?? [];
  const currentRoute = getVisibleRoute(stack.at(-1));
  if (!currentRoute) return { screen: 'Other', previousScreen: null };
  const previousRoute = getVisibleRoute(stack.at(-2));
  return { screen: getScreenName(currentRoute), previousScreen: previousRoute ? getScreenName(previousRoute) : null };
}
