import { getCommonScores, getPersonalScores } from '@/legacy/commonScores';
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

/** A user who asks for nothing gets the personal feed, everybody else the catalogue's search. */
export const getExploreContext = (state: RootState) =>
  hasFeed(state) && !getBrowseTerm(state) ? 'personal' : 'common';

/** The feed stays while a term is typed: until it is sent there is nothing else to show. */
export const getIsFeedShown = (state: RootState) =>
  hasFeed(state) && !(getBrowseTerm(state) && getCommonScores(state).askedText);

export const getExploreScores = (state: RootState): VLScore[] =>
  getIsFeedShown(state) ? getPersonalScores(state).items : getCommonScores(state).scores;

/** The list answers a term or filters. A term that is only typed changes nothing yet. */
export const getIsSearchShown = (state: RootState) =>
  !getIsFeedShown(state) && (!!getCommonScores(state).askedText || getAllSelectedFiltersQuantity('browse')(state) > 0);

/** An empty list that has had no answer has failed; it hasn't "found nothing". */
export const getIsExploreLoaded = (state: RootState) =>
  getIsFeedShown(state) ? !!getPersonalScores(state).page : getCommonScores(state).total !== null;

export const getIsExploreLoading = (state: RootState) => getCommonScores(state).isLoading;

/** What events say of the Browse list. */
export const getBrowseEventContext = (state: RootState) => ({
  filters: getSelectedBrowseFilters(state),
  sort: getSelectedSort(state),
  searchQueryId: getSearchQueryId('browse')(state),
  searchQuery: getBrowseTerm(state),
});
