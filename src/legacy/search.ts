/*
 * Keeps search suggestions and a history of searched texts, newest first and without repeats.
 */
import type { RootState } from '@/store';
import { createLegacyReducer, createSliceSelector } from './legacyReducer';

const MAX_HISTORY_LENGTH = 10;

const initialState = { suggestions: [] as string[] | null, searchHistory: [] as string[] };
const getSlice = createSliceSelector('search', initialState);

export const SearchReducer = createLegacyReducer('user', initialState, {
  CHANGE_SUGGESTIONS: ['suggestions'],
  // A repeated text moves to the front: "c" added to a, b, c gives c, a, b. The comparison is
  // exact, so "Bach" and "bach" are two entries. An eleventh text pushes out the oldest.
  UPDATE_SEARCH_HISTORY: ({ searchHistory }, { searchText }: { searchText: string }) => ({
    searchHistory: [searchText, ...searchHistory.filter((text) => text !== searchText)].slice(0, MAX_HISTORY_LENGTH),
  }),
});

export const changeSuggestions = SearchReducer.createSetter('CHANGE_SUGGESTIONS');
export const updateSearchHistory = (searchText: string) =>
  SearchReducer.action('UPDATE_SEARCH_HISTORY', { searchText });

export const getSuggestions = (state: RootState) => getSlice(state).suggestions;
export const getHistory = (state: RootState) => getSlice(state).searchHistory;
