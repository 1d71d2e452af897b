/*
 * Keeps the search text of the library, empty at first, in a slice that belongs to the screen
 * rather than to the user or device.
 */
import type { RootState } from '@/store';
import { ActionTypes } from './actionTypes';
import { createLegacyReducer, createSliceSelector } from './legacyReducer';

const initialState = { searchText: '' };
const getSlice = createSliceSelector('library', initialState);

export const LibraryReducer = createLegacyReducer('screen', initialState, {
  [ActionTypes.CHANGE_LIBRARY_SEARCH_TEXT]: ['searchText'],
});

export const changeLibrarySearchText = LibraryReducer.createSetter(ActionTypes.CHANGE_LIBRARY_SEARCH_TEXT);

export const getLibrarySearchText = (state: RootState) => getSlice(state).searchText;
