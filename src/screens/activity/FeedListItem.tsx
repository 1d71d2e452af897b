/*
 * Renders one entry of the feed as a header with the actor, the action and the date, followed by
 * content that depends on how complete the score record is. One set of actions from
 * `useEntryNavigation` serves both parts, so the header and the content agree on their targets.
 * The list recycles its items, so everything shown has to derive from the current `item`.
 */
import { StyleSheet, Text, View } from 'react-native';
import { designExperimentId, platform, useCheckingExperiment } from '@/core';
import { ActivityVerb, type FeedEntry } from '@/legacy/activity';
import { translate } from '@/locale';
import type { ScoreRecord } from '@/modules/score/scoreRecord';
import { ScoreListItem } from '@/modules/scoreList/ScoreListItem';
import { formatDate } from '@/records/relativeDate';
import { colors, CommonTouchable, layout, UserAvatar } from '@/ui';
import { FeedItemBody } from './FeedItemBody';
import { FeedScoreInfo } from './FeedScoreInfo';
import { useEntryNavigation } from './useEntryNavigation';

const AVATAR_DIMENSIONS = platform.isTablet ? 52 : 40;

/** An entry of the activity feed: who did what and when, with the score or comment below. */
export function FeedListItem({ item }: { item: FeedEntry }) {
  const actions = useEntryNavigation(item);
  const { score } = item.data;

  // Chooses the content by what the data allows. A score with an id gets the full list item,
  // whatever the verb. Without an id, a newly added score gets a card and other entries get text.
  // For example, a comment on a score that has only a title is shown by `FeedItemBody`.
  function renderContent() {
    // The cast tells TypeScript that the record is complete, but only its id has been checked
    // here.
    if (score?.id)
      return <ScoreListItem score={score as ScoreRecord} openScoreAction={actions.openScore} style={styles.score} />;
    if (item.verb !== ActivityVerb.SCORE_ADDED) return <FeedItemBody item={item} actions={actions} />;
    // `!!` turns a missing or empty title into false, which renders nothing. React Native doesn't
    // allow a bare string, even an empty one, inside a `View`.
    return !!score?.title && <FeedScoreInfo score={score} onPress={actions.openScore} />;
  }

  return (
    <View testID="feed-entry" style={styles.entry}>
      <FeedItemHeader item={item} onPress={item.firstUserId ? actions.openActor : undefined} />
      {renderContent()}
    </View>
  );
}

/**
 * Without `onPress`, the opacity stays at 1, so a header that leads nowhere doesn't react to a
 * tap.
 */
function FeedItemHeader({ item, onPress }: { item: FeedEntry; onPress?: () => void }) {
  // The experiment picks one of the two styles by position. The undefined one leaves the gap after
  // the name as it is.
  const gapStyle = useCheckingExperiment(designExperimentId, [undefined, styles.wideGap]);
  return (
    <CommonTouchable activeOpacity={onPress ? 0.4 : 1} onPress={onPress} style={styles.header}>
      <UserAvatar uri={item.firstUserAvatarUrl} size={AVATAR_DIMENSIONS} />
      <View style={styles.texts}>
        <View style={styles.line}>
          {!!item.firstUserName && (
            <Text numberOfLines={1} style={[styles.text, styles.name, gapStyle]}>{`${item.firstUserName}\u00a0`}</Text>
          )}
          <Text style={styles.text}>{translate(`feed.items.${item.verb as ActivityVerb}`)}</Text>
        </View>
        <Text style={styles.date}>{formatDate(item.date)}</Text>
      </View>
    </CommonTouchable>
  );
}

const styles = StyleSheet.create({
  entry: {
    gap: 12,
    width: '100%',
    maxWidth: layout.maxTabletWidth,
    marginHorizontal: 'auto',
    paddingHorizontal: layout.baseMarginFromEdges,
    paddingBottom: 24,
  },
  score: { paddingHorizontal: 0 },
  header: { flexDirection: 'row', alignItems: 'center', gap: 12 },
  texts: { flex: 1 },
  line: { flexDirection: 'row', flexWrap: 'wrap' },
  text: { flexShrink: 1, color: colors.text900, fontSize: 14, lineHeight: 20 },
  name: { maxWidth: '72%', fontWeight: '500' },
  wideGap: { marginEnd: 4 },
  date: { color: colors.gray500, fontSize: 12, lineHeight: 16 },
});
