import { beforeEach, expect, test, vi } from 'vitest';
import { getCurrentUserMeta, getIsLoading, getUserProfileInfo, getUsersState } from '@/legacy/users';
import { authStoreChunk } from '@/modules/auth/authStoreChunk';
import { getReportedTitles, signIn, resetApp } from '@/modules/startedApp.test.setup';
import { getStoreValue, store } from '@/store';
import { followerIds } from '../../../service/seed/users';
import { callTestControl, getLoggedRequests, send, createAccessToken } from '../../../service/testClient';
import { fetchFollowerInfo, fetchFollowingInfo, followUserAction, loadMoreUsers } from './followThunks';
import { fetchUserInfo } from './userThunks';

const [anna, ben, dora] = [1, 2, 5];
const { dispatch } = store;

const getLists = () => getCurrentUserMeta(ben, getUsersState(store.getState()));
const isFollowed = (userId: number) => !!getUserProfileInfo(userId, store.getState())?.isFollowing;
const failNext = (path: string, rule: object = { status: 500 }) =>
  callTestControl('next', { path: `/v2/user/follower/${path}`, ...rule });
const countRequests = async (path: string) => (await getLoggedRequests(`/v2/user/follower/${path}`)).length;

beforeEach(resetApp);

test('a page of followers that failed to load can be requested again', async () => {
  await dispatch(fetchFollowerInfo(ben));
  const { followers } = getLists();
  expect(followers).toMatchObject({ items: { length: 50 } });
  await failNext('follower');
  await loadMoreUsers('followers', ben);
  expect(getLists().followers).toBe(followers);

  await loadMoreUsers('followers', ben);
  expect(getLists().followers).toMatchObject({ items: { length: 60 } });
  await dispatch(fetchFollowerInfo(ben));
  expect(await countRequests('follower')).toBe(3);
});

test('the list of followed users stays if a reload fails, but a reply without a list clears it', async () => {
  await dispatch(fetchFollowingInfo(ben));
  await failNext('following');
  await dispatch(fetchFollowingInfo(ben));
  expect(getLists().followings).toMatchObject({ items: [{ userId: anna }] });
  expect(getStoreValue(getIsLoading)).toBe(false);
  await failNext('following', { status: 200, body: '{}' });
  await dispatch(fetchFollowingInfo(ben));
  expect(getLists().followings).toMatchObject({ items: [] });
});

test('if a user is unfollowed between two page loads, only that user is missing from the list of followed users', async () => {
  const token = await createAccessToken(ben);
  for (const id of followerIds) await send('POST /user/follower/subscribe', { user_id: id }, token);
  const getIds = () => getLists().followings!.items.map(({ userId }) => userId);
  await dispatch(fetchFollowingInfo(ben));
  const [firstId] = getIds();
  await send('DELETE /user/follower/subscribe', { user_id: firstId! }, token);
  await loadMoreUsers('followings', ben);
  await dispatch(fetchFollowingInfo(ben));
  expect(new Set(getIds())).toEqual(new Set([anna, ...followerIds].filter((id) => id !== firstId)));
});

test('following applies to the given user, not the one loaded last, and a failed unfollow is undone', async () => {
  await signIn(dora);
  await dispatch(fetchUserInfo(ben));
  await dispatch(fetchUserInfo(anna));
  await dispatch(followUserAction(ben));
  expect([isFollowed(ben), isFollowed(anna)]).toEqual([true, false]);
  await failNext('subscribe');
  await dispatch(followUserAction(ben));
  expect(isFollowed(ben)).toBe(true);
  expect(getReportedTitles()).toEqual(['Follow User', 'Follow User']);
});

test('after quick taps on "Follow", the app matches the service, even if an older profile arrives late', async () => {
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

test('tapping "Follow" as a guest and signing in doesn’t unfollow a user that the account already follows', async () => {
  await dispatch(followUserAction(ben));
  await signIn(anna);
  await dispatch(fetchUserInfo(ben));
  getStoreValue(authStoreChunk.props.getModalAction)!();
  await dispatch(fetchUserInfo(ben));
  expect(await countRequests('subscribe')).toBe(0);
  expect(isFollowed(ben)).toBe(true);
});
