/*
 * Keeps the sort order for browsing, which starts with the most common fallback, `view_count`, and
 * is changed by one setter.
 */
import type { RootState } from '@/store';
import { createLegacyReducer, createSliceSelector } from './legacyReducer';

export const BROWSE_SEARCH_SORT = {
  COMMENTS: 'comment_count',
  VIEWS: 'view_count',
  RELEVANCE: 'relevance',
  RATING: 'rating',
} as const;

const initialState = { sort: BROWSE_SEARCH_SORT.VIEWS as string };

export const FilterReducer = createLegacyReducer('user', initialState, { CHANGE_EXPLORE_SORT: ['sort'] });

export const changeSortInBrowse = FilterReducer.createSetter('CHANGE_EXPLORE_SORT');

export const getFiltersState = createSliceSelector('filters', initialState);
/**
 * `||` also replaces an empty string, so callers get a usable sort.
 */
export const getSortInBrowse = (state: RootState) => getFiltersState(state).sort || BROWSE_SEARCH_SORT.VIEWS;
