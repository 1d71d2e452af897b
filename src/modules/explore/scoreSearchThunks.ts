/** Loads pages of the catalogue's search, for the Browse tab and for the Library. */

import {
  type BrowseListAction,
  changeSubmittedSearchText,
  changeScoreList,
  getCommonScoresState,
  incrementPageIndex,
  type LibraryListAction,
  resetPageIndex,
} from '@/legacy/commonScores';
import { getSortInBrowse } from '@/legacy/filters';
import { getFiltersAsQueryParams } from '@/modules/search/searchSelectors';
import { searchThunks } from '@/modules/search/searchThunks';
import { getNewItems } from '@/records/pagedList';
import { AnalyticsEvents, reportEvent } from '@/reporting';
import { createStateOutsideStore, store, type Thunk } from '@/store';
import { getBrowseEventContext, getBrowseTerm } from './exploreSelectors';
import { runListRequest } from './listLoading';
import { performSearch, searchFailedMessage } from './performSearch';
import { reportResultViews } from './resultEvents';
import { processSearchOptionsNew } from './searchOptions';

const hasMore = (scores: unknown[], total: number | null) => total !== null && scores.length < total;

/** Reports a failed search. If the first page has failed, also empties the list and clears the total. */
function fail(type: BrowseListAction | LibraryListAction, isAppended: boolean) {
  reportEvent('updateScores', { message: searchFailedMessage });
  if (!isAppended) store.dispatch(changeScoreList(type, [], null));
}

/** Loads the first or the next page for the search term, filters and sort order of the Browse tab. */
export const updateScores =
  (type: BrowseListAction): Thunk<Promise<void>> =>
  async (dispatch, getState) => {
    const state = getState();
    const { scores: held, total, lastPageIndex, askedText } = getCommonScoresState(state);
    const isAppended = type === 'APPEND_SCORES_EXPLORE';
    if (isAppended && !hasMore(held, total)) return;

    const list = getBrowseEventContext(state);
    const query = processSearchOptionsNew({
      searchText: isAppended ? askedText : getBrowseTerm(state),
      lastPageIndex: isAppended ? lastPageIndex : 0,
      filters: getFiltersAsQueryParams('browse')(state),
      sort: list.sort ?? getSortInBrowse(state),
    });
    const offset = isAppended ? held.length : 0;

    await runListRequest('browse', isAppended ? 'nextPage' : 'newest', async (isWanted) => {
      dispatch(changeSubmittedSearchText(query.text));
      const found = await performSearch(query).catch(() => undefined);
      if (!isWanted()) return;
      if (!found) return fail(type, isAppended);

      const { roughFilters } = found;
      const scores = isAppended ? getNewItems(found.scores, held) : found.scores;
      // The total can include invalid scores, which are never shown. So an empty page also ends the list.
      if (isAppended && !found.scores.length)
        return void dispatch(changeScoreList('REPLACE_SCORES_EXPLORE', held, held.length));
      reportResultViews(scores, { ...list, searchQuery: query.text, sort: query.sort, page: query.page, offset });
      dispatch(incrementPageIndex('EXPLORE'));
      dispatch(changeScoreList(type, scores, found.total));
      dispatch(searchThunks.setFilterParams({ moduleKey: 'browse', roughFilters }));
      if (scores.some(({ isOfficial }) => isOfficial)) reportEvent(AnalyticsEvents.BROWSE_OFFICIAL_SCORE_SHOW);
    });
  };

export const loadScores = () => updateScores('APPEND_SCORES_EXPLORE');

export const reloadScores = (): Thunk<Promise<void>> => (dispatch) => {
  dispatch(resetPageIndex('EXPLORE'));
  return dispatch(updateScores('REPLACE_SCORES_EXPLORE'));
};

const library = createStateOutsideStore('user', () => ({
  /** Search text of the first page, reused for the next ones, because the Browse tab can change `searchText`. */
  libraryText: '',
}));

export const updateLibraryScores =
  (type: LibraryListAction): Thunk<Promise<void>> =>
  async (dispatch, getState) => {
    const { searchText, libraryScores, totalLibrary, libraryLastPageIndex } = getCommonScoresState(getState());
    const isAppended = type === 'APPEND_SCORES_LIBRARY';
    if (isAppended && !hasMore(libraryScores, totalLibrary)) return;
    if (!isAppended) library.libraryText = searchText;
    const query = processSearchOptionsNew({ searchText: library.libraryText, lastPageIndex: libraryLastPageIndex });

    await runListRequest('library', isAppended ? 'nextPage' : 'newest', async (isWanted) => {
      const found = await performSearch(query).catch(() => undefined);
      if (!isWanted()) return;
      if (!found) return fail(type, isAppended);
      dispatch(incrementPageIndex('LIBRARY'));
      const scores = isAppended ? getNewItems(found.scores, libraryScores) : found.scores;
      dispatch(changeScoreList(type, scores, found.total));
    });
  };
