/*
 * Ties the rows of the Library to their analytics and their destinations. Where a click is
 * reported, that happens at once, while navigation that needs an account is handed to
 * runWhenSignedIn as a callback. The two song book entries navigate directly.
 */
import { getIsAuthorized } from '@/modules/auth/authStoreChunk';
import { runWhenSignedIn } from '@/modules/auth/runWhenSignedIn';
import { NavigationService } from '@/modules/navigation/NavigationService';
import { Screen } from '@/modules/navigation/screenNames';
import { countersStoreChunk } from '@/modules/profile/countersStoreChunk';
import { openMySets } from '@/modules/sets/setEntries';
import { AnalyticsEvents, reportEvent } from '@/reporting';
import { useActions, useValues } from '@/store';

/**
 * Called below without its object, so it must not rely on `this`.
 */
const { navigate } = NavigationService;

export type LibraryNavigation = ReturnType<typeof useLibraryNavigation>;

/** Returns the functions that open the lists behind the rows of the Library. Most lists require a sign-in. */
export function useLibraryNavigation() {
  const [isAuthorized, counters] = useValues([getIsAuthorized, countersStoreChunk.props.getCounters]);
  const actions = useActions({ openMySets });

  return {
    openFavorites: () => {
      reportEvent(AnalyticsEvents.LIBRARY_FAVORITE_SCORES_CLICK);
      runWhenSignedIn(() => {
        // Sits inside the callback, so it's reported only when the favorites are about to open,
        // unlike the click above.
        reportEvent(AnalyticsEvents.FAVORITES_OPEN);
        navigate(Screen.myProfileFavorites);
      });
    },
    openFavoriteCourses: () => {
      reportEvent(AnalyticsEvents.LIBRARY_FAVORITE_COURSES_CLICK);
      reportEvent(AnalyticsEvents.COURSES_FAVORITES_CLICK);
      runWhenSignedIn(() => navigate(Screen.searchCourses, { favorites: true }));
    },
    openFavoriteEbooks: () => runWhenSignedIn(() => navigate(Screen.ebooksFavoriteScreen)),
    openMyScores: () => {
      reportEvent(AnalyticsEvents.LIBRARY_MY_SCORES_CLICK);
      runWhenSignedIn(() => navigate(Screen.mySheetmusic));
    },
    openMySets: () => {
      runWhenSignedIn(actions.openMySets);
      // This value comes from the last render, so a user who signs in through the call above isn't
      // reported for this press. With a set_count of 4, the event carries 4 elements.
      if (isAuthorized) reportEvent(AnalyticsEvents.SETS_OPEN, { type: 'my', elements: counters.set_count });
    },
    openSavedOrders: () => navigate(Screen.songBookOrders),
    openSongBookScreen: () => navigate(Screen.songBook),
  };
}
