/*
 * Draws the top of a profile page from props alone: cover, avatar, name, a row of four counts and
 * an optional follow button. The caller supplies the score and set counts with their handlers,
 * while the follower counts come from the profile and open a list screen from here. A null profile
 * is a normal state, in which every part keeps its place and the counts are spinners or dashes.
 */
import { ActivityIndicator, Image, StyleSheet, Text, View } from 'react-native';
import { translate } from '@/locale';
import { useAppNavigation } from '@/modules/navigation/navigationHooks';
import { Screen } from '@/modules/navigation/screenNames';
import type { UserProfileInfo } from '@/records/userInfo';
import { colors, FormButton, layout, TouchableElement, UserAvatar } from '@/ui';

interface Props {
  userId: number;
  /**
   * Null until the profile is known; isLoading then decides between spinners and dashes.
   */
  userProfileInfo: UserProfileInfo | null;
  isLoading: boolean;
  /**
   * Undefined means that the number isn't known yet and is shown as a dash, unlike 0.
   */
  scoresNumber?: number;
  sets?: number;
  openScores: () => void;
  openSets: () => void;
  /** Called when the user taps "Follow" or "Unfollow". Without it, the card has no such button. */
  onFollowPress?: () => void;
}

/** Header of a profile: the user's name and pictures, and four counts that link to their lists. */
export function ProfileCard({ userId, userProfileInfo: profile, isLoading, onFollowPress, ...props }: Props) {
  const { navigate } = useAppNavigation();
  // Returns a handler instead of navigating, so it can be called while rendering. The mode also
  // picks the title: 'followers' gives the key 'user.followers'.
  const createListOpener = (mode: 'followers' | 'followings') => () =>
    navigate(Screen.followers, { mode, userId, title: translate(`user.${mode}`) });
  // The label is also the React key of its column, so the four translations have to differ from
  // each other.
  const columns = [
    { label: translate('user.scores'), count: props.scoresNumber, onPress: props.openScores },
    { label: translate('user.sets'), count: props.sets, onPress: props.openSets },
    { label: translate('user.followers'), count: profile?.followersCount, onPress: createListOpener('followers') },
    { label: translate('user.followings'), count: profile?.followingsCount, onPress: createListOpener('followings') },
  ];

  // Without a profile the count falls back to a dash. With one, 0 stays 0, because ?? replaces
  // just null and undefined, and an undefined count is still a dash. Spinners need a missing
  // profile too, so a reload keeps the old numbers on screen. The name gets its heading role once
  // there is text, which avoids an empty heading for screen readers.
  return (
    <View style={styles.card}>
      <Image source={profile?.coverUrl ? { uri: profile.coverUrl } : undefined} style={styles.cover} />
      <View style={styles.ring}>
        <UserAvatar uri={profile?.avatarUrl} size={avatarSize} />
      </View>
      <Text role={profile?.userName ? 'heading' : undefined} style={styles.name}>
        {profile?.userName}
      </Text>
      <View style={styles.columns}>
        {columns.map(({ count, ...column }) => (
          <FollowersCountColumn
            key={column.label}
            {...column}
            count={(profile && count) ?? '–'}
            isLoading={!profile && isLoading}
          />
        ))}
      </View>
      {onFollowPress && <FollowButton isFollowing={!!profile?.isFollowing} onPress={onFollowPress} />}
    </View>
  );
}

interface ColumnProps {
  label: string;
  count?: number | string;
  isLoading: boolean;
  onPress: () => void;
}

/**
 * The column can be pressed while its spinner is showing, since onPress doesn't depend on
 * isLoading.
 */
const FollowersCountColumn = ({ label, count, isLoading, onPress }: ColumnProps) => (
  <TouchableElement onPress={onPress} style={styles.column}>
    {isLoading ? <ActivityIndicator size="small" style={styles.spinner} /> : <Text style={styles.count}>{count}</Text>}
    <Text style={styles.label}>{label}</Text>
  </TouchableElement>
);

/**
 * The label names what a tap will do, so a followed user gets "Unfollow" in the secondary colours.
 * A profile that hasn't loaded counts as not followed.
 */
const FollowButton = ({ isFollowing, onPress }: { isFollowing: boolean; onPress: () => void }) => (
  <FormButton
    label={translate(isFollowing ? 'user.unfollow' : 'user.follow')}
    onPress={onPress}
    style={[styles.button, isFollowing && styles.secondaryButton]}
    labelStyle={isFollowing && styles.secondaryText}
  />
);

/**
 * Also sets the ring's position: its top margin is -88 / 2 = -44, which lifts the avatar halfway
 * over the cover.
 */
const avatarSize = 88;

/**
 * The spinner and the count are both 24 high, and the name reserves one line of 28, so the layout
 * doesn't jump when data arrives. Change these heights together.
 */
const styles = StyleSheet.create({
  card: { width: '100%', maxWidth: layout.maxTabletWidth, marginHorizontal: 'auto' },
  cover: { width: '100%', height: 112, backgroundColor: colors.white100 },
  ring: {
    alignSelf: 'center',
    marginTop: -avatarSize / 2,
    padding: 3,
    borderRadius: avatarSize,
    backgroundColor: colors.white,
  },
  name: {
    minHeight: 28,
    marginTop: 8,
    marginHorizontal: 20,
    color: colors.text900,
    fontSize: 20,
    fontWeight: '600',
    lineHeight: 28,
    textAlign: 'center',
  },
  columns: { flexDirection: 'row', gap: 4, marginTop: 8, marginHorizontal: 8 },
  column: { flexGrow: 1, flexBasis: 0, minWidth: 'auto', alignItems: 'center', paddingVertical: 8 },
  spinner: { height: 24 },
  count: { height: 24, color: colors.text900, fontSize: 16, fontWeight: '600', lineHeight: 24 },
  label: { color: colors.gray500, fontSize: 12, lineHeight: 16, textAlign: 'center' },
  button: { alignSelf: 'stretch', width: 'auto', height: 44, marginTop: 8, marginHorizontal: 20 },
  secondaryButton: { backgroundColor: colors.white100 },
  secondaryText: { color: colors.blue600 },
});
