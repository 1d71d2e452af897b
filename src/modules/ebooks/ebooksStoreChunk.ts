/*
 * Holds the songbooks found by a search, its filter groups and the chosen filter. A choice goes
 * through `setCustomFilter`, and the books found go through `setEbooksFields`, which adds later
 * pages to those already there.
 */
import { createExtendedStoreChunk } from '@/store';

interface FilterItem {
  id?: string | number;
  type?: string;
  name: string;
}
export type Filters = Record<string, FilterItem[]>;
/** One group's key and the chosen value. */
export type Selection = Record<string, string | number | undefined>;

interface EbooksState {
  isLoadingEbooks: boolean;
  ebooks: object[];
  /**
   * `setEbooksFields` stores the page that it has just added, not the next one to request.
   */
  page: number;
  /** The groups of the last search made without a selection. */
  filters: [group: string, items: FilterItem[]][];
  selectedFilters: Selection | null;
  filterNameAnalytics: string;
}

const initialState: EbooksState = {
  isLoadingEbooks: true,
  ebooks: [],
  page: 1,
  filters: [],
  selectedFilters: null,
  filterNameAnalytics: '',
};

type Found = Pick<EbooksState, 'ebooks' | 'page' | 'selectedFilters'> & { filters?: Filters };
interface Choice {
  selectedFilter: Selection;
  filterNameAnalytics: string;
  /**
   * The key in `selectedFilter` whose value is compared with the current selection.
   */
  filterTitle: string;
}

export const ebooksStoreChunk = createExtendedStoreChunk('ebooks')({
  owner: 'user',
  persist: [],
  initialState,
  actions: {
    setPartialFieldsEbooks: (fields: Partial<EbooksState>) => fields,

    // Page 1 starts a new list, and later pages are appended. `selectedFilters` isn't stored here.
    // It only decides whether the groups are replaced: a search with a selection keeps the earlier
    // groups, so the other choices stay available.
    setEbooksFields: ({ ebooks, filters, page, selectedFilters }: Found, state) => ({
      ebooks: page === 1 ? ebooks : [...state.ebooks, ...ebooks],
      filters: filters && !selectedFilters ? Object.entries(filters) : state.filters,
      page,
    }),

    /** One filter at most; choosing the chosen one clears it. */
    setCustomFilter: ({ selectedFilter, filterNameAnalytics, filterTitle }: Choice, { selectedFilters }) => ({
      selectedFilters: selectedFilters?.[filterTitle] === selectedFilter[filterTitle] ? null : selectedFilter,
      filterNameAnalytics,
    }),
  },
});
