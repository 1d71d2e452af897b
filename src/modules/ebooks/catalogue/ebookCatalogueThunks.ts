/*
 * Loads the feed, the search results, the suggestions and the filters into the catalogue store.
 * Each of the four has its own read tracker, so a newer call outdates only older calls of the same
 * kind, and replies are checked with `isCurrent` before they're stored. A search combines the
 * typed text and the selected filters into a stored query, which its first page, its retries and
 * its later pages share. Failed requests don't reject, but show an error or leave the earlier data
 * in place.
 */
import { createReadTracker, type IsCurrent, type QueryParams } from '@/api';
import { requestSuggestionFile } from '@/modules/search/suggestionFiles';
import { getStoreValue, store, type Thunk } from '@/store';
import { requestEbookFilters, requestMatchingEbooks, requestEbookSections } from '../ebookServices';
import { digitalEbooksStore } from './digitalEbooksStore';
import { type FilterChange, gatherAllSelectedFilters, mergeFilters } from './filterModel';

const { actions, props, getRoot } = digitalEbooksStore;
const sectionReadTracker = createReadTracker();
const searchReadTracker = createReadTracker();
const filterReadTracker = createReadTracker();
const suggestionReadTracker = createReadTracker();

const showFailure = () => actions.setUiListResult({ type: 'failed' });

const fetchInitial = (): Thunk<Promise<void>> => (dispatch, getState) =>
  sectionReadTracker.runLatest(async (isCurrent) => {
    const sections = await requestEbookSections().catch(() => undefined);
    if (!isCurrent()) return;
    // A loaded feed replaces whatever is on screen, even search results. A failure is shown only
    // while the tab is loading or on the feed, so it can't hide a search.
    if (sections) dispatch(actions.showSections(sections));
    else if (['initialLoading', 'feed'].includes(props.getUiListResult(getState()).type)) dispatch(showFailure());
  });

/** Reloads the feed after a sign-in or sign-out. If the feed had loaded before, search results stay on screen. */
export function reloadSections() {
  if (!getStoreValue(props.getHasSections)) return store.dispatch(fetchInitial());
  store.dispatch(actions.forgetRecentlyViewed());
  return sectionReadTracker.runLatest(async (isCurrent) => {
    const sections = await requestEbookSections().catch(() => undefined);
    // Doesn't use `showSections`, which would also switch the tab from search results to the feed.
    if (sections && isCurrent()) store.dispatch(actions.setEbooks(sections));
  });
}

async function loadSearchPage(query: QueryParams, isCurrent: IsCurrent) {
  store.dispatch(actions.setIsSearching(true));
  const page = getStoreValue(props.getSearchPage);
  const ebooks = await requestMatchingEbooks(query, page).catch(() => undefined);
  // An outdated load must not end the loading flags either, as they may belong to a newer search
  // by now.
  if (!isCurrent()) return;
  // If page 2 fails, the results and the page number stay as they are, so the next attempt
  // requests page 2 again. Only a failed first page shows the error.
  if (ebooks) store.dispatch(actions.addSearchPage(ebooks));
  else if (page === 1) store.dispatch(showFailure());
  store.dispatch(actions.endSearching());
}

function cancelSearch() {
  // The dropped load returns without touching the store. So the flags, and the "searching" state,
  // have to be ended here.
  searchReadTracker.drop();
  store.dispatch(actions.endSearching());
  if (getStoreValue(props.getUiListResult).type === 'searching')
    store.dispatch(actions.setUiListResult({ type: 'feed' }));
}

/** Loads the first page of the submitted search, or retries it. */
export async function loadSearch() {
  const query = getStoreValue(props.getSearchQuery);
  if (!query) return;
  store.dispatch(actions.setUiListResult({ type: 'searching' }));
  await searchReadTracker.runLatest((isCurrent) => loadSearchPage(query, isCurrent));
}

