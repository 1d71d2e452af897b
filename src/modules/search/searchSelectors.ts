import { createSelector, type RootState } from '@/store';
import { camelToSnake } from './keyCases';
import { type ModuleKey, searchStoreChunk } from './searchStoreChunk';

const { props } = searchStoreChunk;

export interface FlatSelectedFilter {
  key: string;
  value: string;
}

export const getSearchTerm = (key: ModuleKey) => (state: RootState) => props.getSearchTerm(state)[key] ?? '';
export const getIsSearchInputFocused = (key: ModuleKey) => (state: RootState) =>
  props.getIsSearchInputFocused(state)[key] ?? false;
export const getSearchSession = (key: ModuleKey) => (state: RootState) => props.getSearchSession(state)[key];
export const getSearchQueryId = (key: ModuleKey) => (state: RootState) => props.getSearchQueryId(state)[key];

const getSelections = (key: ModuleKey) => (state: RootState) => props.getSelectedFilters(state)[key];

export const getSortAsQueryParams = (key: ModuleKey) =>
  createSelector([(state: RootState) => props.getSelectedSort(state)[key]], (sort) => (sort ? { sort } : {}));

/** Each group names its checked items, even none; a typed value is a parameter of its own. */
export const getFiltersAsQueryParams = (key: ModuleKey) =>
  createSelector([getSelections(key)], (selections) => {
    const params: Record<string, string> = {};
    for (const [group, items] of Object.entries(selections ?? {})) {
      params[camelToSnake(group)] = Object.keys(items)
        .filter((id) => items[id] === true)
        .join(',');
      for (const [id, value] of Object.entries(items)) if (typeof value === 'string') params[id] = value;
    }
    return params;
  });

/** An empty list means that no filter is set. */
export const getFlattenedSelectedFilters = (key: ModuleKey) =>
  createSelector([getSelections(key)], (selections) =>
    Object.entries(selections ?? {}).flatMap(([group, items]) =>
      Object.entries(items).flatMap(([id, value]): FlatSelectedFilter[] =>
        value ? [{ key: camelToSnake(group), value: value === true ? id : value }] : [],
      ),
    ),
  );

const countSelected = (items: object = {}) => Object.values(items).filter(Boolean).length;

/** How many groups hold a selection. */
export const getAllSelectedFiltersQuantity = (key: ModuleKey) => (state: RootState) =>
  Object.values(getSelections(key)(state) ?? {}).filter(countSelected).length;

export const getBrowseFilters = (state: RootState) => props.getFilterParams(state).browse;
export const getBrowseSort = (state: RootState) => props.getSortParams(state).browse;
export const getBrowseSelectedFilters = getSelections('browse');
export const getSelectedSort = (state: RootState) => props.getSelectedSort(state).browse;
/** How many values one group of the Browse tab holds. */
export const getSelectedFiltersQuantity = (filterKey: string) => (state: RootState) =>
  countSelected(getBrowseSelectedFilters(state)?.[filterKey]);

/** A term or a filter is set; another order alone is no search. */
export const getIsSearchActive = (key: ModuleKey) => (state: RootState) =>
  !!getSearchTerm(key)(state) || getAllSelectedFiltersQuantity(key)(state) > 0;
