/*
 * Loads the lists of followers and followed users into the store and handles the follow button.
 * Each list loads through a page loader that is created anew for every call, while the read
 * trackers, kept per list type and user, outlive it. A tap on the button shows in the stored
 * profile first and is then sent, and it is undone if the request fails.
 */
import { createReadTrackersByKey, createPageMergeMethods, createPageLoader, changeOptimistically } from '@/api';
import { succeeds } from '@/core';
import {
  getCurrentUserMeta,
  getUserProfileInfo,
  getUsersState,
  writeFollowers,
  writeFollowings,
  writeProfileInfo,
} from '@/legacy/users';
import { getIsAuthorized, getUserId } from '@/modules/auth/authStoreChunk';
import { runWhenSignedIn } from '@/modules/auth/runWhenSignedIn';
import { emptyPagedList, type PagedList } from '@/records/pagedList';
import type { UserProfileInfo } from '@/records/userInfo';
import { AnalyticsEvents, reportEvent } from '@/reporting';
import { getStoreValue, type RootState, store, type Thunk } from '@/store';
import { checkConnectionSafely } from '@/system';
import {
  type FollowList,
  requestFollowAction,
  requestFollowerInfo,
  requestFollowingInfo,
  requestUnfollowAction,
} from './followServices';

/**
 * Shows and sends one change, then reports it.
 */
async function changeFollowing(userId: number, shouldFollow: boolean) {
  function show(isFollowing: boolean) {
    // The profile is read again on every call, because a newer one may have been stored while the
    // request was running. Only `isFollowing` is replaced. If no profile is loaded, there is
    // nothing to show.
    const profile = getUserProfileInfo(userId, store.getState());
    if (profile) store.dispatch(writeProfileInfo({ ...profile, isFollowing }));
  }
  // `fetchUserInfo` uses the same `follow <id>` key to detect that a profile reply is outdated. If
  // the format changes here, it has to change there as well.
  await changeOptimistically({
    key: `follow ${userId}`,
    isOn: shouldFollow,
    show,
    send: (isFollowing) =>
      isFollowing
        ? succeeds(requestFollowAction(userId), 'requestFollowAction')
        : succeeds(requestUnfollowAction(userId), 'requestUnfollowAction'),
    onRetry: () => changeFollowing(userId, shouldFollow),
  });
  // Reports what the user asked for, even if the service refused it and the change was undone.
  reportEvent(AnalyticsEvents.PROFILE_FOLLOW_USER, { status: shouldFollow ? 'follow' : 'unfollow', userId });
}

/** Follows a user, or unfollows them if already followed. By default, it's the user whose profile was loaded last. */
export const followUserAction =
  (targetId?: number): Thunk<Promise<void>> =>
  async () => {
    const userId = targetId ?? getStoreValue(getUsersState).currentUserId;
    if (!userId || !(await checkConnectionSafely())) return;
    // This has to be read before `runWhenSignedIn`, since the user is no longer a guest by the
    // time the callback runs.
    const wasGuest = !getStoreValue(getIsAuthorized);
    await runWhenSignedIn(async () => {
      const profile = getUserProfileInfo(userId, store.getState());
      // A guest who has signed in to follow this user may already follow them, or be this user.
      if (!profile || userId === getStoreValue(getUserId) || (wasGuest && profile.isFollowing)) return;
      // The new state is the opposite of the one stored now, after any sign-in, not of the one at
      // the time of the tap.
      await changeFollowing(userId, !profile.isFollowing);
    });
  };

/**
 * Each list type has its own trackers, so loading a user's followers doesn't interfere with
 * loading the users they follow.
 */
const lists = {
  followers: { request: requestFollowerInfo, write: writeFollowers, getReadTracker: createReadTrackersByKey<number>() },
  followings: {
    request: requestFollowingInfo,
    write: writeFollowings,
    getReadTracker: createReadTrackersByKey<number>(),
  },
};
const getList = (state: RootState, listType: FollowList, userId: number) =>
  getCurrentUserMeta(userId, getUsersState(state))[listType];

/**
 * `reload` and `readNext` use separate loaders for the same list. They share progress through the
 * tracker and the stored list.
 */
function createListLoader(listType: FollowList, userId: number) {
  const { request, write, getReadTracker } = lists[listType];
  // Pages are merged by user ID, because the entries on the service can move between pages while
  // the user scrolls.
  return createPageLoader<PagedList<UserProfileInfo>>(getReadTracker(userId), {
    ...createPageMergeMethods(({ userId: id }: UserProfileInfo) => id),
    // Reads the store at the time of the call, so a page is added to the latest list. A list that
    // hasn't loaded yet counts as empty.
    getList: () => getList(store.getState(), listType, userId) ?? emptyPagedList,
    setList: (users) => store.dispatch(write(users, userId)),
    request: (page) => request(userId, page),
  });
}

/**
 * If the request fails, the list that is already stored stays.
 */
const fetchUsers =
  (listType: FollowList, userId: number): Thunk<Promise<unknown>> =>
  () =>
    succeeds(createListLoader(listType, userId).reload(), `fetchUsers ${listType}`);

export const fetchFollowerInfo = (userId: number) => fetchUsers('followers', userId);
export const fetchFollowingInfo = (userId: number) => fetchUsers('followings', userId);

/** Loads the next page. If that fails, the same page is requested next time. */
export const loadMoreUsers = (listType: FollowList, userId: number) =>
  succeeds(createListLoader(listType, userId).readNext(), `loadMoreUsers ${listType}`);