/** Cancels the running search, and starts a new one if there's a text or a filter. */
async function startSearch() {
  cancelSearch();
  store.dispatch(actions.resetPagination());
  const { filters, searchText } = getStoreValue(getRoot);
  const selection = gatherAllSelectedFilters(filters?.filters);
  // The stored query is null at this point, so loading further pages does nothing either.
  if (!selection && !searchText) return;

  // For the text "duets" and the instruments 1 and 3, the query is { instrument: [1, 3], text:
  // 'duets' }.
  store.dispatch(actions.setSearchQuery({ ...selection, text: searchText }));
  await loadSearch();
}

async function continueSearch() {
  const { searchQuery, didSearchEndReached } = getStoreValue(getRoot);
  if (!searchQuery || didSearchEndReached) return;
  await searchReadTracker.nextPage((isCurrent) => {
    store.dispatch(actions.setIsSearchFetchingMore(true));
    return loadSearchPage(searchQuery, isCurrent);
  });
}

const searchEbooks =
  (isFetchingMore: boolean): Thunk<Promise<void>> =>
  () =>
    isFetchingMore ? continueSearch() : startSearch();

/**
 * The filter update is dropped first, because its reply would otherwise put the filters back after
 * they're cleared.
 */
function resetFilters() {
  filterReadTracker.drop();
  cancelSearch();
  store.dispatch(actions.clearFilters());
}

/** Returns to the feed, and clears the text and the filters. */
export function leaveSearch() {
  // Resetting also discards the loaded filter list, so it's done only if a filter is selected.
  if (getStoreValue(props.getHasAnySelectedFilter)) resetFilters();
  else cancelSearch();
  store.dispatch(actions.clearSearch());
}

export async function submitSearch() {
  if (getStoreValue(props.getSearchText)) await startSearch();
  else resetFilters();
}

/** Clears the filters, and then searches for the text alone. Without a text, shows the feed. */
export function clearAllFilters() {
  // Must come before the new search, which reads the selected filters from the store.
  resetFilters();
  return startSearch();
}

const searchSuggestions =
  (text: string): Thunk<Promise<void>> =>
  (dispatch) =>
    suggestionReadTracker.runLatest(async (isCurrent) => {
      try {
        const suggestions = await requestSuggestionFile('ebook_suggestions', text);
        if (isCurrent()) dispatch(actions.setSuggestions(suggestions ?? []));
      } catch {
        // Some texts have no suggestion file. Keep the previous suggestions then.
      }
    });

export function clearSuggestions() {
  // Without this, a reply still on its way could fill the list again.
  suggestionReadTracker.drop();
  store.dispatch(actions.setSuggestions([]));
}

/** Applies the user's change to the filters, if there is one. Then loads the filters again, with their new counts. */
const updateFilterItem =
  (change?: FilterChange): Thunk<Promise<void>> =>
  (dispatch, getState) =>
    filterReadTracker.runLatest(async (isCurrent) => {
      // Applied before the request, so the change is visible at once and survives a failure. The
      // state below must be read after it, so that the request includes the change.
      if (change) dispatch(actions.updateFilterSelected(change));
      const { filters: filterModel, searchText } = getRoot(getState());
      const selection = gatherAllSelectedFilters(filterModel?.filters);
      dispatch(actions.setIsLoadingFilters(!filterModel));
      dispatch(actions.setHasAnySelectedFilter(!!selection));

      const reply = await requestEbookFilters({ ...selection, text: searchText || undefined }).catch(() => undefined);
      if (!isCurrent()) return;
      if (reply) {
        // Marks the selection that was sent in the reply before storing it, as the reply would
        // otherwise replace the user's choice.
        mergeFilters(reply.filters, selection);
        dispatch(actions.setFilters(reply));
      }
      dispatch(actions.setIsLoadingFilters(false));
    });

export const ebookCatalogueThunks = { fetchInitial, searchEbooks, searchSuggestions, updateFilterItem };
