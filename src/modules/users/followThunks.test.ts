/*
 * Checks the lists of followers and followed users, and the follow button, against the test
 * service. Requests can be made to fail or to arrive late, and some changes go straight to the
 * service through `send`, as if they came from another device. The tests then compare the store,
 * the number of logged requests and the reported events with what the user should see.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { getCurrentUserMeta, getUserProfileInfo, getUsersState } from '@/legacy/users';
import { authStoreChunk } from '@/modules/auth/authStoreChunk';
import { getReportedTitles, signIn, resetApp } from '@/modules/startedApp.test.setup';
import { getStoreValue, store } from '@/store';
import { followerIds } from '../../../service/seed/users';
import { callTestControl, getLoggedRequests, send, createAccessToken } from '../../../service/testClient';
import { fetchFollowerInfo, fetchFollowingInfo, followUserAction, loadMoreUsers } from './followThunks';
import { fetchUserInfo } from './userThunks';

const [annaId, benId, doraId] = [1, 2, 5];
const { dispatch } = store;

const getLists = (userId = benId) => getCurrentUserMeta(userId, getUsersState(store.getState()));
const isFollowed = (userId: number) => !!getUserProfileInfo(userId, store.getState())?.isFollowing;
/**
 * Applies to the next request for that path only, so a repeated request gets a normal reply.
 * Without a rule, the request fails with status 500.
 */
const failNextRequest = (path: string, rule: object = { status: 500 }) =>
  callTestControl('next', { path: `/v2/user/follower/${path}`, ...rule });
const countRequests = async (path: string) => (await getLoggedRequests(`/v2/user/follower/${path}`)).length;

beforeEach(resetApp);

test('a page of followers that failed to load can be requested again', async () => {
  await dispatch(fetchFollowerInfo(benId));
  const { followers } = getLists();
  expect(followers).toMatchObject({ items: { length: 50 } });
  await failNextRequest('follower');
  await loadMoreUsers('followers', benId);
  // `toBe` compares identity: after a failed page, the store must still hold the very same list
  // object, not an equal copy.
  expect(getLists().followers).toBe(followers);

  await loadMoreUsers('followers', benId);
  expect(getLists().followers).toMatchObject({ items: { length: 60 } });
  // The three requests are page 1, the failed page 2 and page 2 again. Ben's 60 followers make
  // pages of 50 and 10.
  expect(await countRequests('follower')).toBe(3);
});

test('a new follower appears when the list is opened again, even if all followers had loaded', async () => {
  await dispatch(fetchFollowerInfo(doraId));
  expect(getLists(doraId).followers).toMatchObject({ items: [] });
  // Ben follows Dora directly on the service, so the store can't know about it until the list is
  // fetched again.
  await send('POST /user/follower/subscribe', { user_id: doraId }, await createAccessToken(benId));
  await dispatch(fetchFollowerInfo(doraId));
  expect(getLists(doraId).followers).toMatchObject({ items: [{ userId: benId }] });
});

test('the list of followed users stays if a reload fails, but a reply without a list clears it', async () => {
  await dispatch(fetchFollowingInfo(benId));
  await failNextRequest('following');
  await dispatch(fetchFollowingInfo(benId));
  expect(getLists().followings).toMatchObject({ items: [{ userId: annaId }] });
  // This reply succeeds but has no `followings` field. Unlike the failure above, it counts as an
  // empty list and replaces the loaded one.
  await failNextRequest('following', { status: 200, body: '{}' });
  await dispatch(fetchFollowingInfo(benId));
  expect(getLists().followings).toMatchObject({ items: [] });
});

test('if a user is unfollowed between two page loads, only that user is missing from the list of followed users', async () => {
  const token = await createAccessToken(benId);
  for (const id of followerIds) await send('POST /user/follower/subscribe', { user_id: id }, token);
  const getIds = () => getLists().followings!.items.map(({ userId }) => userId);
  await dispatch(fetchFollowingInfo(benId));
  const [firstId] = getIds();
  // Removing the first user on the service moves the others up by one. The user in place 51 would
  // move to place 50, which page 2 doesn't cover, so loading on alone could miss somebody. The
  // reload below has to close that gap.
  await send('DELETE /user/follower/subscribe', { user_id: firstId! }, token);
  await loadMoreUsers('followings', benId);
  await dispatch(fetchFollowingInfo(benId));
  // Sets are compared because the order of the users doesn't matter here.
  expect(new Set(getIds())).toEqual(new Set([annaId, ...followerIds].filter((id) => id !== firstId)));
});

test('following applies to the given user, not the one loaded last, and a failed unfollow is undone', async () => {
  await signIn(doraId);
  await dispatch(fetchUserInfo(benId));
  // Anna's profile is loaded last, which makes her the current user of the slice. The action must
  // still change Ben, whose ID it is given.
  await dispatch(fetchUserInfo(annaId));
  await dispatch(followUserAction(benId));
  expect([isFollowed(benId), isFollowed(annaId)]).toEqual([true, false]);
  // Ben is followed by now, so the next tap sends an unfollow request, and that is the one that
  // fails.
  await failNextRequest('subscribe');
  await dispatch(followUserAction(benId));
  expect(isFollowed(benId)).toBe(true);
  // The failed unfollow is reported too, because the event is sent whether or not the request
  // succeeds.
  expect(getReportedTitles()).toEqual(['Follow User', 'Follow User']);
});

test('after quick taps on "Follow", the app matches the service, even if an older profile arrives late', async () => {
  await signIn(doraId);
  await dispatch(fetchUserInfo(benId));
  // The delayed profile request starts before the first tap, so its reply may still say that Ben
  // isn't followed.
  await callTestControl('next', { path: '/v2/user/profile/info', delay_ms: 20 });
  const loading = dispatch(fetchUserInfo(benId));
  const following = dispatch(followUserAction(benId));
  // The later taps have to wait until the first one shows, because each tap sends the opposite of
  // the stored state.
  await vi.waitFor(() => expect(isFollowed(benId)).toBe(true));
  // Together with the first tap, this makes three: follow, unfollow, follow. The result must
  // therefore be "followed".
  await Promise.all([following, dispatch(followUserAction(benId)), dispatch(followUserAction(benId)), loading]);
  expect(isFollowed(benId)).toBe(true);
  // Loading the profile once more shows the state on the service, not just the one in the store.
  await dispatch(fetchUserInfo(benId));
  expect(isFollowed(benId)).toBe(true);
});

test('tapping "Follow" as a guest and signing in doesn’t unfollow a user that the account already follows', async () => {
  await dispatch(followUserAction(benId));
  await signIn(annaId);
  // Loads Ben's profile as Anna sees it, with `isFollowing` already true. Without it, the pending
  // action would find no profile and stop for a different reason.
  await dispatch(fetchUserInfo(benId));
  // Runs the action that the guest's tap has left for after the sign-in.
  getStoreValue(authStoreChunk.props.getModalAction)!();
  await dispatch(fetchUserInfo(benId));
  expect(await countRequests('subscribe')).toBe(0);
  expect(isFollowed(benId)).toBe(true);
});

test('tapping "Follow" as a guest and signing in as the same user doesn’t try to follow them', async () => {
  // Anna's profile is loaded while nobody is signed in, so the pending action does find a profile
  // and has to notice that it belongs to the signed-in user.
  await dispatch(fetchUserInfo(annaId));
  await dispatch(followUserAction(annaId));
  await signIn(annaId);
  getStoreValue(authStoreChunk.props.getModalAction)!();
  await dispatch(fetchUserInfo(annaId));
  expect(await countRequests('subscribe')).toBe(0);
});
