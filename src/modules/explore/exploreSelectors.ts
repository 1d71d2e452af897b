import { getCommonScoresState, getPersonalScores } from '@/legacy/commonScores';
import { getIsAuthorized } from '@/modules/auth/authStoreChunk';
import {
  getAllSelectedFiltersQuantity,
  getFlattenedSelectedFilters,
  getSearchQueryId,
  getSearchTerm,
  getSelectedSort,
} from '@/modules/search/searchSelectors';
import type { VLScore } from '@/records/VLScore';
import type { RootState } from '@/store';

export const getBrowseTerm = getSearchTerm('browse');
export const getSelectedBrowseFilters = getFlattenedSelectedFilters('browse');

const hasFeed = (state: RootState) =>
  getIsAuthorized(state) && !getAllSelectedFiltersQuantity('browse')(state) && getSelectedSort(state) === 'relevance';

/** Returns "personal" if a signed-in user has no search term, no filters and the default sort order. */
export const getExploreContext = (state: RootState) =>
  hasFeed(state) && !getBrowseTerm(state) ? 'personal' : 'common';

/** Whether the list shows the personal feed. Typing a search term doesn't hide the feed, but submitting it does. */
export const getIsFeedShown = (state: RootState) =>
  hasFeed(state) && !(getBrowseTerm(state) && getCommonScoresState(state).submittedText);

export const getExploreScores = (state: RootState): VLScore[] =>
  getIsFeedShown(state) ? getPersonalScores(state).items : getCommonScoresState(state).scores;

/** Whether the list shows results for filters or for a submitted search term. */
export const getAreResultsShown = (state: RootState) =>
  !getIsFeedShown(state) &&
  (!!getCommonScoresState(state).submittedText || getAllSelectedFiltersQuantity('browse')(state) > 0);

/** Whether the first page has loaded. This distinguishes a search without results from a failed request. */
export const getIsExploreLoaded = (state: RootState) =>
  getIsFeedShown(state) ? !!getPersonalScores(state).page : getCommonScoresState(state).total !== null;

export const getIsExploreLoading = (state: RootState) => getCommonScoresState(state).isLoading;

/** Returns the event parameters for the list of the Browse tab. */
export const getBrowseEventContext = (state: RootState) => ({
  filters: getSelectedBrowseFilters(state),
  sort: getSelectedSort(state),
  searchQueryId: getSearchQueryId('browse')(state),
  searchQuery: getBrowseTerm(state),
});
