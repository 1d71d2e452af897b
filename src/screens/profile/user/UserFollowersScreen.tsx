/*
 * Shows one of two user lists, chosen by the route, and loads more as the user scrolls. Thunks
 * fetch the users into the store, and the screen reads the list for the same user and mode from
 * there, so a list that is already stored appears at once while it reloads. The screen also sets
 * its own name, which depends on whose list it is.
 */
import { useEffect } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { useLoadStatus } from '@/api';
import { platform } from '@/core';
import { getCurrentUserMeta, getUsersState } from '@/legacy/users';
import { translate } from '@/locale';
import { getUserId } from '@/modules/auth/authStoreChunk';
import { useAppNavigation, useAppRoute } from '@/modules/navigation/navigationHooks';
import { navigationThunks } from '@/modules/navigation/navigationThunks';
import { Screen } from '@/modules/navigation/screenNames';
import { useNavHeader } from '@/modules/navigation/useNavHeader';
import { fetchFollowerInfo, fetchFollowingInfo, loadMoreUsers } from '@/modules/users/followThunks';
import type { UserProfileInfo } from '@/records/userInfo';
import { type RootState, useActions, useValues } from '@/store';
import { colors, layout, ListLoaderComponent, LoadingError, RecyclingList, TouchableElement, UserAvatar } from '@/ui';

const modes = {
  followers: { fetchUsers: fetchFollowerInfo, screenName: 'ProfileFollowers' },
  followings: { fetchUsers: fetchFollowingInfo, screenName: 'ProfileFollowing' },
};

const avatarSize = platform.isTablet ? 84 : 40;
/**
 * 56 on a phone and 100 on a tablet. The list relies on this height without measuring, so the row
 * style has to use it too.
 */
const rowHeight = avatarSize + 16;

/** Lists a user's followers, or the users they follow. Without params, shows the signed-in user's followers. */
export default function UserFollowersScreen() {
  const params = useAppRoute<{ mode: string; userId: number | string; title: string }>();
  // Anything but "followings", including a missing mode, means followers.
  const mode = params.mode === 'followings' ? 'followings' : 'followers';
  useNavHeader(params.title ?? translate(`user.${mode}`));

  const { setParams } = useAppNavigation();
  const [ownId] = useValues([getUserId]);
  // The param may be a string, so "42" becomes 42 and can equal `ownId` below. If neither id is
  // there, the result is 0 or NaN. Both are falsy, which the checks below rely on.
  const userId = Number(params.userId ?? ownId);
  // The selector uses `userId` and `mode`, so both are listed as its dependencies.
  const [userList] = useValues(
    [(state: RootState) => getCurrentUserMeta(userId, getUsersState(state))[mode]],
    [userId, mode],
  );
  const { fetchUsers, setScreen } = useActions({ ...navigationThunks, fetchUsers: modes[mode].fetchUsers });

  // Without a user id there is nothing to fetch, and the load ends at once.
  const { load, isLoading } = useLoadStatus(async () => userId && fetchUsers(userId));
  useEffect(load, [load, userId, mode]);

  // For the user's own followers this gives "MyProfileFollowers", and for someone else's
  // "ProfileFollowers".
  const customScreenName = (userId === ownId ? 'My' : '') + modes[mode].screenName;
  useEffect(() => {
    void setScreen(customScreenName);
    setParams({ customScreenName });
  }, [customScreenName, setScreen, setParams]);

  // Both checks require that there is no list yet, so a reload or a failed reload leaves the
  // stored rows on screen. Without a user id a retry can't help, and the empty list is shown
  // instead of the error.
  if (!userList && isLoading) return <ListLoaderComponent />;
  if (!userList && userId) return <LoadingError onRetry={load} />;
  return (
    <RecyclingList
      data={userList?.items ?? []}
      keyExtractor={(user, index) => `${user.userId}_${index}`}
      renderItem={({ item }) => <UserFollowersListItem {...item} />}
      getFixedItemSize={() => rowHeight}
      estimatedItemSize={rowHeight}
      recycleItems
      onEndReached={() => void loadMoreUsers(mode, userId)}
      ListEmptyComponent={
        <View>
          <Text style={styles.empty}>{translate(`user.no_${mode}`)}</Text>
        </View>
      }
      showsVerticalScrollIndicator={false}
    />
  );
}

/**
 * A user without a name still gets an accessible label, the title of the profile tab, while the
 * visible text stays empty.
 */
function UserFollowersListItem({ userId, userName, avatarUrl }: UserProfileInfo) {
  const { navigate } = useAppNavigation();
  return (
    <TouchableElement
      testID="user-row"
      aria-label={userName || translate('bottom_bar.profile_tab')}
      onPress={() => navigate(Screen.profileMain, { userId, userName })}
      style={styles.row}
    >
      <UserAvatar uri={avatarUrl} size={avatarSize} />
      <Text numberOfLines={1} style={styles.name}>
        {userName}
      </Text>
    </TouchableElement>
  );
}

/**
 * The fixed `height` must stay equal to what `getFixedItemSize` returns, or rows would overlap or
 * leave gaps.
 */
const styles = StyleSheet.create({
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    width: '100%',
    maxWidth: layout.maxTabletWidth,
    height: rowHeight,
    marginHorizontal: 'auto',
    paddingHorizontal: layout.baseMarginFromEdges,
  },
  name: { flex: 1, color: colors.text900, fontSize: 16 },
  empty: { marginTop: 32, color: colors.gray500, fontSize: 16, textAlign: 'center' },
});
