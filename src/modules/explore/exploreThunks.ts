/** Actions of the Browse tab. */

import { createReadTracker } from '@/api';
import { changeExploreSearchText, changeScoreList, getPersonalScores } from '@/legacy/commonScores';
import { changeSuggestions, updateSearchHistory } from '@/legacy/search';
import { reportScoreClick } from '@/modules/score/scoreEvents';
import type { ScoreRecord } from '@/modules/score/scoreRecord';
import { scoreStoreChunk } from '@/modules/score/scoreStoreChunk';
import { searchStoreChunk } from '@/modules/search/searchStoreChunk';
import { requestSuggestionFile } from '@/modules/search/suggestionFiles';
import { checkConnectionUnlessSaved } from '@/modules/songbook/checkConnectionUnlessSaved';
import { legacyUtils } from '@/records/legacyUtils';
import { AnalyticsEvents, reportEvent } from '@/reporting';
import type { Thunk } from '@/store';
import { getBrowseTerm, getExploreContext, getIsFeedShown } from './exploreSelectors';
import { fetchHubList } from './hubThunks';
import { requestTrackersByList } from './listLoading';
import { fetchPersonalScores, loadMorePersonalScores } from './personalFeed';
import { fetchRecentlyScores } from './recentlyViewed';
import { loadScores, reloadScores } from './scoreSearchThunks';

export const loadExploreScores = (): Thunk<Promise<void>> => (dispatch, getState) => {
  if (getExploreContext(getState()) === 'personal') return dispatch(fetchPersonalScores());
  void dispatch(fetchRecentlyScores());
  return dispatch(reloadScores());
};

/** Reloads the scores and the hubs, since both may have failed. */
export const reloadExplore = (): Thunk<Promise<void>> => (dispatch) => {
  void dispatch(fetchHubList());
  return dispatch(loadExploreScores());
};

export const loadMoreExploreScores = (): Thunk<Promise<void>> => (dispatch, getState) => {
  reportEvent(AnalyticsEvents.BROWSE_LOAD_MORE);
  return dispatch(getIsFeedShown(getState()) ? loadMorePersonalScores() : loadScores());
};

/** Loads the personal feed if it's needed but missing, for example because the user signed in during a search. */
export const loadMissingFeed = (): Thunk => (dispatch, getState) => {
  const isMissing = !getPersonalScores(getState()).items.length && !requestTrackersByList.feed.isRunning();
  if (isMissing && getExploreContext(getState()) === 'personal') void dispatch(fetchPersonalScores());
};

/** Clears the list, and loads the first page for the current search term, filters and sort order. */
export const restartSearch = (): Thunk => (dispatch, getState) => {
  dispatch(changeScoreList('REPLACE_SCORES_EXPLORE', [], null));
  dispatch(changeExploreSearchText(getBrowseTerm(getState())));
  void dispatch(reloadScores());
};

export const screenExploreThunks = {
  search:
    (text: string): Thunk =>
    (dispatch) => {
      if (text) reportEvent(AnalyticsEvents.SEARCH_SUCCESS, { text, ui: 'scores' });
      if (text.trim()) dispatch(updateSearchHistory(text.trim()));
      dispatch(searchStoreChunk.actions.setSearchTerm({ moduleKey: 'browse', searchTerm: text }));
      dispatch(restartSearch());
    },

  /** Reloads the list after the search term was cleared. */
  cancelSearch: (): Thunk => (dispatch) => {
    reportEvent(AnalyticsEvents.SEARCH_CANCEL, { ui: 'scores' });
    dispatch(restartSearch());
  },

  /** Resets the filters and the sort order, but keeps the search term. */
  resetFilters: (): Thunk => (dispatch, getState) => {
    dispatch(searchStoreChunk.actions.resetAllSelectedFilters('browse'));
    dispatch(searchStoreChunk.actions.resetSelectedSort('browse'));
    dispatch(screenExploreThunks.search(getBrowseTerm(getState())));
    reportEvent(AnalyticsEvents.SEARCH_FILTERS_RESET, { ui: 'scores' });
  },

  /** Returns whether the caller can open the tapped score. If so, reports the tap. */
  onScoreItemPress:
    (score: ScoreRecord): Thunk<boolean> =>
    (dispatch) => {
      if (!checkConnectionUnlessSaved(score)) return false;
      dispatch(scoreStoreChunk.actions.setIsCurrentScoreOfficial(!!score.publisher));
      reportScoreClick(score);
      return true;
    },
};

/** Loads suggestions for the first five characters, and keeps those that start with the whole term. */
async function fetchSuggestions(term: string) {
  const all = await requestSuggestionFile('suggestions', term).catch(() => undefined);
  const beginning = legacyUtils.toSearchable(term);
  return all?.filter((suggestion) => legacyUtils.toSearchable(suggestion).startsWith(beginning));
}

const suggestionReads = createReadTracker();

export const requestSuggestions =
  (typed: string): Thunk<Promise<void>> =>
  (dispatch, getState) =>
    suggestionReads.newest(async (isWanted) => {
      const term = typed.trim();
      const suggestions = term ? await fetchSuggestions(term) : [];
      if (term) reportEvent(AnalyticsEvents.BROWSE_SUGGESTION_REQUEST, { value: term });
      if (isWanted() && getBrowseTerm(getState()) === typed) dispatch(changeSuggestions(suggestions ?? null));
    });

export const clearSuggestions = (): Thunk => (dispatch) => {
  suggestionReads.drop();
  dispatch(changeSuggestions([]));
};
