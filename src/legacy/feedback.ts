/*
 * Keeps three independent flags for the dialogs that ask for feedback: two for visibility and one
 * for activation. Showing or hiding one dialog leaves the other flags as they are, so callers have
 * to coordinate the dialogs themselves.
 */
import type { RootState } from '@/store';
import { ActionTypes } from './actionTypes';
import { createLegacyReducer, createSliceSelector } from './legacyReducer';

const initialState = {
  isShownNetPromoterScoreModal: false,
  isShownFeedbackConfirmModal: false,
  isActivateNetPromoterScoreModal: false,
};
const getSlice = createSliceSelector('feedback', initialState);

export const FeedbackReducer = createLegacyReducer('user', initialState, {
  [ActionTypes.CHANGE_NET_PROMOTER_SCORE_MODAL_VISIBILITY]: ['isShownNetPromoterScoreModal'],
  [ActionTypes.CHANGE_FEEDBACK_CONFIRM_MODAL_VISIBILITY]: ['isShownFeedbackConfirmModal'],
  // Takes no fields and can only turn the flag on; no other action in this slice's table changes
  // it.
  [ActionTypes.ACTIVATE_NET_PROMOTER_SCORE_MODAL]: () => ({ isActivateNetPromoterScoreModal: true }),
});

export const changeNetPromoterScoreModalVisibility = FeedbackReducer.createSetter(
  ActionTypes.CHANGE_NET_PROMOTER_SCORE_MODAL_VISIBILITY,
);
export const activateNetPromoterScoreModal = () =>
  FeedbackReducer.action(ActionTypes.ACTIVATE_NET_PROMOTER_SCORE_MODAL);
/**
 * Takes the new visibility as a boolean, so the same creator both shows and hides the dialog.
 */
export const changeFeedbackConfirmModalStatus = FeedbackReducer.createSetter(
  ActionTypes.CHANGE_FEEDBACK_CONFIRM_MODAL_VISIBILITY,
);

export const getNetPromoterScoreModalStatus = (state: RootState) => getSlice(state).isShownNetPromoterScoreModal;
export const getFeedbackConfirmModalStatus = (state: RootState) => getSlice(state).isShownFeedbackConfirmModal;
