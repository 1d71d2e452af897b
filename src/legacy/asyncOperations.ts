/*
 * Keeps two independent flags, for score loading and for the connection, each written by its own
 * action, and offers a selector for the connection flag.
 */
import type { RootState } from '@/store';
import { ActionTypes } from './actionTypes';
import { createLegacyReducer, createSliceSelector } from './legacyReducer';

const initialState = { isScoreLoading: false, isConnected: false };
const getSlice = createSliceSelector('asyncOperations', initialState);

export const AsyncOperationsReducer = createLegacyReducer('device', initialState, {
  [ActionTypes.CHANGE_LOADING_STATUS_OF_OPEN_SCORE]: ['isScoreLoading'],
  [ActionTypes.CHANGE_CONNECTED_STATUS]: ['isConnected'],
});

export const getConnectionStatus = (state: RootState) => getSlice(state).isConnected;
