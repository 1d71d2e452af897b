/*
 * Shows a user's profile card as the scrolling header of that user's uploaded scores. The outer
 * component turns the route params into a numeric id, and the inner one reads the profile, the
 * number of sets and the number of scores from the store, while its effects request the data that
 * fills them. The search term goes from the search bar through this component to the list, which
 * does the filtering. If there is no profile and none is loading, an error with a retry replaces
 * the whole screen.
 */
import { useEffect, useRef } from 'react';
import { StyleSheet, View } from 'react-native';
import { useLoadStatus } from '@/api';
import { platform } from '@/core';
import { changeCurrentUserId, getSets, getUserProfileInfo } from '@/legacy/users';
import { getUserScoresTotalNumber } from '@/legacy/userScores';
import { actionSheetThunks } from '@/modules/actionSheet/actionSheetThunks';
import { getUserId } from '@/modules/auth/authStoreChunk';
import { useAppNavigation, useAppRoute, useOnFocus } from '@/modules/navigation/navigationHooks';
import { Screen } from '@/modules/navigation/screenNames';
import { useNavHeader } from '@/modules/navigation/useNavHeader';
import { NavHeaderSearchBar } from '@/modules/search/NavHeaderSearchBar';
import { usePerScreenSearchTerm } from '@/modules/search/usePerScreenSearchTerm';
import { fetchSets } from '@/modules/sets/setsThunks';
import { followUserAction } from '@/modules/users/followThunks';
import { fetchUserInfo } from '@/modules/users/userThunks';
import { AnalyticsEvents, reportEvent } from '@/reporting';
import { type RootState, useActions, useValues } from '@/store';
import { LoadingError, type RecyclingListHandle } from '@/ui';
import { ProfileCard } from '../ProfileCard';
import { UserUploadedScoresList } from './UserUploadedScoresList';

/** Another user's profile. `userId` is a string if an invalid link has opened the screen. */
export default function UserProfileScreenContainerFunc() {
  const { userId, userName } = useAppRoute<{ userId: number | string; userName: string }>();
  useNavHeader(userName);
  // Number gives NaN for text that isn't a number, and NaN || 0 is 0. So '2' becomes 2, while
  // 'abc' or a missing id becomes 0, and the code below can rely on a number.
  return <UserProfileScreenContainer userId={Number(userId) || 0} />;
}

function UserProfileScreenContainer({ userId }: { userId: number }) {
  const { navigate } = useAppNavigation();
  const [profile, setsCount, scoresNumber, ownId] = useValues(
    [
      (state: RootState) => getUserProfileInfo(userId, state),
      (state: RootState) => getSets(state, userId)?.info.totalCount,
      (state: RootState) => getUserScoresTotalNumber(userId, state),
      getUserId,
    ],
    [userId],
  );
  const actions = useActions({
    changeCurrentUserId,
    fetchUserInfo,
    fetchSets,
    followUserAction,
    confirmUnfollow: actionSheetThunks.showUserProfileActionSheet,
  });

  // Reload after a sign-in, because "Follow" or "Unfollow" depends on the signed-in user.
  const { load, isLoading } = useLoadStatus(() => actions.fetchUserInfo(userId));
  useEffect(load, [load, ownId]);
  // Runs on each focus rather than once, because a profile opened on top of this one stores its
  // own id as the current user, and this one has to be set again after going back.
  useOnFocus(() => {
    actions.changeCurrentUserId(userId);
    void actions.fetchSets(userId);
  }, [actions, userId]);

  const [searchTerm, setSearchTerm] = usePerScreenSearchTerm('user');

  const toggleFollow = () => void actions.followUserAction(userId);
  // Following happens at once, but unfollowing first opens a sheet that gets toggleFollow as its
  // callback. Both directions use the same action. Until the profile has loaded, isFollowing is
  // undefined and the press goes straight to the action.
  const onFollowPress = () =>
    profile?.isFollowing ? void actions.confirmUnfollow(toggleFollow, profile.userName) : toggleFollow();

  function openSets() {
    reportEvent(AnalyticsEvents.SETS_OPEN, { type: 'user', elements: setsCount ?? 0 });
    navigate(Screen.profileSet, { userId, userName: profile?.userName ?? '' });
  }

  const listRef = useRef<RecyclingListHandle>(null);
  // Kept in a ref because only the scroll handler reads it, so a new layout needn't render again.
  // With a header 400 high, openScores scrolls to offset 400, where the scores begin.
  const headerHeight = useRef(0);
  // Requests the sets too, because the focus effect doesn't run again while the user stays on this
  // screen.
  function retry() {
    load();
    void actions.fetchSets(userId);
  }
  // A failed reload doesn't hide a profile that is already in the store. This return has to stay
  // below the hooks, since React needs them to run in the same order in each render.
  if (!profile && !isLoading) return <LoadingError onRetry={retry} />;

  const header = (
    <View onLayout={({ nativeEvent }) => (headerHeight.current = nativeEvent.layout.height)} style={styles.header}>
      <ProfileCard
        userId={userId}
        userProfileInfo={profile}
        isLoading={isLoading}
        scoresNumber={scoresNumber}
        sets={setsCount}
        openScores={() => void listRef.current?.scrollToOffset({ offset: headerHeight.current, animated: true })}
        openSets={openSets}
        onFollowPress={userId === ownId ? undefined : onFollowPress}
      />
      {!platform.isTablet && (
        <NavHeaderSearchBar
          moduleKey="user"
          onChangeText={setSearchTerm}
          clearInputValue={() => setSearchTerm('')}
          style={styles.search}
        />
      )}
    </View>
  );
  return <UserUploadedScoresList ref={listRef} userId={userId} searchValue={searchTerm} header={header} />;
}

const styles = StyleSheet.create({
  header: { paddingBottom: 16 },
  search: { paddingTop: 16, paddingBottom: 0 },
});
