/*
 * Stores a single value, when an interstitial was shown, with one action to change it and one
 * selector to read it.
 */
import type { RootState } from '@/store';
import { ActionTypes } from './actionTypes';
import { createLegacyReducer, createSliceSelector } from './legacyReducer';

/**
 * Null until a time is set. The cast lets the field hold a number later.
 */
export const defaultAdvertisementState = { dateInterstitialShownAt: null as number | null };
const getSlice = createSliceSelector('advertisement', defaultAdvertisementState);

export const AdvertisementReducer = createLegacyReducer('device', defaultAdvertisementState, {
  [ActionTypes.CHANGE_DATE_INTERSTITIAL_SHOWN_AT]: ['dateInterstitialShownAt'],
});

export const changeDateInterstitialShownAt = AdvertisementReducer.createSetter(
  ActionTypes.CHANGE_DATE_INTERSTITIAL_SHOWN_AT,
);

export const getDateInterstitialShownAt = (state: RootState) => getSlice(state).dateInterstitialShownAt;
