/*
 * Tests another user's profile, the list of that user's uploaded scores and the list of followers
 * by rendering them with openScreen and acting through visible buttons and texts. What the screen
 * doesn't show, such as the user id that was sent or the number of loaded scores, is read from the
 * request log or the store. Prepared responses make chosen requests fail before a screen opens.
 */
import { act, screen, waitFor } from '@testing-library/react';
import { expect, test } from 'vitest';
import { getUserScores } from '@/legacy/userScores';
import { authStoreChunk } from '@/modules/auth/authStoreChunk';
import { NavigationService } from '@/modules/navigation/NavigationService';
import { Screen } from '@/modules/navigation/screenNames';
import { signIn } from '@/modules/startedApp.test.setup';
import { loadMoreUserScores } from '@/modules/uploads/userScoresThunks';
import { fetchUserInfo } from '@/modules/users/userThunks';
import { getStoreValue, store } from '@/store';
import { getLoggedRequestFields } from '../../../../service/testClient';
import { openScreen, prepareResponse, press } from '../../community.test.setup';
import UserFollowersScreen from './UserFollowersScreen';
import UserProfileScreenContainerFunc from './UserProfileScreenContainerFunc';
import { UserUploadedScoresList } from './UserUploadedScoresList';

async function showBen() {
  // The id is passed as a string, so the conversion to a number in the container is covered as
  // well.
  await openScreen('ProfileMain', UserProfileScreenContainerFunc, { userId: '2' });
  await screen.findByRole('heading', { name: 'ben' });
}

test('a guest who taps "Follow" and signs in follows that user, even if another profile has loaded in the meantime', async () => {
  await showBen();
  await press('Follow');
  await act(() => signIn(5));
  // Loads profile 5 between the tap and the postponed action. An action that took its user from
  // the latest profile would now follow 5 instead of 2.
  await act(() => store.dispatch(fetchUserInfo(5)));
  // The guest's tap left its follow-up in the auth state, and this runs it. Without a stored
  // action, act would have no function to call and the test would fail.
  act(getStoreValue(authStoreChunk.props.getModalAction)!);
  await screen.findByRole('button', { name: 'Unfollow' });
  expect(await getLoggedRequestFields('POST /user/follower/subscribe')).toMatchObject([{ user_id: '2' }]);
});

test('a search for a title also finds scores on pages that haven’t loaded yet', async () => {
  await openScreen('ProfileMain', () => (
    <UserUploadedScoresList ref={null} userId={1} searchValue="SUNDAY" header={<></>} />
  ));
  await screen.findByText('Sunday Polonaise');
  expect(screen.getAllByTestId('score-row')).toHaveLength(1);
});

test('if a page fails to load during a search, an error appears below the results', async () => {
  // Only page 3 fails, so the match from a page that did load has to stay visible above the error.
  await prepareResponse({ path: '/v2/collection/uploaded', where: { page: 3 }, status: 500, times: 3 });
  await openScreen('ProfileMain', () => (
    <UserUploadedScoresList ref={null} userId={1} searchValue="SUNDAY" header={<></>} />
  ));
  await screen.findByRole('button', { name: 'Try again' });
  expect(screen.getAllByTestId('score-row')).toHaveLength(1);
});

test('the list keeps its loaded pages when the user opens a score and returns', async () => {
  const loadMore = () => act(() => store.dispatch(loadMoreUserScores(1)));
  const countScores = () => getStoreValue(getUserScores(1)).items.length;
  await openScreen('ProfileMain', UserProfileScreenContainerFunc, { userId: 1 });
  await waitFor(() => expect(countScores()).toBe(15));
  await loadMore();
  act(() => NavigationService.navigate(Screen.score));
  await screen.findByTestId(Screen.score);
  act(() => void NavigationService.goBack());
  // The first page holds 15 scores, and two further loads reach 31. If the return had reset the
  // list to its first page, this load would only bring back the second one.
  await loadMore();
  expect(countScores()).toBe(31);
});

test('a profile that failed to load can be loaded again, including its number of sets', async () => {
  // Both requests fail, so a retry that only reloaded the profile would leave the number of sets
  // missing.
  for (const path of ['/v2/user/profile/info', '/v2/collection/sets']) await prepareResponse({ path, status: 500 });
  await openScreen('ProfileMain', UserProfileScreenContainerFunc, { userId: 2 });
  await press('Try again');
  await screen.findByRole('button', { name: /^60\s?Followers/ });
  await screen.findByRole('button', { name: /^2\s?Sets/ });
});

// User 1 is signed in, so only lists of user 1 get a name with "My". Without params, the screen
// falls back to the followers of the signed-in user.
test.each([
  [{ mode: 'followings', userId: 1 }, 'Ilse Marwood', 'MyProfileFollowing'],
  [{ mode: 'followers', userId: 5 }, 'No followers', 'ProfileFollowers'],
  [undefined, 'ben', 'MyProfileFollowers'],
])('with the params %o, the screen shows "%s", and events call it "%s"', async (params, text, customScreenName) => {
  await signIn(1);
  await openScreen('Followers', UserFollowersScreen, params);
  await screen.findByText(text);
  expect(NavigationService.getEventSource().routeParams).toMatchObject({ customScreenName });
});
