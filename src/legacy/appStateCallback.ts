/*
 * Keeps one callback in the store, or null while there is none, with a setter that replaces it and
 * a selector that reads it back.
 */
import type { RootState } from '@/store';
import { ActionTypes } from './actionTypes';
import { createLegacyReducer, createSliceSelector } from './legacyReducer';

const initialState = { onMaximize: null as (() => void) | null };
const getSlice = createSliceSelector('appStateCallback', initialState);

export const AppStateCallbackReducer = createLegacyReducer('screen', initialState, {
  [ActionTypes.CHANGE_APP_STATE_MAXIMIZE_CALLBACK]: ['onMaximize'],
});

/**
 * Takes the new callback itself, and null clears it.
 */
export const setAppStateMaximizeCallback = AppStateCallbackReducer.createSetter(
  ActionTypes.CHANGE_APP_STATE_MAXIMIZE_CALLBACK,
);

export const getAppStateMaximizeCallback = (state: RootState) => getSlice(state).onMaximize;
