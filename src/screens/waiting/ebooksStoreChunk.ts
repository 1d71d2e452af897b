import type { FilterItem, Filters } from '@/modules/ebooks/ebookServices';
import { createExtendedStoreChunk } from '@/store';

/** The selected filter: the key of its group and its value. */
export type Selection = Record<string, string | number | undefined>;

const initialState = {
  isLoadingEbooks: true,
  ebooks: [] as object[],
  page: 1,
  /** The available filters. They come from the last search in which no filter was selected. */
  filters: [] as [group: string, items: FilterItem[]][],
  selectedFilters: null as Selection | null,
  filterNameAnalytics: '',
};
type EbooksState = typeof initialState;

type EbooksPage = Pick<EbooksState, 'ebooks' | 'page' | 'selectedFilters'> & { filters?: Filters };
interface SelectedFilter {
  selectedFilter: Selection;
  filterNameAnalytics: string;
  filterTitle: string;
}

export const ebooksStoreChunk = createExtendedStoreChunk('ebooks')({
  owner: 'user',
  persist: [],
  initialState,
  actions: {
    setPartialFieldsEbooks: (fields: Partial<EbooksState>) => fields,

    setEbooksFields: ({ ebooks, filters, page, selectedFilters }: EbooksPage, state) => ({
      ebooks: page === 1 ? ebooks : [...state.ebooks, ...ebooks],
      filters: filters && !selectedFilters ? Object.entries(filters) : state.filters,
      page,
    }),

    /** Selects a filter in place of the previous one, or clears it if it was already selected. */
    setCustomFilter: ({ selectedFilter, filterNameAnalytics, filterTitle }: SelectedFilter, { selectedFilters }) => ({
      selectedFilters: selectedFilters?.[filterTitle] === selectedFilter[filterTitle] ? null : selectedFilter,
      filterNameAnalytics,
    }),
  },
});
