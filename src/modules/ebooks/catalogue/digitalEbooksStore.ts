/*
 * Holds the feed, the paged search, the suggestions and the filters of the Songbooks tab. The
 * actions return only the fields that change, and the code that makes the requests decides when to
 * dispatch them. A search starts from reset pages and a stored query, and then each loaded page
 * extends the results and moves the page number on.
 */
import type { QueryParams } from '@/api';
import { createExtendedStoreChunk } from '@/store';
import type { Ebook, EbookSection } from '../ebookRecord';
import { isLastPage } from '../ebookServices';
import { applyFilterChange, type FilterChange, type FilterModel, gatherAllSelectedFilters } from './filterModel';

/** What the Songbooks tab shows below its search bar. */
export type ListResult =
  | { type: 'initialLoading' | 'searching' | 'searchEmpty' | 'feed' | 'failed' }
  | { type: 'search'; data: Ebook[] };

/**
 * Used for the initial state and by each action that discards a search, so the next search starts
 * at page 1 without old results.
 */
const emptySearch = {
  /** The submitted text and filters. Later pages use them, even if the user has typed something else since. */
  searchQuery: null as QueryParams | null,
  searchEbooksResult: [] as Ebook[],
  /** The next page to request. */
  searchPage: 1,
  didSearchEndReached: false,
};

const initialState = {
  uiListResult: { type: 'initialLoading' } as ListResult,
  ebooks: [] as EbookSection[],
  hasSections: false,

  ...emptySearch,
  searchText: '',
  isSearching: false,
  isSearchFetchingMore: false,
  suggestions: [] as string[],

  filters: null as FilterModel | null,
  hasAnySelectedFilter: false,
  isLoadingFilters: false,
};

const feed: ListResult = { type: 'feed' };

/** State of the Songbooks tab: its feed, search and filters. It stays when the user leaves the tab. */
export const digitalEbooksStore = createExtendedStoreChunk('digital_ebooks')({
  owner: 'user',
  persist: [],
  initialState,
  actions: {
    showSections: (ebooks: EbookSection[]) => ({ ebooks, hasSections: true, uiListResult: feed }),

    // Opening book 7 turns [5, 7, 9] into [7, 5, 9]. If the feed has no such section, nothing is
    // added.
    updateRecentlyViewed: (ebook: Ebook, { ebooks }) => ({
      ebooks: ebooks.map((section) =>
        section.uri === 'recently-viewed'
          ? { ...section, data: [ebook, ...section.data.filter(({ id }) => id !== ebook.id)] }
          : section,
      ),
    }),

    forgetRecentlyViewed: (_: void, { ebooks }) => ({
      ebooks: ebooks.map((section) => (section.uri === 'recently-viewed' ? { ...section, data: [] } : section)),
    }),

    // An empty page after earlier results keeps them on screen. "searchEmpty" appears only if no
    // page has found anything.
    addSearchPage: (newEbooks: Ebook[], { searchEbooksResult, searchPage }) => {
      const foundEbooks = [...searchEbooksResult, ...newEbooks];
      return {
        uiListResult: foundEbooks.length ? { type: 'search', data: foundEbooks } : { type: 'searchEmpty' },
        searchEbooksResult: foundEbooks,
        searchPage: searchPage + 1,
        didSearchEndReached: isLastPage(newEbooks),
      };
    },
    endSearching: () => ({ isSearching: false, isSearchFetchingMore: false }),
    // Leaves `uiListResult` alone, so the old list stays visible until something replaces it.
    resetPagination: () => emptySearch,
    clearSearch: () => ({ ...emptySearch, searchText: '', uiListResult: feed }),
    // Keeps the text, so that a search for it can follow.
    clearFilters: () => ({ ...emptySearch, hasAnySelectedFilter: false, filters: null, uiListResult: feed }),

    updateFilterSelected: (change: FilterChange, { filters: filterModel }) => {
      if (!filterModel) return {};
      const groups = {
        ...filterModel.filters,
        [change.type]: applyFilterChange(filterModel.filters[change.type] ?? [], change),
      };
      // The flag is computed from the new groups, so it can't disagree with them.
      return { filters: { ...filterModel, filters: groups }, hasAnySelectedFilter: !!gatherAllSelectedFilters(groups) };
    },
  },
});
