/*
 * Draws one score as a tappable row or carousel card. `getLayout` turns the flags in the props
 * into a content component, a test ID and a container style, and `ScoreListItem` puts them
 * together in a touchable that hands the score to the parent. The three contents share the text
 * styles and the line with rating and instruments, but differ in size, fonts and the badges they
 * pass on. No component declared here keeps state of its own.
 */
import { memo, type ReactNode } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { platform } from '@/core';
import { getSavedPreviewPath } from '@/modules/score/saved/savedPreviews';
import type { ScoreRecord } from '@/modules/score/scoreRecord';
import { formatRating } from '@/records/scoreTitles';
import { AppIcon, AppText, AssetIcon, colors, CommonTouchable, layout } from '@/ui';
import { MembershipBadge } from './MembershipBadge';
import { ScorePreviewImage } from './ScorePreviewImage';
import { getDescriptionInstrumentsString, getPartsString } from './scoreTexts';

interface Props<Score> {
  score: Score;
  /**
   * Optional: without it, a tap does nothing. The second argument is `section.context`, or null
   * without a section.
   */
  openScoreAction?: (score: Score, context: string | null) => void;
  section?: { context: string };
  disabled?: boolean;
  /** Whether to render a narrow card for a carousel, with the texts below the preview. */
  recentScore?: boolean;
  /** Whether to render a wide card for a carousel, with the texts beside the preview. */
  recentFavorite?: boolean;
  /**
   * Only the wide card reads this: the last one has no gap of 12 after it.
   */
  isLast?: boolean;
  /** Whether the row is in the left column. Undefined if there is only one column. */
  isOdd?: boolean;
  /**
   * Applies to rows only. Both cards ignore it.
   */
  style?: StyleProp<ViewStyle>;
}

interface ScoreProps {
  score: ScoreRecord;
}

/** Width of the narrow card, and so the width and height of its preview. */
export const SCORE_CARD_WIDTH = 160;

/**
 * Shows nothing for offline scores. The details bring their own separator, so a rating of 4 with
 * one part for piano and guitar becomes " 4.0 · Piano, guitar".
 */
function ScoreListItemRatingInstruments({ score, isSmall }: ScoreProps & { isSmall?: boolean }) {
  if (score.isOffline) return null;
  const details = getDescriptionInstrumentsString(score.description ?? '', getPartsString(score));
  return (
    <View style={styles.rating}>
      {isSmall ? (
        <AppIcon icon="filledStarIcon" brandTint="contentPrimary" style={styles.star} />
      ) : (
        <AssetIcon type="ic_star_filled_2" width={16} height={16} style={styles.star} />
      )}
      <AppText
        font={isSmall ? 'f13w400vf' : 'f15w400vf'}
        rawText={` ${formatRating(score.rating)}${details}`}
        numberOfLines={1}
        style={styles.fill}
      />
    </View>
  );
}

/**
 * Only offline scores pass a local path. For the others, a URL that fails leads straight to the
 * note icon. Without `size`, the preview keeps its default of 132.
 */
const Preview = ({ score, size }: ScoreProps & { size?: number }) => (
  <ScorePreviewImage
    url={score.previewImageUrl}
    localPath={score.isOffline ? getSavedPreviewPath(score.id) : undefined}
    isOfficial={score.isOfficial}
    original={score.isOrigin}
    complexity={score.complexity}
    blocked={score.score_blocked_by_country}
    size={size}
  />
);

/**
 * Serves tablets too, because `getLayout` falls back to it for everything that isn't a card. The
 * membership badge is nested in the author's text so that both share one line, and official scores
 * don't get it.
 */
const PhoneItem = ({ score }: ScoreProps) => (
  <>
    <Preview score={score} />
    <View style={[styles.texts, styles.besidePreview]}>
      <AppText font="f15w450" rawText={score.title} numberOfLines={3} />
      {!!score.authorName && (
        <AppText font="f15w400vf" brandColor="contentSecondary" numberOfLines={1} style={styles.rowAuthor}>
          {score.authorName}
          <MembershipBadge experiment="B" isMember={score.authorIsMember && !score.isOfficial} />
        </AppText>
      )}
      <ScoreListItemRatingInstruments score={score} />
    </View>
  </>
);

