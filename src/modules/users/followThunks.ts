import { apiEndpoints, baseResponse, baseResponseWithoutBody } from '@/api';
import { getUserProfileInfo, getUsersState, writeProfileInfo } from '@/legacy/users';
import { authStoreChunk, getIsAuthorized } from '@/modules/auth/authStoreChunk';
import { AnalyticsEvents, reportEvent, sendMessage } from '@/reporting';
import type { Thunk } from '@/store';
import { checkConnectionSafely } from '@/system';

const { userFollowerSubscribeEndpoint } = apiEndpoints;

async function isAccepted(request: ReturnType<typeof baseResponse>, methodName: string) {
  try {
    return (await request)?.status === 200;
  } catch (error) {
    sendMessage(methodName, error);
    return false;
  }
}

const requestFollow = (userId: number) =>
  isAccepted(baseResponse(userFollowerSubscribeEndpoint, { user_id: userId }, 'post'), 'requestFollowAction');
const requestUnfollow = (userId: number) =>
  isAccepted(
    baseResponseWithoutBody(userFollowerSubscribeEndpoint, { user_id: userId }, 'delete'),
    'requestUnfollowAction',
  );

/** Follows the user whose profile is current, or no longer. A guest signs in first, and follows whom he meant to. */
export const followUserAction =
  (chosenId?: number): Thunk<Promise<void>> =>
  async (dispatch, getState) => {
    const userId = chosenId ?? getUsersState(getState()).currentUserId;
    if (!userId || !checkConnectionSafely()) return;
    if (!getIsAuthorized(getState())) {
      dispatch(authStoreChunk.actions.presentAuthModal(() => void dispatch(followUserAction(userId))));
      return;
    }
    const profile = getUserProfileInfo(userId, getState());
    if (!profile) return;
    const { isFollowing } = profile;
    const isDone = await (isFollowing ? requestUnfollow(userId) : requestFollow(userId));
    if (isDone) dispatch(writeProfileInfo({ ...profile, isFollowing: !isFollowing }));
    reportEvent(AnalyticsEvents.PROFILE_FOLLOW_USER, { status: isFollowing ? 'unfollow' : 'follow', userId });
  };
