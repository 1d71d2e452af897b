/*
 * Draws a tappable card that previews a comment and leads to the comments screen. The score
 * supplies the previewed comment and the id and title for the navigation, while the number of
 * comments comes separately from the parent. A tap is first reported and then opens the screen,
 * whether or not there is a comment to preview.
 */
import { StyleSheet, View } from 'react-native';
import { translate } from '@/locale';
import { useAppNavigation } from '@/modules/navigation/navigationHooks';
import { Screen } from '@/modules/navigation/screenNames';
import type { ScoreRecord } from '@/modules/score/scoreRecord';
import { legacyUtils } from '@/records/legacyUtils';
import { AnalyticsEvents } from '@/reporting';
import { AppIcon, AppText, colors, CommonTouchable, layout, layoutHelpers, UserAvatar } from '@/ui';
import { reportScoreEvent } from '../reportScoreEvent';

interface Props {
  score: ScoreRecord;
  totalCount?: number;
}

/** Shows one comment and the number of all comments. A tap opens all of them. */
export function HighlightComment({ score, totalCount }: Props) {
  const { navigate } = useAppNavigation();
  // May be missing. Then only the title row is drawn, without a gap below it, because the margins
  // belong to the preview row.
  const { scoreComment } = score;
  const title = layoutHelpers.capitalizeFirstLetter(translate('screen_comments.comments'));
  const openComments = () => {
    reportScoreEvent(AnalyticsEvents.SCORE_VIEW_COMMENTS_CLICK);
    navigate(Screen.comments, { scoreTitle: score.title, scoreId: score.id });
  };
  return (
    <CommonTouchable onPress={openComments} style={styles.card}>
      <View style={styles.row}>
        <AppText rawText={title} oldFont="f14w500" oldColor="text900" />
        <AppText rawText={legacyUtils.formatNumber(totalCount)} oldColor="gray500" style={styles.count} />
        <AppIcon icon="expandSpoiler" tint="gray500" />
      </View>
      {scoreComment && (
        <View style={[styles.row, styles.comment]}>
          {!!scoreComment.user.image && <UserAvatar uri={scoreComment.user.image} size={24} />}
          <AppText rawText={scoreComment.body} numberOfLines={2} oldColor="text900" style={styles.body} />
        </View>
      )}
    </CommonTouchable>
  );
}

/**
 * `count` takes the free width of its row, which pushes the icon to the far edge. `body` does the
 * same beside the avatar, so that a long comment is cut after two lines instead of widening the
 * row.
 */
const styles = StyleSheet.create({
  card: {
    marginHorizontal: layout.baseMarginFromEdges,
    marginVertical: 12,
    borderRadius: 8,
    backgroundColor: colors.white,
  },
  row: { flexDirection: 'row', alignItems: 'center', gap: 8 },
  count: { flex: 1 },
  // With these margins, the next row stays out of sight until the details are dragged up.
  comment: { marginTop: 8, marginBottom: 4 },
  body: { flex: 1 },
});