const RecentlyScoreItem = ({ score }: ScoreProps) => (
  <>
    <Preview score={score} size={SCORE_CARD_WIDTH} />
    <View style={styles.texts}>
      <AppText font="f15w450" rawText={score.title} numberOfLines={1} />
      {!!score.authorName && (
        <AppText font="f15w400vf" brandColor="contentSecondary" rawText={score.authorName} numberOfLines={1} />
      )}
      <ScoreListItemRatingInstruments score={score} />
    </View>
  </>
);

/**
 * Bypasses `Preview`, so this card shows the difficulty badge but no official or original badge,
 * no overlay for blocked scores and no local copy.
 */
const RecentlyFavoriteItem = ({ score }: ScoreProps) => (
  <>
    <ScorePreviewImage url={score.previewImageUrl} complexity={score.complexity} size={160} />
    <View style={[styles.texts, styles.besidePreview, styles.wideTexts]}>
      <AppText font="f13w450vf" rawText={score.title} numberOfLines={1} />
      {!!score.authorName && (
        <AppText font="f13w400vf" brandColor="contentSecondary" numberOfLines={1} style={styles.wideAuthor}>
          {score.authorName}
        </AppText>
      )}
      <ScoreListItemRatingInstruments score={score} isSmall />
    </View>
  </>
);

/**
 * The order of the checks matters: `recentScore` wins if both card flags are set.
 */
function getLayout({ recentScore, recentFavorite, isLast, isOdd, style }: Omit<Props<never>, 'score'>) {
  if (recentScore) return { Content: RecentlyScoreItem, testID: 'score-card', containerStyle: styles.narrow };
  if (recentFavorite)
    return {
      Content: RecentlyFavoriteItem,
      testID: 'score-card',
      containerStyle: [styles.wide, !isLast && styles.cardGap],
    };
  // Without `isOdd` this picks the right cell, but the next line then discards it for the full
  // width. The inner margins of 8 on both cells put the columns 16 apart.
  const cellStyle = isOdd ? styles.leftCell : styles.rightCell;
  const columnStyle = platform.isTablet && isOdd !== undefined ? cellStyle : styles.fullWidth;
  return { Content: PhoneItem, testID: 'score-row', containerStyle: [styles.row, columnStyle, style] };
}

/** A score in a list or a carousel. The parent opens it and reports the tap. */
export const ScoreListItem = memo(function ScoreListItem(props: Props<ScoreRecord>) {
  // The component itself is typed for `ScoreRecord`. The cast after `memo` restores the type
  // parameter, so a parent's callback receives its own score type.
  const { score, openScoreAction, section, disabled } = props;
  // `Content` is one of the constants above, so it keeps its identity between renders. A component
  // created in here would remount the preview and reload its image each time.
  const { Content, testID, containerStyle } = getLayout(props);
  return (
    <CommonTouchable
      testID={testID}
      disabled={disabled}
      onPress={() => openScoreAction?.(score, section?.context ?? null)}
      style={containerStyle}
    >
      <Content score={score} />
    </CommonTouchable>
  );
}) as <Score extends ScoreRecord>(props: Props<Score>) => ReactNode;

const edgeMargin = layout.baseMarginFromEdges;
/**
 * Evaluated once, when the module loads, so the wide card doesn't follow later changes of the
 * screen width. With a width of 400, it is 320 wide on a phone.
 */
const styles = StyleSheet.create({
  row: { flexDirection: 'row', gap: 8 },
  fullWidth: { paddingHorizontal: edgeMargin },
  leftCell: { marginStart: edgeMargin, marginEnd: 8 },
  rightCell: { marginStart: 8, marginEnd: edgeMargin },
  narrow: { gap: 8, width: SCORE_CARD_WIDTH, backgroundColor: colors.white },
  wide: {
    flexDirection: 'row',
    gap: 8,
    width: layout.fullScreenWidth * (platform.isTablet ? 0.6 : 0.8),
    height: platform.isTablet ? 180 : 160,
  },
  cardGap: { marginEnd: 12 },
  texts: { gap: 4 },
  // On a very narrow screen, the preview shrinks instead.
  besidePreview: { flex: 1, minWidth: 80 },
  wideTexts: { marginTop: 8 },
  fill: { flex: 1 },
  rowAuthor: { marginTop: 2 },
  wideAuthor: { marginTop: 4 },
  rating: { flexDirection: 'row', alignItems: 'center' },
  star: { marginEnd: 4 },
});
