/*
 * Keeps the state of a single shared date picker: whether it shows, its value, and the callback
 * for a new one. Thunks change it through three separate actions, and the selector reads it back,
 * with the initial state as fallback.
 */
import type { Thunk } from '@/store';
import { createLegacyReducer, createSliceSelector } from './legacyReducer';

/**
 * `new Date()` runs once, when the module loads, so this default doesn't follow the clock.
 */
const initialState = { isVisible: false, value: new Date(), onChange: (() => {}) as (value: Date) => void };

export const DateTimePickerModalReducer = createLegacyReducer('screen', initialState, {
  CHANGE_DATE_TIME_PICKER_MODAL_IS_VISIBLE: ['isVisible'],
  CHANGE_DATE_TIME_PICKER_MODAL_VALUE: ['value'],
  CHANGE_DATE_TIME_PICKER_MODAL_ON_CHANGE_CALLBACK: ['onChange'],
});

/** Sets the content before opening the picker, so that it never renders with the previous callback. */
export const showDateTimePickerModal =
  (value: Date, onChange: (value: Date) => void): Thunk =>
  (dispatch) => {
    dispatch(DateTimePickerModalReducer.action('CHANGE_DATE_TIME_PICKER_MODAL_VALUE', { value }));
    dispatch(DateTimePickerModalReducer.action('CHANGE_DATE_TIME_PICKER_MODAL_ON_CHANGE_CALLBACK', { onChange }));
    dispatch(DateTimePickerModalReducer.action('CHANGE_DATE_TIME_PICKER_MODAL_IS_VISIBLE', { isVisible: true }));
  };
/**
 * Only the flag changes, so the last value and callback stay in the state after the picker closes.
 */
export const hideDateTimePickerModal = (): Thunk => (dispatch) =>
  void dispatch(DateTimePickerModalReducer.action('CHANGE_DATE_TIME_PICKER_MODAL_IS_VISIBLE', { isVisible: false }));

export const getDateTimePickerModalState = createSliceSelector('dateTimePickerModal', initialState);
