/** What the Browse tab does when the user acts. */

import { createReadTracker } from '@/api';
import { changeExploreSearchText, changeScoreList, getPersonalScores } from '@/legacy/commonScores';
import { changeSuggestions, updateSearchHistory } from '@/legacy/search';
import { reportScoreClick } from '@/modules/score/scoreEvents';
import type { ScoreRecord } from '@/modules/score/scoreRecord';
import { scoreStoreChunk } from '@/modules/score/scoreStoreChunk';
import { searchStoreChunk } from '@/modules/search/searchStoreChunk';
import { requestSuggestionFile } from '@/modules/search/suggestionFiles';
import { checkCanOpenScore } from '@/modules/songbook/checkCanOpenScore';
import { legacyUtils } from '@/records/legacyUtils';
import { AnalyticsEvents, reportEvent } from '@/reporting';
import type { Thunk } from '@/store';
import { getBrowseTerm, getExploreContext, getIsFeedShown } from './exploreSelectors';
import { fetchHubList } from './hubThunks';
import { listRequests } from './listLoading';
import { fetchPersonalScores, loadMorePersonalScores } from './personalFeed';
import { fetchRecentlyScores } from './recentlyViewed';
import { loadScores, reloadScores } from './scoreSearchThunks';

export const loadExploreScores = (): Thunk<Promise<void>> => (dispatch, getState) => {
  if (getExploreContext(getState()) === 'personal') return dispatch(fetchPersonalScores());
  void dispatch(fetchRecentlyScores());
  return dispatch(reloadScores());
};

/** The user asks again: the hubs may have failed together with the scores. */
export const reloadExplore = (): Thunk<Promise<void>> => (dispatch) => {
  void dispatch(fetchHubList());
  return dispatch(loadExploreScores());
};

export const loadMoreExploreScores = (): Thunk<Promise<void>> => (dispatch, getState) => {
  reportEvent(AnalyticsEvents.BROWSE_LOAD_MORE);
  return dispatch(getIsFeedShown(getState()) ? loadMorePersonalScores() : loadScores());
};

/** Somebody who signed in during a search has no feed yet when the search ends. */
export const loadMissingFeed = (): Thunk => (dispatch, getState) => {
  const isMissing = !getPersonalScores(getState()).items.length && !listRequests.feed.isRunning();
  if (isMissing && getExploreContext(getState()) === 'personal') void dispatch(fetchPersonalScores());
};

/** The list empties at once, and the first page for the stored term, filters and order is asked for. */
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

  /** The field has emptied the term already. */
  cancelSearch: (): Thunk => (dispatch) => {
    reportEvent(AnalyticsEvents.SEARCH_CANCEL, { ui: 'scores' });
    dispatch(restartSearch());
  },

  /** The term stays. */
  resetFilters: (): Thunk => (dispatch, getState) => {
    dispatch(searchStoreChunk.actions.resetAllSelectedFilters('browse'));
    dispatch(searchStoreChunk.actions.resetSelectedSort('browse'));
    dispatch(screenExploreThunks.search(getBrowseTerm(getState())));
    reportEvent(AnalyticsEvents.SEARCH_FILTERS_RESET, { ui: 'scores' });
  },

  /** Answers whether the score can be opened, which is the caller's. */
  onScoreItemPress:
    (score: ScoreRecord): Thunk<boolean> =>
    (dispatch) => {
      if (!checkCanOpenScore(score)) return false;
      dispatch(scoreStoreChunk.actions.setIsCurrentScoreOfficial(!!score.publisher));
      reportScoreClick(score);
      return true;
    },
};

/** A file covers the first five characters; the rest of a longer term narrows it down. */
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
