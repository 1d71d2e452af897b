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

/**
 * Returns one parameter per group, with the ids of its checked filters (or an empty string), and one for each number
 * that the user has entered.
 */
export const getFiltersAsQueryParams = (key: ModuleKey) =>
  createSelector([getSelections(key)], (selections) => {
    const params: Record<string, string> = {};
    for (const [groupKey, items] of Object.entries(selections ?? {})) {
      params[camelToSnake(groupKey)] = Object.keys(items)
        .filter((id) => items[id] === true)
        .join(',');
      for (const [id, value] of Object.entries(items)) if (typeof value === 'string') params[id] = value;
    }
    return params;
  });

/**
 * Selects a flat list of the checked filters and the numbers that the user has entered, each with its group as the key.
 */
export const getFlattenedSelectedFilters = (key: ModuleKey) =>
  createSelector([getSelections(key)], (selections) =>
    Object.entries(selections ?? {}).flatMap(([groupKey, items]) =>
      Object.entries(items).flatMap(([id, value]): FlatSelectedFilter[] =>
        value ? [{ key: camelToSnake(groupKey), value: value === true ? id : value }] : [],
      ),
    ),
  );

const countSelected = (items: object = {}) => Object.values(items).filter(Boolean).length;

/** Counts the groups with a selected filter, not the filters themselves. */
export const getAllSelectedFiltersQuantity = (key: ModuleKey) => (state: RootState) =>
  Object.values(getSelections(key)(state) ?? {}).filter(countSelected).length;

export const getBrowseFilters = (state: RootState) => props.getFilterParams(state).browse;
export const getBrowseSort = (state: RootState) => props.getSortParams(state).browse;
export const getBrowseSelectedFilters = getSelections('browse');
export const getSelectedSort = (state: RootState) => props.getSelectedSort(state).browse;
/** Counts the selected filters of one group in the Browse tab. */
export const getSelectedFiltersQuantity = (filterKey: string) => (state: RootState) =>
  countSelected(getBrowseSelectedFilters(state)?.[filterKey]);

/** Whether there is a search text or a selected filter. The sort order doesn't count. */
export const getIsSearchActive = (key: ModuleKey) => (state: RootState) =>
  !!getSearchTerm(key)(state) || getAllSelectedFiltersQuantity(key)(state) > 0;
