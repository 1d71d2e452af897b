import { createReadTracker, type IsWanted, type QueryParams } from '@/api';
import { requestSuggestionFile } from '@/modules/search/suggestionFiles';
import type { Thunk } from '@/store';
import { requestEbookFilters, requestMatchingEbooks, requestEbookSections } from '../ebookServices';
import { digitalEbooksStore } from './digitalEbooksStore';
import { type FilterChange, gatherAllSelectedFilters, mergeFilters } from './filterModel';

const { actions, props, getRoot } = digitalEbooksStore;
const sectionReads = createReadTracker();
const searchReads = createReadTracker();
const filterReads = createReadTracker();
const suggestionReads = createReadTracker();

const showFailure = () => actions.setUiListResult({ type: 'failed' });

const fetchInitial = (): Thunk<Promise<void>> => (dispatch, getState) =>
  sectionReads.newest(async (isWanted) => {
    const sections = await requestEbookSections().catch(() => undefined);
    if (!isWanted()) return;
    if (sections) dispatch(actions.showSections(sections));
    else if (['initialLoading', 'feed'].includes(props.getUiListResult(getState()).type)) dispatch(showFailure());
  });

/** Reloads the feed after a sign-in or sign-out. If the feed had loaded before, search results stay on screen. */
const renewSections = (): Thunk<Promise<void>> => (dispatch, getState) => {
  if (!props.getHasSections(getState())) return dispatch(fetchInitial());
  dispatch(actions.forgetRecentlyViewed());
  return sectionReads.newest(async (isWanted) => {
    const sections = await requestEbookSections().catch(() => undefined);
    if (sections && isWanted()) dispatch(actions.setEbooks(sections));
  });
};

const loadSearchPage =
  (query: QueryParams, isWanted: IsWanted): Thunk<Promise<void>> =>
  async (dispatch, getState) => {
    dispatch(actions.setIsSearching(true));
    const page = props.getSearchPage(getState());
    const found = await requestMatchingEbooks(query, page).catch(() => undefined);
    if (!isWanted()) return;
    if (found) dispatch(actions.addSearchPage(found));
    else if (page === 1) dispatch(showFailure());
    dispatch(actions.endSearching());
  };

const dropSearch = (): Thunk => (dispatch, getState) => {
  searchReads.drop();
  dispatch(actions.endSearching());
  if (props.getUiListResult(getState()).type === 'searching') dispatch(actions.setUiListResult({ type: 'feed' }));
};

/** Loads the first page of the submitted search, or retries it. */
const loadSearch = (): Thunk<Promise<void>> => async (dispatch, getState) => {
  const query = props.getSearchQuery(getState());
  if (!query) return;
  dispatch(actions.setUiListResult({ type: 'searching' }));
  await searchReads.newest((isWanted) => dispatch(loadSearchPage(query, isWanted)));
};

/** Cancels the running search, and starts a new one if there's a text or a filter. */
const startSearch = (): Thunk<Promise<void>> => async (dispatch, getState) => {
  dispatch(dropSearch());
  dispatch(actions.resetPagination());
  const { filters, searchText } = getRoot(getState());
  const selection = gatherAllSelectedFilters(filters?.filters);
  if (!selection && !searchText) return;

  dispatch(actions.setSearchQuery({ ...selection, text: searchText }));
  await dispatch(loadSearch());
};

const continueSearch = (): Thunk<Promise<void>> => async (dispatch, getState) => {
  const { searchQuery, didSearchEndReached } = getRoot(getState());
  if (!searchQuery || didSearchEndReached) return;
  await searchReads.nextPage((isWanted) => {
    dispatch(actions.setIsSearchFetchingMore(true));
    return dispatch(loadSearchPage(searchQuery, isWanted));
  });
};

const searchEbooks = (isFetchingMore: boolean) => (isFetchingMore ? continueSearch() : startSearch());

const dropFilters = (): Thunk => (dispatch) => {
  filterReads.drop();
  dispatch(dropSearch());
  dispatch(actions.clearFilters());
};

/** Returns to the feed, and clears the text and the filters. */
const leaveSearch = (): Thunk => (dispatch, getState) => {
  dispatch(props.getHasAnySelectedFilter(getState()) ? dropFilters() : dropSearch());
  dispatch(actions.clearSearch());
};

const submitSearch = (): Thunk<Promise<void>> => async (dispatch, getState) => {
  if (props.getSearchText(getState())) await dispatch(startSearch());
  else dispatch(dropFilters());
};

/** Clears the filters, and then searches for the text alone. Without a text, shows the feed. */
const clearAllFilters = (): Thunk<Promise<void>> => (dispatch) => {
  dispatch(dropFilters());
  return dispatch(startSearch());
};

const searchSuggestions =
  (text: string): Thunk<Promise<void>> =>
  (dispatch) =>
    suggestionReads.newest(async (isWanted) => {
      try {
        const suggestions = await requestSuggestionFile('ebook_suggestions', text);
        if (isWanted()) dispatch(actions.setSuggestions(suggestions ?? []));
      } catch {
        // Some texts have no suggestion file. Keep the previous suggestions then.
      }
    });

const clearSuggestions = (): Thunk => (dispatch) => {
  suggestionReads.drop();
  dispatch(actions.setSuggestions([]));
};

/** Applies the user's change to the filters, if there is one. Then loads the filters again, with their new counts. */
const updateFilterItem =
  (change?: FilterChange): Thunk<Promise<void>> =>
  (dispatch, getState) =>
    filterReads.newest(async (isWanted) => {
      if (change) dispatch(actions.updateFilterSelected(change));
      const { filters: model, searchText } = getRoot(getState());
      const selection = gatherAllSelectedFilters(model?.filters);
      dispatch(actions.setIsLoadingFilters(!model));
      dispatch(actions.setHasAnySelectedFilter(!!selection));

      const reply = await requestEbookFilters({ ...selection, text: searchText || undefined }).catch(() => undefined);
      if (!isWanted()) return;
      if (reply) {
        mergeFilters(reply.filters, selection);
        dispatch(actions.setFilters(reply));
      }
      dispatch(actions.setIsLoadingFilters(false));
    });

export const ebookCatalogueThunks = {
  fetchInitial,
  renewSections,
  searchEbooks,
  retrySearch: loadSearch,
  submitSearch,
  leaveSearch,
  searchSuggestions,
  clearSuggestions,
  updateFilterItem,
  clearAllFilters,
};
