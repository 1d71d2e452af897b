import { createExtendedStoreChunk } from '@/store';

/** Parts of the app that have a search of their own. */
export const moduleKeys = {
  browse: 'browse',
  courses: 'courses',
  library: 'library',
  favorites: 'favorites',
  uploaded: 'uploaded',
  user: 'user',
  artist: 'artist',
  songbook: 'songbook',
  setList: 'setList',
  setScores: 'setScores',
  composition: 'composition',
  ebooks: 'ebooks',
  favorites_ebooks: 'favorites_ebooks',
} as const;
export type ModuleKey = keyof typeof moduleKeys;

type ByModule<Value> = { [Key in ModuleKey]?: Value };
interface WithModuleKey {
  moduleKey: ModuleKey;
}

export interface FilterEntry {
  id?: string | number;
  name?: string;
  /** Number of matching scores. */
  count?: number;
  parentId?: number;
  segment?: string;
  items?: FilterEntry[];
}

export interface FilterGroup {
  filterKey: string;
  items: FilterEntry[];
}

/** Selected filters by group and id: a boolean for a checkbox, or the text of a number field. */
type Selections = Record<string, Record<string, boolean | string>>;

export interface SortOption {
  id: string;
  name: string;
}

interface SearchSession {
  /** Start time in ms. */
  id: number;
}

const initialState = {
  isSearchInputFocused: {} as ByModule<boolean>,
  searchSession: {} as ByModule<SearchSession>,
  /** Search texts as typed, not trimmed. */
  searchTerm: {} as ByModule<string>,
  isEndEditing: false,
  /** Time in ms when the search text last changed, or '' if there is none. */
  searchQueryId: {} as ByModule<number | ''>,
  filterParams: {} as ByModule<Record<string, FilterGroup>>,
  selectedFilters: {} as ByModule<Selections>,
  sortParams: {
    browse: [
      { id: 'relevance', name: 'Relevance' },
      { id: 'comment_count', name: 'Comment count' },
      { id: 'view_count', name: 'View count' },
      { id: 'rating', name: 'Rating' },
      { id: 'date_uploaded', name: 'Upload date' },
    ],
  } as ByModule<SortOption[]>,
  selectedSort: { browse: 'relevance' } as ByModule<string>,
};
type SearchState = typeof initialState;

const maxSessionAge = 30 * 60 * 1000;

/** Keeps the search session, or starts a new one if it's half an hour old. */
function refreshSession(moduleKey: ModuleKey, { searchSession }: SearchState) {
  const session = searchSession[moduleKey];
  const isCurrent = session && Date.now() - session.id < maxSessionAge;
  return { searchSession: { ...searchSession, [moduleKey]: { id: isCurrent ? session.id : Date.now() } } };
}

function getQueryId(term: string, moduleKey: ModuleKey, { searchTerm, searchQueryId }: SearchState) {
  if (!term) return '';
  return term === searchTerm[moduleKey] ? searchQueryId[moduleKey] : Date.now();
}

/** Holds the search text, filters and sort order of each part of the app. */
export const searchStoreChunk = createExtendedStoreChunk('search')({
  owner: 'user',
  initialState,
  persist: [],
  actions: {
    createSearchSession: refreshSession,

    setSearchTerm: ({ moduleKey, searchTerm }: WithModuleKey & { searchTerm: string }, state) => ({
      searchTerm: { ...state.searchTerm, [moduleKey]: searchTerm },
      searchQueryId: { ...state.searchQueryId, [moduleKey]: getQueryId(searchTerm, moduleKey, state) },
      ...refreshSession(moduleKey, state),
    }),

    /** Sets a filter, or toggles it if `value` isn't given. An empty text is stored as false. */
    setSelectedFilters: (
      {
        moduleKey,
        filterKey,
        itemId,
        value,
      }: WithModuleKey & { filterKey: string; itemId: string | number; value?: boolean | string },
      state,
    ) => {
      const selections = state.selectedFilters[moduleKey];
      const groupSelections = selections?.[filterKey];
      const newValue = value === undefined ? !groupSelections?.[itemId] : value || false;
      const newSelections = { ...selections, [filterKey]: { ...groupSelections, [itemId]: newValue } };
      return {
        selectedFilters: { ...state.selectedFilters, [moduleKey]: newSelections },
        ...refreshSession(moduleKey, state),
      };
    },

    resetSelectedFilters: ({ moduleKey, filterKey }: WithModuleKey & { filterKey: string }, { selectedFilters }) => ({
      selectedFilters: { ...selectedFilters, [moduleKey]: { ...selectedFilters[moduleKey], [filterKey]: {} } },
    }),
    resetAllSelectedFilters: (moduleKey: ModuleKey, { selectedFilters }) => ({
      selectedFilters: { ...selectedFilters, [moduleKey]: {} },
    }),
    resetSelectedSort: (moduleKey: ModuleKey, { selectedSort }) => ({
      selectedSort: { ...selectedSort, [moduleKey]: initialState.selectedSort[moduleKey] },
    }),

    setFilterParams: (
      { moduleKey, filterParams }: WithModuleKey & { filterParams: Record<string, FilterGroup> },
      state,
    ) => ({
      filterParams: { ...state.filterParams, [moduleKey]: filterParams },
    }),
    setSortParams: ({ moduleKey, sortParams }: WithModuleKey & { sortParams: SortOption[] }, state) => ({
      sortParams: { ...state.sortParams, [moduleKey]: sortParams },
    }),
    setSelectedSort: ({ moduleKey, itemId }: WithModuleKey & { itemId: string }, { selectedSort }) => ({
      selectedSort: { ...selectedSort, [moduleKey]: itemId },
    }),
    setIsSearchInputFocused: ({ moduleKey, isFocused }: WithModuleKey & { isFocused: boolean }, state) => ({
      isSearchInputFocused: { ...state.isSearchInputFocused, [moduleKey]: isFocused },
    }),
  },
});
