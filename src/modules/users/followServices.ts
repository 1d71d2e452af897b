import {
  apiEndpoints,
  baseResponse,
  baseResponseWithoutBody,
  checkTaken,
  getApi,
  quickChangeOptions,
  readPageHeaders,
  readReply,
} from '@/api';
import type { ApiUser } from '@/records/userInfo';

const { userFollowerEndpoint, userFollowingEndpoint, userFollowerSubscribeEndpoint } = apiEndpoints;

export type FollowList = 'followers' | 'followings';

const createPageRequest = (list: FollowList, url: string) => async (userId: number, page: number, perPage: number) => {
  const params = { user_id: userId, page, 'per-page': perPage };
  const response = await getApi().get<Response>({ url, params, config: { returnJSON: false } });
  const reply = await readReply<Partial<Record<FollowList, ApiUser[] | null>>>(response, []);
  return { users: reply[list], pageCount: readPageHeaders(page, perPage, response).pageCount };
};

export const requestFollowerInfo = createPageRequest('followers', userFollowerEndpoint);
export const requestFollowingInfo = createPageRequest('followings', userFollowingEndpoint);

export const requestFollowAction = async (userId: number) =>
  checkTaken(
    await baseResponse(userFollowerSubscribeEndpoint, { user_id: userId }, 'post', undefined, quickChangeOptions),
  );

export const requestUnfollowAction = async (userId: number) =>
  checkTaken(
    await baseResponseWithoutBody(userFollowerSubscribeEndpoint, { user_id: userId }, 'delete', quickChangeOptions),
  );
