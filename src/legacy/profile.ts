import type { RootState } from '@/store';
import { ActionTypes } from './actionTypes';
import { getAuthUser } from './auth';
import { createLegacyReducer, createSliceSelector } from './legacyReducer';

const initialState = {
  ownId: null as number | null,
  ownName: null as string | null,
  /** Email address that the user has typed for replies from support, not the account's. */
  ownEmail: null as string | null,
  ownAvatarUrl: null as string | null,
  trackingId: null as string | null,
  /** Number of the user's actions in the open score, such as playing it or changing its key. */
  activityScoreCount: 0,
};

export const ProfileReducer = createLegacyReducer('user', initialState, {
  [ActionTypes.CHANGE_OWN_ID]: ['ownId'],
  [ActionTypes.CHANGE_OWN_EMAIL]: ['ownEmail'],
  [ActionTypes.CHANGE_OWN_NAME]: ['ownName'],
  [ActionTypes.CHANGE_OWN_AVATAR_URL]: ['ownAvatarUrl'],
  [ActionTypes.CHANGE_TRACKING_ID]: ['trackingId'],
  [ActionTypes.CHANGE_ACTIVITY_SCORE_COUNT]: ['activityScoreCount'],
});

export const changeProfileEmailAction = ProfileReducer.createSetter(ActionTypes.CHANGE_OWN_EMAIL);
export const changeActivityScoreCount = ProfileReducer.createSetter(ActionTypes.CHANGE_ACTIVITY_SCORE_COUNT);

export const getProfileState = createSliceSelector('profile', initialState);
export const getProfileName = (state: RootState) => getProfileState(state).ownName;
export const getTrackingId = (state: RootState) => getProfileState(state).trackingId;
export const getActivityScoreCount = (state: RootState) => getProfileState(state).activityScoreCount;
/** Returns the account's email address, or undefined for a guest. */
export const getProfileEmail = (state: RootState) => getAuthUser(state)?.email;
/** Returns the email address for replies from support: the account's, or else the one that the user has typed. */
export const getReplyEmail = (state: RootState) => getProfileEmail(state) || getProfileState(state).ownEmail;
