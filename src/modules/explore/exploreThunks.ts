/** Actions of the Browse tab. */

import { createReadTracker } from '@/api';
import { changeExploreSearchText, changeScoreList, getPersonalScores } from '@/legacy/commonScores';
import { changeSuggestions, updateSearchHistory } from '@/legacy/search';
import { checkConnectionUnlessSaved } from '@/modules/score/saved/checkConnectionUnlessSaved';
import { reportScoreClick } from '@/modules/score/scoreEvents';
import type { ScoreRecord } from '@/modules/score/scoreRecord';
import { scoreStoreChunk } from '@/modules/score/scoreStoreChunk';
import { searchStoreChunk } from '@/modules/search/searchStoreChunk';
import { requestSuggestionFile } from '@/modules/search/suggestionFiles';
import { legacyUtils } from '@/records/legacyUtils';
import { AnalyticsEvents, reportEvent } from '@/reporting';
import { getStoreValue, store, type Thunk } from '@/store';
import { getBrowseTerm, getExploreContext, getIsFeedShown } from './exploreSelectors';
import { fetchHubList } from './hubThunks';
import { readTrackersByList } from './listLoading';
import { fetchPersonalScores, loadMorePersonalScores } from './personalFeed';
import { fetchRecentlyScores } from './recentlyViewed';
import { loadScores, reloadScores } from './scoreSearchThunks';

export const loadExploreScores = (): Thunk<Promise<void>> => (dispatch, getState) => {
  if (getExploreContext(getState()) === 'personal') return dispatch(fetchPersonalScores());
  void dispatch(fetchRecentlyScores());
  return dispatch(reloadScores());
};

/** Reloads the scores and the hubs, since both may have failed. */
export function reloadExplore() {
  void store.dispatch(fetchHubList());
  return store.dispatch(loadExploreScores());
}

export const loadMoreExploreScores = (): Thunk<Promise<void>> => (dispatch, getState) => {
  reportEvent(AnalyticsEvents.BROWSE_LOAD_MORE);
  return dispatch(getIsFeedShown(getState()) ? loadMorePersonalScores() : loadScores());
};

/** Loads the personal feed if it's needed but missing, for example because the user signed in during a search. */
export function loadMissingFeed() {
  const isFeedMissing = !getStoreValue(getPersonalScores).items.length && !readTrackersByList.feed.isRunning();
  if (isFeedMissing && getStoreValue(getExploreContext) === 'personal') void store.dispatch(fetchPersonalScores());
}

/** Clears the list, and loads the first page for the current search term, filters and sort order. */
export function restartSearch() {
  store.dispatch(changeScoreList('REPLACE_SCORES_EXPLORE', [], null));
  store.dispatch(changeExploreSearchText(getStoreValue(getBrowseTerm)));
  void store.dispatch(reloadScores());
}

export const screenExploreThunks = {
  search:
    (text: string): Thunk =>
    (dispatch) => {
      if (text) reportEvent(AnalyticsEvents.SEARCH_SUCCESS, { text, ui: 'scores' });
      if (text.trim()) dispatch(updateSearchHistory(text.trim()));
      dispatch(searchStoreChunk.actions.setSearchTerm({ moduleKey: 'browse', searchTerm: text }));
      restartSearch();
    },

  /** Reloads the list after the search term was cleared. */
  cancelSearch: (): Thunk => () => {
    reportEvent(AnalyticsEvents.SEARCH_CANCEL, { ui: 'scores' });
    restartSearch();
  },

  /** Resolves to whether the caller can open the tapped score. If so, reports the tap. */
  onScoreItemPress:
    (score: ScoreRecord): Thunk<Promise<boolean>> =>
    async (dispatch) => {
      if (!(await checkConnectionUnlessSaved(score))) return false;
      dispatch(scoreStoreChunk.actions.setIsCurrentScoreOfficial(!!score.publisher));
      reportScoreClick(score);
      return true;
    },
};

/** Resets the filters and the sort order, but keeps the search term. */
export function resetBrowseFilters() {
  store.dispatch(searchStoreChunk.actions.resetAllSelectedFilters('browse'));
  store.dispatch(searchStoreChunk.actions.resetSelectedSort('browse'));
  store.dispatch(screenExploreThunks.search(getStoreValue(getBrowseTerm)));
  reportEvent(AnalyticsEvents.SEARCH_FILTERS_RESET, { ui: 'scores' });
}

/** Loads suggestions for the first five characters, and keeps those that start with the whole term. */
async function fetchSuggestions(term: string) {
  const suggestions = await requestSuggestionFile('suggestions', term).catch(() => undefined);
  const prefix = legacyUtils.toSearchable(term);
  return suggestions?.filter((suggestion) => legacyUtils.toSearchable(suggestion).startsWith(prefix));
}

const suggestionReadTracker = createReadTracker();

export const requestSuggestions =
  (typedText: string): Thunk<Promise<void>> =>
  (dispatch, getState) =>
    suggestionReadTracker.runLatest(async (isCurrent) => {
      const term = typedText.trim();
      const suggestions = term ? await fetchSuggestions(term) : [];
      if (term) reportEvent(AnalyticsEvents.BROWSE_SUGGESTION_REQUEST, { value: term });
      if (isCurrent() && getBrowseTerm(getState()) === typedText) dispatch(changeSuggestions(suggestions ?? null));
    });

export function clearSuggestions() {
  suggestionReadTracker.drop();
  store.dispatch(changeSuggestions([]));
}
