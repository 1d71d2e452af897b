import { emptyPagedList, type PagedList } from '@/records/pagedList';
import type { UserProfileInfo } from '@/records/userInfo';
import type { VLScore } from '@/records/VLScore';
import type { RootState } from '@/store';
import { createLegacyReducer, createSliceSelector } from './legacyReducer';

/** A user's own collection of scores, as the service describes it. */
export interface ScoreSet {
  id: number;
  title: string;
  description?: string | null;
  /** 0 for a public set. */
  is_private: number;
}

/** A set that is open, with its scores. */
export interface SetWithScores extends PagedList<VLScore> {
  set?: ScoreSet;
  /** Why there are no scores, other than that the set has none. */
  missing?: 'loading' | 'failed';
}

export interface FollowersPage {
  /** Null while nothing is loaded. */
  users: UserProfileInfo[] | null;
  page: number;
  reachedEnd: boolean;
}

/** One page or several, up to `page`. */
interface FollowersPages extends FollowersPage {
  firstPage?: number;
}

export interface UserMeta {
  profileInfo?: UserProfileInfo | null;
  followers?: FollowersPage;
  followings?: FollowersPage;
  sets?: PagedList<ScoreSet>;
  /** The set that is open on screen. */
  setWithScores?: SetWithScores;
}

const noFollowers: FollowersPage = { users: null, page: 1, reachedEnd: false };
const defaultMeta = { profileInfo: null, followers: noFollowers, followings: noFollowers } satisfies UserMeta;

const initialState = {
  /** The user whose profile is on screen, not always the signed-in one. */
  currentUserId: null as number | null,
  users: {} as Record<number, UserMeta>,
  isLoading: false,
};
export type UsersState = typeof initialState;

const changeUser = ({ users }: UsersState, userId: number, change: UserMeta) => ({
  users: { ...users, [userId]: { ...users[userId], ...change } },
});

/** Stores the profile of a user that has an id; the rest of an unknown user's entry starts empty. */
const writeProfile = (state: UsersState, { profileInfo }: { profileInfo: UserProfileInfo | null }) =>
  profileInfo?.userId
    ? changeUser(state, profileInfo.userId, { ...defaultMeta, ...state.users[profileInfo.userId], profileInfo })
    : state;

/** What begins with page 1 replaces what was loaded, later pages follow it. */
const writeFollowersPages =
  <List extends 'followers' | 'followings'>(list: List) =>
  (state: UsersState, { [list]: pages, userId }: { userId: number | null } & Record<List, FollowersPages | null>) => {
    if (!userId || !pages?.users) return state;
    const { firstPage = pages.page, ...page } = pages;
    const meta = { ...defaultMeta, ...state.users[userId] };
    const held = firstPage === 1 ? [] : (meta[list].users ?? []);
    return changeUser(state, userId, { ...meta, [list]: { ...page, users: [...held, ...pages.users] } });
  };

export const UserReducer = createLegacyReducer('person', initialState, {
  CHANGE_CURRENT_USER_ID: (_, { currentUserId }: { currentUserId: number | string }) => ({
    currentUserId: Number(currentUserId),
  }),
  WRITE_PROFILE_INFO: writeProfile,
  WRITE_CURRENT_PROFILE_INFO: (state, action: { profileInfo: UserProfileInfo | null }) =>
    action.profileInfo?.userId ? { ...writeProfile(state, action), currentUserId: action.profileInfo.userId } : state,
  WRITE_FOLLOWERS: writeFollowersPages('followers'),
  WRITE_FOLLOWINGS: writeFollowersPages('followings'),
  CHANGE_SETS: (state, { setsInfo, userId }: { setsInfo: PagedList<ScoreSet>; userId: number }) =>
    changeUser(state, userId, { sets: setsInfo }),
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
export const writeFollowers = (followers: FollowersPages | null, userId: number) =>
  UserReducer.action('WRITE_FOLLOWERS', { followers, userId });
export const writeFollowings = (followings: FollowersPages | null, userId: number) =>
  UserReducer.action('WRITE_FOLLOWINGS', { followings, userId });
export const changeSets = (setsInfo: PagedList<ScoreSet>, userId: number) =>
  UserReducer.action('CHANGE_SETS', { setsInfo, userId });
export const changeSetWithScores = (setWithScores: SetWithScores, userId: number) =>
  UserReducer.action('CHANGE_SET_WITH_SCORES', { setWithScores, userId });
export const changeIsLoading = (isLoading: boolean) => UserReducer.action('CHANGE_IS_LOADING', { isLoading });

export const getUsersState = createSliceSelector('users', initialState);

/** Takes the slice, not the root. */
export const getCurrentUserMeta = (userId: number | null | undefined, slice: UsersState | undefined): UserMeta =>
  (userId && slice?.users[userId]) || defaultMeta;

export const getUserProfileInfo = (userId: number | null, state: RootState) =>
  getCurrentUserMeta(userId, getUsersState(state)).profileInfo ?? null;
export const getCurrentUserProfileInfo = (state: RootState) =>
  getUserProfileInfo(getUsersState(state).currentUserId, state);
export const getSets = (state: RootState, userId: number) => getUsersState(state).users[userId]?.sets;
export const getSetsFn =
  (userId: number) =>
  (state: RootState): PagedList<ScoreSet> =>
    getSets(state, userId) ?? emptyPagedList;
export const getSetWithScoresFn =
  (userId: number) =>
  (state: RootState): SetWithScores =>
    getUsersState(state).users[userId]?.setWithScores ?? emptyPagedList;
export const getIsLoading = (state: RootState) => getUsersState(state).isLoading;
