/*
 * Stores what has loaded about users, keyed by user id, along with the id of the current user and
 * a loading flag. The action creators pack their arguments into payloads, and the reducer's
 * handlers return the changed fields, or the state itself if there is no profile to store. Writes
 * to one user's data go through a single merging helper, so profile, followers and sets can arrive
 * in any order. The selectors take the root state, except for the one that expects the slice, and
 * several of them replace missing data with a shared empty value.
 */
import { emptyPagedList, type PagedList } from '@/records/pagedList';
import type { UserProfileInfo } from '@/records/userInfo';
import type { VLScore } from '@/records/VLScore';
import type { RootState } from '@/store';
import { createLegacyReducer, createSliceSelector } from './legacyReducer';

/** A user's own collection of scores, as returned by the service. */
export interface ScoreSet {
  id: number;
  title: string;
  description?: string | null;
  /** 0 for a public set. */
  is_private: number;
}

/** An open set with the scores that have loaded so far. */
export interface SetWithScores extends PagedList<VLScore> {
  set?: ScoreSet;
  /** Why `items` is empty. Not set if the set really has no scores. */
  emptyReason?: 'loading' | 'failed';
}

/**
 * What is known about one user. Each field is stored by its own action, so an entry can have sets
 * but no profile yet.
 */
export interface UserMeta {
  profileInfo?: UserProfileInfo | null;
  followers?: PagedList<UserProfileInfo>;
  followings?: PagedList<UserProfileInfo>;
  sets?: PagedList<ScoreSet>;
  /** The set of this user that is on screen, or was on screen last. */
  setWithScores?: SetWithScores;
}

/**
 * One shared object for all unknown users, so that repeated lookups return the same reference. It
 * must not be mutated.
 */
const defaultMeta: UserMeta = { profileInfo: null };

/**
 * `UsersState` is derived from this value. Without the casts, its type would allow neither a
 * numeric id nor access to users by id.
 */
const initialState = {
  /** Id of the user whose profile was opened or loaded last. This isn't always the signed-in user. */
  currentUserId: null as number | null,
  users: {} as Record<number, UserMeta>,
  isLoading: false,
};
export type UsersState = typeof initialState;

/**
 * Merges `change` into one user's entry, and creates the entry if there is none. With `{ 7: { sets
 * } }`, a change of `{ profileInfo }` for 7 gives `{ 7: { sets, profileInfo } }`. The merge is
 * shallow: a new followers list replaces the old one instead of extending it. Other users keep
 * their object references.
 */
const changeUser = ({ users }: UsersState, userId: number, change: UserMeta) => ({
  users: { ...users, [userId]: { ...users[userId], ...change } },
});

/**
 * Takes the id from the profile itself. A null profile, or one whose id is missing or 0, returns
 * the same state object, so nothing counts as changed.
 */
const writeProfile = (state: UsersState, { profileInfo }: { profileInfo: UserProfileInfo | null }) =>
  profileInfo?.userId ? changeUser(state, profileInfo.userId, { profileInfo }) : state;

export const UserReducer = createLegacyReducer('user', initialState, {
  // The id can be text, such as "12", which becomes 12. Text that isn't a number gives NaN, for
  // which `getCurrentUserMeta` returns the default entry.
  CHANGE_CURRENT_USER_ID: (_, { currentUserId }: { currentUserId: number | string }) => ({
    currentUserId: Number(currentUserId),
  }),
  WRITE_PROFILE_INFO: writeProfile,
  // Repeats the check of `writeProfile`, because the id is read from the profile here too, and a
  // null profile must not reset the current user.
  WRITE_CURRENT_PROFILE_INFO: (state, action: { profileInfo: UserProfileInfo | null }) =>
    action.profileInfo?.userId ? { ...writeProfile(state, action), currentUserId: action.profileInfo.userId } : state,
  WRITE_FOLLOWERS: (state, { followers, userId }: { followers: PagedList<UserProfileInfo>; userId: number }) =>
    changeUser(state, userId, { followers }),
  WRITE_FOLLOWINGS: (state, { followings, userId }: { followings: PagedList<UserProfileInfo>; userId: number }) =>
    changeUser(state, userId, { followings }),
  CHANGE_SETS: (state, { setsInfo, userId }: { setsInfo: PagedList<ScoreSet>; userId: number }) =>
    changeUser(state, userId, { sets: setsInfo }),
  // There is one slot per user, so opening another set replaces the previous one together with its
  // `emptyReason`.
  CHANGE_SET_WITH_SCORES: (state, { setWithScores, userId }: { setWithScores: SetWithScores; userId: number }) =>
    changeUser(state, userId, { setWithScores }),
  CHANGE_IS_LOADING: ['isLoading'],
});

export const changeCurrentUserId = (userId: number | string) =>
  UserReducer.action('CHANGE_CURRENT_USER_ID', { currentUserId: userId });
export const writeProfileInfo = (profileInfo: UserProfileInfo | null) =>
  UserReducer.action('WRITE_PROFILE_INFO', { profileInfo });
export const writeCurrentProfileInfo = (profileInfo: UserProfileInfo | null) =>
  UserReducer.action('WRITE_CURRENT_PROFILE_INFO', { profileInfo });
export const writeFollowers = (followers: PagedList<UserProfileInfo>, userId: number) =>
  UserReducer.action('WRITE_FOLLOWERS', { followers, userId });
export const writeFollowings = (followings: PagedList<UserProfileInfo>, userId: number) =>
  UserReducer.action('WRITE_FOLLOWINGS', { followings, userId });
export const changeSets = (setsInfo: PagedList<ScoreSet>, userId: number) =>
  UserReducer.action('CHANGE_SETS', { setsInfo, userId });
export const changeSetWithScores = (setWithScores: SetWithScores, userId: number) =>
  UserReducer.action('CHANGE_SET_WITH_SCORES', { setWithScores, userId });
export const changeIsLoading = UserReducer.createSetter('CHANGE_IS_LOADING');

export const getUsersState = createSliceSelector('users', initialState);

/** Expects the `users` slice, not the root state. */
export const getCurrentUserMeta = (userId: number | null | undefined, slice: UsersState | undefined): UserMeta =>
  (userId && slice?.users[userId]) || defaultMeta;

/**
 * Returns null both for an unknown user and for an entry that has no profile yet.
 */
export const getUserProfileInfo = (userId: number | null, state: RootState) =>
  getCurrentUserMeta(userId, getUsersState(state)).profileInfo ?? null;
export const getCurrentUserProfileInfo = (state: RootState) =>
  getUserProfileInfo(getUsersState(state).currentUserId, state);
/**
 * Returns undefined until sets have been stored, so callers can tell "not loaded" from an empty
 * list. `getSetsFn` hides that difference.
 */
export const getSets = (state: RootState, userId: number) => getUsersState(state).users[userId]?.sets;
export const getSetsFn =
  (userId: number) =>
  (state: RootState): PagedList<ScoreSet> =>
    getSets(state, userId) ?? emptyPagedList;
/**
 * Until something is stored for the user, the result is the shared empty list, so the reference
 * stays the same between calls.
 */
export const getSetWithScoresFn =
  (userId: number) =>
  (state: RootState): SetWithScores =>
    getUsersState(state).users[userId]?.setWithScores ?? emptyPagedList;
export const getIsLoading = (state: RootState) => getUsersState(state).isLoading;
