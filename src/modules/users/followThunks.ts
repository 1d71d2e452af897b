import { createReadsByKey, type IsWanted, quickChange, readHeldPages } from '@/api';
import { succeeds } from '@/core';
import {
  getCurrentUserMeta,
  getUserProfileInfo,
  getUsersState,
  writeFollowers,
  writeFollowings,
  writeProfileInfo,
} from '@/legacy/users';
import { asSignedIn } from '@/modules/auth/asSignedIn';
import { getIsAuthorized } from '@/modules/auth/authStoreChunk';
import { processUserInfo } from '@/records/userInfo';
import { AnalyticsEvents, orReport, reportEvent } from '@/reporting';
import type { Thunk } from '@/store';
import { checkConnectionSafely } from '@/system';
import {
  type FollowList,
  requestFollowAction,
  requestFollowerInfo,
  requestFollowingInfo,
  requestUnfollowAction,
} from './followServices';
import { whileLoading } from './whileLoading';

const perPage = 50;

const changeFollowing =
  (userId: number, to: boolean): Thunk<Promise<void>> =>
  async (dispatch, getState) => {
    function show(isFollowing: boolean) {
      const profile = getUserProfileInfo(userId, getState());
      if (profile) dispatch(writeProfileInfo({ ...profile, isFollowing }));
    }
    await quickChange({
      key: `follow ${userId}`,
      to,
      show,
      send: (isFollowing) =>
        isFollowing
          ? succeeds(requestFollowAction(userId), 'requestFollowAction')
          : succeeds(requestUnfollowAction(userId), 'requestUnfollowAction'),
      again: () => dispatch(changeFollowing(userId, to)),
    });
    reportEvent(AnalyticsEvents.PROFILE_FOLLOW_USER, { status: to ? 'follow' : 'unfollow', userId });
  };

/** Follows a user, by default the one whose profile is current, or no longer. */
export const followUserAction =
  (chosenId?: number): Thunk<Promise<void>> =>
  async (dispatch, getState) => {
    const userId = chosenId ?? getUsersState(getState()).currentUserId;
    if (!userId || !checkConnectionSafely()) return;
    const isGuest = !getIsAuthorized(getState());
    await dispatch(
      asSignedIn(async () => {
        const profile = getUserProfileInfo(userId, getState());
        // A guest asks to follow: an account that does so already mustn't stop.
        if (profile && !(isGuest && profile.isFollowing)) await dispatch(changeFollowing(userId, !profile.isFollowing));
      }),
    );
  };

const lists = {
  followers: {
    methodName: 'requestFollowerInfo',
    request: requestFollowerInfo,
    write: writeFollowers,
    getReads: createReadsByKey<number>(),
  },
  followings: {
    methodName: 'requestFollowingInfo',
    request: requestFollowingInfo,
    write: writeFollowings,
    getReads: createReadsByKey<number>(),
  },
};

/** Page 1 comes with all that are held. A failed request changes nothing, so the same page can be asked for again. */
const fetchPage =
  (list: FollowList, userId: number, page: number): Thunk<Promise<void>> =>
  async (dispatch, getState) => {
    const { methodName, request, write, getReads } = lists[list];
    const read = (number: number) => request(userId, number, perPage);
    async function readPages(isWanted: IsWanted) {
      const held = getCurrentUserMeta(userId, getUsersState(getState()))[list]?.page ?? 1;
      const pages = await dispatch(
        whileLoading(() =>
          orReport(methodName, undefined, async () =>
            page === 1 ? readHeldPages(held, read, ({ pageCount }) => pageCount) : [await read(page)],
          ),
        ),
      );
      if (!pages || !isWanted()) return;
      const users = pages.flatMap((reply) => reply.users ?? []).flatMap((user) => processUserInfo(user) ?? []);
      const last = page + pages.length - 1;
      const reachedEnd = !pages.at(-1)!.users || last >= pages.at(-1)!.pageCount;
      dispatch(write({ users, firstPage: page, page: last, reachedEnd }, userId));
    }
    const reads = getReads(userId);
    await (page === 1 ? reads.newest(readPages) : reads.nextPage(readPages));
  };

/** Followers who were loaded to their end aren't asked for again. */
export const fetchFollowerInfo =
  (userId: number, page: number): Thunk<Promise<void>> =>
  async (dispatch, getState) => {
    if (getCurrentUserMeta(userId, getUsersState(getState())).followers?.reachedEnd) return;
    await dispatch(fetchPage('followers', userId, page));
  };

export const fetchFollowingInfo = (userId: number, page: number) => fetchPage('followings', userId, page);
