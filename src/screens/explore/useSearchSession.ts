/*
 * Watches the Browse tab's search state and turns its changes into events and screen names.
 * Changes of the term, the scores or the total go to a tracker, which measures each search term
 * and is returned so that the caller can report clicks and end a session. Separate effects report
 * the start of a search session and each view of the main page.
 */
import { useCallback, useEffect, useMemo } from 'react';
import { useAppState, useDidUpdate } from '@/core';
import { getCommonScoresState } from '@/legacy/commonScores';
import { getSelectedBrowseFilters, getBrowseTerm } from '@/modules/explore/exploreSelectors';
import { useOnFocus, useNavigation } from '@/modules/navigation/navigationHooks';
import { navigationThunks } from '@/modules/navigation/navigationThunks';
import { getIsSearchActive, getSearchSession } from '@/modules/search/searchSelectors';
import { AnalyticsEvents, reportEvent } from '@/reporting';
import { getStoreValue, useActions, useValues } from '@/store';
import { createSearchTracker } from './searchSession';

/** Reports what the Browse tab shows, and how useful the results of its searches were. */
export function useSearchSession() {
  const [term, scores, total, sessionId, isSearching] = useValues([
    getBrowseTerm,
    (state) => getCommonScoresState(state).scores,
    (state) => getCommonScoresState(state).total,
    (state) => getSearchSession('browse')(state)?.id,
    getIsSearchActive('browse'),
  ]);
  const { setScreen } = useActions(navigationThunks);
  const { isFocused } = useNavigation();
  /** Sets the screen's name for events, unless another screen is in front. */
  const setScreenName = useCallback((name: string) => void (isFocused() && setScreen(name)), [isFocused, setScreen]);
  // The tracker holds the current session, and a new one would start without it. It therefore has
  // to survive renders, which works as long as setScreenName stays the same.
  const tracker = useMemo(() => createSearchTracker(setScreenName), [setScreenName]);

  // Any state other than active ends the session, so its metrics are reported before the app may
  // be stopped.
  useAppState((appState) => appState === 'active' || tracker.terminateSearchSession(), [tracker]);

  useEffect(() => {
    if (!sessionId) return;
    // The filters are read once without subscribing, so changing them later doesn't report another
    // start.
    const selectedFilters = getStoreValue(getSelectedBrowseFilters);
    setScreenName('SearchMain');
    reportEvent(AnalyticsEvents.SEARCH_SESSION_START, {
      search_filters_group: selectedFilters.map(({ key }) => key),
      search_filters: selectedFilters.map(({ value }) => value),
    });
  }, [sessionId, setScreenName]);

  useOnFocus(() => {
    setScreenName(isSearching ? 'SearchMain' : 'BrowseMain');
    if (!isSearching) reportEvent(AnalyticsEvents.BROWSE_MAIN_VIEW);
  }, [isSearching, setScreenName]);

  // The tracker compares each call with the one before, so all three values it compares must be
  // listed here.
  useDidUpdate(() => tracker.trackResults({ term, scores, total }), [term, scores, total]);
  return tracker;
}
