import { beforeEach, expect, test, vi } from 'vitest';
import { getCurrentUserMeta, getIsLoading, getUserProfileInfo, getUsersState } from '@/legacy/users';
import { authStoreChunk } from '@/modules/auth/authStoreChunk';
import { reportedTitles, signIn, startAnew } from '@/modules/startedApp.test.setup';
import { getStoreValue, store } from '@/store';
import { followerIds } from '../../../service/seed/users';
import { control, getRequests, send, tokenOf } from '../../../service/testClient';
import { fetchFollowerInfo, fetchFollowingInfo, followUserAction } from './followThunks';
import { fetchUserInfo } from './userThunks';

const [anna, ben, dora] = [1, 2, 5];
const { dispatch } = store;

const getLists = () => getCurrentUserMeta(ben, getUsersState(store.getState()));
const isFollowed = (userId: number) => !!getUserProfileInfo(userId, store.getState())?.isFollowing;
const spoil = (path: string, rule: object = { status: 500 }) =>
  control('next', { path: `/v2/user/follower/${path}`, ...rule });
const countRequests = async (path: string) => (await getRequests(`/v2/user/follower/${path}`)).length;

beforeEach(startAnew);

test('a page of followers that fails changes nothing and can be asked for again', async () => {
  await dispatch(fetchFollowerInfo(ben, 1));
  const { followers } = getLists();
  expect(followers).toMatchObject({ users: { length: 50 }, page: 1, reachedEnd: false });
  await spoil('follower');
  await dispatch(fetchFollowerInfo(ben, 2));
  expect(getLists().followers).toBe(followers);
  expect(getStoreValue(getIsLoading)).toBe(false);

  await dispatch(fetchFollowerInfo(ben, 2));
  expect(getLists().followers).toMatchObject({ users: { length: 60 }, page: 2, reachedEnd: true });
  await dispatch(fetchFollowerInfo(ben, 1));
  expect(await countRequests('follower')).toBe(3);
});

test('followings are always asked for, and only a reply without a list empties them', async () => {
  await dispatch(fetchFollowingInfo(ben, 1));
  await spoil('following');
  await dispatch(fetchFollowingInfo(ben, 1));
  expect(getLists().followings).toMatchObject({ users: [{ userId: anna }], reachedEnd: true });
  await spoil('following', { status: 200, body: '{}' });
  await dispatch(fetchFollowingInfo(ben, 1));
  expect(getLists().followings).toEqual({ users: [], page: 1, reachedEnd: true });
});

test('followings that are asked for anew keep their length', async () => {
  const token = await tokenOf(ben);
  for (const id of followerIds) await send('POST /user/follower/subscribe', { user_id: id }, token);
  for (const page of [1, 2, 1]) await dispatch(fetchFollowingInfo(ben, page));
  expect(getLists().followings).toMatchObject({ users: { length: 60 }, page: 2, reachedEnd: true });
});

test('the user who was named is followed, whoever is current; a refused unfollow changes nothing', async () => {
  await signIn(dora);
  await dispatch(fetchUserInfo(ben));
  await dispatch(fetchUserInfo(anna));
  await dispatch(followUserAction(ben));
  expect([isFollowed(ben), isFollowed(anna)]).toEqual([true, false]);
  await spoil('subscribe');
  await dispatch(followUserAction(ben));
  expect(isFollowed(ben)).toBe(true);
  expect(reportedTitles()).toEqual(['Follow User', 'Follow User']);
});

test('two quick taps end as the service has it, and a profile that was asked for before them changes nothing', async () => {
  await signIn(dora);
  await dispatch(fetchUserInfo(ben));
  await control('next', { path: '/v2/user/profile/info', delay_ms: 20 });
  const reading = dispatch(fetchUserInfo(ben));
  const following = dispatch(followUserAction(ben));
  await vi.waitFor(() => expect(isFollowed(ben)).toBe(true));
  await Promise.all([following, dispatch(followUserAction(ben)), dispatch(followUserAction(ben)), reading]);
  expect(isFollowed(ben)).toBe(true);
  await dispatch(fetchUserInfo(ben));
  expect(isFollowed(ben)).toBe(true);
});

test('a guest who wants to follow, and turns out to do so already, does not unfollow', async () => {
  await dispatch(followUserAction(ben));
  await signIn(anna);
  await dispatch(fetchUserInfo(ben));
  getStoreValue(authStoreChunk.props.getModalAction)!();
  await dispatch(fetchUserInfo(ben));
  expect(await countRequests('subscribe')).toBe(0);
  expect(isFollowed(ben)).toBe(true);
});
