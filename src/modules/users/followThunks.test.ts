import { beforeEach, expect, test, vi } from 'vitest';
import { getCurrentUserMeta, getIsLoading, getUserProfileInfo, getUsersState } from '@/legacy/users';
import { authStoreChunk } from '@/modules/auth/authStoreChunk';
import { reportedTitles, signIn, startAnew } from '@/modules/startedApp.test.setup';
import { getStoreValue, store } from '@/store';
import { followerIds } from '../../../service/seed/users';
import { callTestControl, getRequests, send, createUserToken } from '../../../service/testClient';
import { fetchFollowerInfo, fetchFollowingInfo, followUserAction, loadMoreUsers } from './followThunks';
import { fetchUserInfo } from './userThunks';

const [anna, ben, dora] = [1, 2, 5];
const { dispatch } = store;

const getLists = () => getCurrentUserMeta(ben, getUsersState(store.getState()));
const isFollowed = (userId: number) => !!getUserProfileInfo(userId, store.getState())?.isFollowing;
const spoil = (path: string, rule: object = { status: 500 }) =>
  callTestControl('next', { path: `/v2/user/follower/${path}`, ...rule });
const countRequests = async (path: string) => (await getRequests(`/v2/user/follower/${path}`)).length;

beforeEach(startAnew);

test('a page of followers that fails changes nothing and can be asked for again', async () => {
  await dispatch(fetchFollowerInfo(ben));
  const { followers } = getLists();
  expect(followers).toMatchObject({ items: { length: 50 } });
  await spoil('follower');
  await dispatch(loadMoreUsers('followers', ben));
  expect(getLists().followers).toBe(followers);

  await dispatch(loadMoreUsers('followers', ben));
  expect(getLists().followers).toMatchObject({ items: { length: 60 } });
  await dispatch(fetchFollowerInfo(ben));
  expect(await countRequests('follower')).toBe(3);
});

test('followings are always asked for, and only a reply without a list empties them', async () => {
  await dispatch(fetchFollowingInfo(ben));
  await spoil('following');
  await dispatch(fetchFollowingInfo(ben));
  expect(getLists().followings).toMatchObject({ items: [{ userId: anna }] });
  expect(getStoreValue(getIsLoading)).toBe(false);
  await spoil('following', { status: 200, body: '{}' });
  await dispatch(fetchFollowingInfo(ben));
  expect(getLists().followings).toMatchObject({ items: [] });
});

test('whoever is unfollowed leaves the followings, and nobody else', async () => {
  const token = await createUserToken(ben);
  for (const id of followerIds) await send('POST /user/follower/subscribe', { user_id: id }, token);
  const getIds = () => getLists().followings!.items.map(({ userId }) => userId);
  await dispatch(fetchFollowingInfo(ben));
  const [first] = getIds();
  await send('DELETE /user/follower/subscribe', { user_id: first! }, token);
  await dispatch(loadMoreUsers('followings', ben));
  await dispatch(fetchFollowingInfo(ben));
  expect(new Set(getIds())).toEqual(new Set([anna, ...followerIds].filter((id) => id !== first)));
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
  await callTestControl('next', { path: '/v2/user/profile/info', delay_ms: 20 });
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
