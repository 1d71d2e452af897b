/*
 * Shows the uploader of a score and lets others follow or unfollow them. The name and avatar come
 * from the score, but the followers and the follow state come from the store. An effect writes the
 * score's profile to the store, which then supplies `author` and makes the button appear. Taps on
 * the button go through `onFollowPress`, which changes the store and so the button's text.
 */
import { useEffect, useEffectEvent } from 'react';
import { StyleSheet, View } from 'react-native';
import { getUserProfileInfo, writeCurrentProfileInfo } from '@/legacy/users';
import { translate, translateLowercase } from '@/locale';
import { actionSheetThunks } from '@/modules/actionSheet/actionSheetThunks';
import { useAppNavigation } from '@/modules/navigation/navigationHooks';
import { Screen } from '@/modules/navigation/screenNames';
import { createEventParam } from '@/modules/score/scoreEvents';
import type { ScoreRecord } from '@/modules/score/scoreRecord';
import { followUserAction } from '@/modules/users/followThunks';
import { legacyUtils } from '@/records/legacyUtils';
import { AnalyticsEvents } from '@/reporting';
import { type RootState, useActions, useValues } from '@/store';
import { AppText, CommonTouchable, SecondaryButton, UserAvatar } from '@/ui';
import { reportScoreEvent } from '../reportScoreEvent';
import { useIsOwnScore } from './useIsOwnScore';

/** Shows who uploaded the score, with a button to follow them. */
export function UploaderProfileDetails({ score }: { score: ScoreRecord }) {
  // The default turns a missing id into null, which `onFollowPress` checks before it follows
  // anyone.
  const { authorId = null, authorName, profile } = score;
  // Undefined or null until a profile is stored. The selector closes over `authorId`, so the id is
  // also listed as a dependency.
  const [author] = useValues([(state: RootState) => getUserProfileInfo(authorId, state)], [authorId]);
  const isOwnScore = useIsOwnScore(score);
  const { navigate } = useAppNavigation();
  const { writeProfile, toggleFollowing, confirmUnfollow } = useActions({
    writeProfile: writeCurrentProfileInfo,
    toggleFollowing: followUserAction,
    confirmUnfollow: actionSheetThunks.showUserProfileActionSheet,
  });
  // Prefer the stored profile, because the score's record may be from before the user's last tap on "Follow".
  const storeProfile = useEffectEvent(() => {
    if (profile) writeProfile(author ?? profile);
  });
  // Runs on mount and when the score brings another profile object. The effect event reads the
  // latest `author` without depending on it, so a change in the store, including the one made
  // here, doesn't start another write.
  useEffect(() => storeProfile(), [profile]);

  const openProfile = () => {
    reportScoreEvent(AnalyticsEvents.SCORE_PROFILE_CLICK, createEventParam('placement', 'score', 0));
    navigate(Screen.profileMain, { userId: authorId, userName: authorName });
  };
  // Following starts at once, while unfollowing waits for the callback of the confirmation. Both
  // use the same toggle and pass the author's id explicitly, so they don't depend on whose profile
  // is current.
  const onFollowPress = () => {
    reportScoreEvent(author?.isFollowing ? AnalyticsEvents.SCORE_UNFOLLOW : AnalyticsEvents.SCORE_FOLLOW);
    if (!authorId) return;
    if (author?.isFollowing) void confirmUnfollow(() => void toggleFollowing(authorId), author.userName);
    else void toggleFollowing(authorId);
  };

  // A count of 1200 gives "1.2K followers". The fallback keeps the word "undefined" out of the
  // text if there is no formatted count.
  const followersText = `${legacyUtils.formatNumber(author?.followersCount) ?? ''} ${translateLowercase('screen_hub.followers')}`;
  return (
    <View style={styles.row}>
      <CommonTouchable onPress={openProfile} style={styles.author}>
        <UserAvatar uri={profile?.avatarUrl} />
        <View style={styles.names}>
          <AppText rawText={authorName} numberOfLines={1} oldColor="text900" oldFont="f14w500" />
          <AppText rawText={followersText} oldColor="gray500" style={styles.followers} />
        </View>
      </CommonTouchable>
      {author && !isOwnScore && (
        <SecondaryButton
          size="small"
          text={translate(author.isFollowing ? 'user.unfollow' : 'user.follow')}
          onPress={onFollowPress}
        />
      )}
    </View>
  );
}

/**
 * Both the author's block and the names in it may shrink, so a long name is cut to one line
 * instead of pushing the button out of the row.
 */
const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between' },
  author: { flexShrink: 1, flexDirection: 'row', alignItems: 'center', gap: 12 },
  names: { flexShrink: 1 },
  followers: { fontSize: 12, marginTop: 2 },
});
