/** Functions that open the lists behind the rows of the Library. Most lists require a sign-in. */

import { getIsAuthorized } from '@/modules/auth/authStoreChunk';
import { runWhenSignedIn } from '@/modules/auth/runWhenSignedIn';
import { NavigationService } from '@/modules/navigation/NavigationService';
import { Screen } from '@/modules/navigation/screenNames';
import { countersStoreChunk } from '@/modules/profile/countersStoreChunk';
import { openMySets } from '@/modules/sets/setEntries';
import { AnalyticsEvents, reportEvent } from '@/reporting';
import { getStoreValue, store } from '@/store';

/**
 * Taken out of its object and called as a plain function, so navigate must not rely on "this".
 */
const { navigate } = NavigationService;

/**
 * Reports two events: the click counts for guests too, while the opening counts only when the list
 * is really opened, which for a guest is after the sign-in.
 */
export function openFavorites() {
  reportEvent(AnalyticsEvents.LIBRARY_FAVORITE_SCORES_CLICK);
  runWhenSignedIn(() => {
    reportEvent(AnalyticsEvents.FAVORITES_OPEN);
    navigate(Screen.myProfileFavorites);
  });
}

export function openFavoriteCourses() {
  reportEvent(AnalyticsEvents.LIBRARY_FAVORITE_COURSES_CLICK);
  reportEvent(AnalyticsEvents.COURSES_FAVORITES_CLICK);
  runWhenSignedIn(() => navigate(Screen.searchCourses, { favorites: true }));
}

export const openFavoriteEbooks = () => runWhenSignedIn(() => navigate(Screen.ebooksFavoriteScreen));

export function openMyScores() {
  reportEvent(AnalyticsEvents.LIBRARY_MY_SCORES_CLICK);
  runWhenSignedIn(() => navigate(Screen.mySheetmusic));
}

export function openSets() {
  store.dispatch(openMySets());
  // A guest has no sets to count, so the event is skipped. For a user, the number is the one in
  // the store at this moment, as no new counts are requested here.
  if (!getStoreValue(getIsAuthorized)) return;
  const { set_count: setsCount } = getStoreValue(countersStoreChunk.props.getCounters);
  reportEvent(AnalyticsEvents.SETS_OPEN, { type: 'my', elements: setsCount });
}

/**
 * These two lists are read from the device, so they open without a sign-in.
 */
export const openSavedOrders = () => navigate(Screen.songBookOrders);
export const openSongBookScreen = () => navigate(Screen.songBook);
