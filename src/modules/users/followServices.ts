/*
 * Requests the followers and the followed users of a user, and follows or unfollows someone. Both
 * lists come from one factory, because they differ only in their URL and in the field of the reply
 * that holds the users.
 */
import { apiEndpoints, getApi, legacyApi, readPageHeaders, readReply } from '@/api';
import type { PagedList } from '@/records/pagedList';
import { type ApiUser, processUserInfo, type UserProfileInfo } from '@/records/userInfo';

const { userFollowerEndpoint, userFollowingEndpoint, userFollowerSubscribeEndpoint } = apiEndpoints;

export type FollowList = 'followers' | 'followings';

const perPage = 50;

/**
 * `listType` is also the name of the field that is read from the reply.
 */
const createPageRequest =
  (listType: FollowList, url: string) =>
  async (userId: number, page: number): Promise<PagedList<UserProfileInfo>> => {
    const params = { user_id: userId, page, 'per-page': perPage };
    const response = await getApi().get<Response>({ url, params, config: { returnJSON: false } });
    const reply = await readReply<Partial<Record<FollowList, ApiUser[] | null>>>(response, []);
    // A missing or null list counts as an empty page. Users that `processUserInfo` can't turn into
    // a profile are dropped, so a page can have fewer than 50 items.
    const items = (reply[listType] ?? []).flatMap((user) => processUserInfo(user) ?? []);
    return { items, info: readPageHeaders(page, perPage, response) };
  };

export const requestFollowerInfo = createPageRequest('followers', userFollowerEndpoint);
export const requestFollowingInfo = createPageRequest('followings', userFollowingEndpoint);

/**
 * Following and unfollowing share a URL and differ in the method: POST follows, DELETE unfollows.
 */
export const requestFollowAction = (userId: number) =>
  legacyApi.post({ url: userFollowerSubscribeEndpoint, payload: { user_id: userId }, needs: [], askForRetry: false });

export const requestUnfollowAction = (userId: number) =>
  legacyApi.delete({ url: userFollowerSubscribeEndpoint, params: { user_id: userId }, needs: [], askForRetry: false });
