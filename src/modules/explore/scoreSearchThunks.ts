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
import type { VLScore } from '@/records/VLScore';
import { AnalyticsEvents, reportEvent } from '@/reporting';
import { createStateOutsideStore, store, type Thunk } from '@/store';
import { getBrowseEventContext, getBrowseTerm } from './exploreSelectors';
import { runListRequest } from './listLoading';
import { performSearch, searchFailedMessage } from './performSearch';
import { reportResultViews } from './resultEvents';
import { processSearchOptionsNew } from './searchOptions';

/**
 * Searches the catalogue page by page for two lists, Browse and Library, which have their own page
 * counters and their own channel in `runListRequest`. A load reads the store, chooses between
 * first and next page by its action type, and requests the page after the stored index. Once the
 * reply is there, `isCurrent()` decides whether it may still change anything. Then a failure, an
 * empty page and new scores take separate paths. A next page needs a known total above the number
 * of listed scores, so a list with the total null can't grow until a first page succeeds.
 */
const hasMore = (scores: unknown[], total: number | null) => total !== null && scores.length < total;

/** Reports a failed search. If the first page has failed, also empties the list and clears the total. */
function handleFailure(actionType: BrowseListAction | LibraryListAction, isNextPage: boolean) {
  reportEvent('updateScores', { message: searchFailedMessage });
  // A failed next page leaves the list, total and page index alone, so the next load asks for the
  // same page again.
  if (!isNextPage) store.dispatch(changeScoreList(actionType, [], null));
}

/** Ends a list after an empty page. The total can be too high, because it includes invalid scores, which are hidden. */
function endList(actionType: BrowseListAction | LibraryListAction, scores: VLScore[]) {
  // Makes `hasMore` false: if 20 scores are listed and the service claims 45, the total becomes
  // 20, and a further load returns before sending a request.
  store.dispatch(changeScoreList(actionType, scores, scores.length));
}

/** Loads the first or the next page for the search term, filters and sort order of the Browse tab. */
export const updateScores =
  (actionType: BrowseListAction): Thunk<Promise<void>> =>
  async (dispatch, getState) => {
    const state = getState();
    const { scores: loadedScores, total, lastPageIndex, submittedText } = getCommonScoresState(state);
    const isNextPage = actionType === 'APPEND_SCORES_EXPLORE';
    if (isNextPage && !hasMore(loadedScores, total)) return;

    const eventContext = getBrowseEventContext(state);
    // A next page repeats the submitted text, because the text in the search field may have
    // changed since the first page. An index of 0 gives page 1.
    const query = processSearchOptionsNew({
      searchText: isNextPage ? submittedText : getBrowseTerm(state),
      lastPageIndex: isNextPage ? lastPageIndex : 0,
      filters: getFiltersAsQueryParams('browse')(state),
      sort: eventContext.sort ?? getSortInBrowse(state),
    });
    const offset = isNextPage ? loadedScores.length : 0;

    await runListRequest('browse', isNextPage ? 'nextPage' : 'runLatest', async (isCurrent) => {
      dispatch(changeSubmittedSearchText(query.text));
      // A failure becomes undefined instead of an exception, so it also passes the `isCurrent()`
      // check. A late failure of an older search therefore can't empty the newer list.
      const result = await performSearch(query).catch(() => undefined);
      if (!isCurrent()) return;
      if (!result) return handleFailure(actionType, isNextPage);

      const { roughFilters } = result;
      const newScores = isNextPage ? getNewItems(result.scores, loadedScores) : result.scores;
      // Checks the page as received, not `newScores`. A page with nothing but already listed
      // scores must still advance the index, or the same page would be requested forever.
      if (isNextPage && !result.scores.length) return endList('REPLACE_SCORES_EXPLORE', loadedScores);
      reportResultViews(newScores, {
        ...eventContext,
        searchQuery: query.text,
        sort: query.sort,
        page: query.page,
        offset,
      });
      dispatch(incrementPageIndex('EXPLORE'));
      dispatch(changeScoreList(actionType, newScores, result.total));
      dispatch(searchThunks.setFilterParams({ moduleKey: 'browse', roughFilters }));
      if (newScores.some(({ isOfficial }) => isOfficial)) reportEvent(AnalyticsEvents.BROWSE_OFFICIAL_SCORE_SHOW);
    });
  };

export const loadScores = () => updateScores('APPEND_SCORES_EXPLORE');

export const reloadScores = (): Thunk<Promise<void>> => (dispatch) => {
  // `updateScores` increments the stored index after a first page too. Without this reset, a
  // reload after three pages would leave 4, and the next load would request page 5.
  dispatch(resetPageIndex('EXPLORE'));
  return dispatch(updateScores('REPLACE_SCORES_EXPLORE'));
};

const librarySearch = createStateOutsideStore('user', () => ({
  /** Search text of the first page, reused for the next ones, because the Browse tab can change `searchText`. */
  text: '',
}));

export const updateLibraryScores =
  (actionType: LibraryListAction): Thunk<Promise<void>> =>
  async (dispatch, getState) => {
    const { searchText, libraryScores, totalLibrary, libraryLastPageIndex } = getCommonScoresState(getState());
    const isNextPage = actionType === 'APPEND_SCORES_LIBRARY';
    if (isNextPage && !hasMore(libraryScores, totalLibrary)) return;
    if (!isNextPage) librarySearch.text = searchText;
    // Unlike in `updateScores`, the stored index is also used for a first page, so it must be 0 by
    // then. No sort is passed, which selects `BROWSE_SEARCH_SORT.VIEWS`.
    const query = processSearchOptionsNew({ searchText: librarySearch.text, lastPageIndex: libraryLastPageIndex });

    await runListRequest('library', isNextPage ? 'nextPage' : 'runLatest', async (isCurrent) => {
      const result = await performSearch(query).catch(() => undefined);
      if (!isCurrent()) return;
      if (!result) return handleFailure(actionType, isNextPage);
      if (isNextPage && !result.scores.length) return endList('REPLACE_SCORES_LIBRARY', libraryScores);
      dispatch(incrementPageIndex('LIBRARY'));
      const newScores = isNextPage ? getNewItems(result.scores, libraryScores) : result.scores;
      dispatch(changeScoreList(actionType, newScores, result.total));
    });
  };
