import { apiEndpoints, baseResponse, baseResponseWithoutBody, getApi, readPagination, readReply } from '@/api';
import type { ApiUser } from '@/records/userInfo';
import { orReport } from '@/reporting';

const { userFollowerEndpoint, userFollowingEndpoint, userFollowerSubscribeEndpoint } = apiEndpoints;

export type FollowList = 'followers' | 'followings';

/** A request for one page of users. It answers null when it fails. */
const createPageRequest =
  (list: FollowList, url: string, methodName: string) => (userId: number, page: number, perPage: number) =>
    orReport(methodName, null, async () => {
      const params = { user_id: userId, page, 'per-page': perPage };
      const response = await getApi().get<Response>({ url, params, config: { returnJSON: false } });
      const reply = await readReply<Partial<Record<FollowList, ApiUser[] | null>>>(response, []);
      return { users: reply[list], pageCount: readPagination(response).totalPages };
    });

export const requestFollowerInfo = createPageRequest('followers', userFollowerEndpoint, 'requestFollowerInfo');
export const requestFollowingInfo = createPageRequest('followings', userFollowingEndpoint, 'requestFollowingInfo');

const isAccepted = (request: ReturnType<typeof baseResponse>, methodName: string) =>
  orReport(methodName, false, async () => (await request)?.status === 200);

export const requestFollowAction = (userId: number) =>
  isAccepted(baseResponse(userFollowerSubscribeEndpoint, { user_id: userId }, 'post'), 'requestFollowAction');

export const requestUnfollowAction = (userId: number) =>
  isAccepted(
    baseResponseWithoutBody(userFollowerSubscribeEndpoint, { user_id: userId }, 'delete'),
    'requestUnfollowAction',
  );
