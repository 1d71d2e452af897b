/*
 * Lays out everything inside the details sheet, from the title and artist down to the uploader.
 * The score is handed unchanged to each section, and the sections decide themselves what to show
 * for it. This component only picks the title's badge, computes the title's width and leaves out
 * the sections that need more than a device file offers.
 */
import { memo } from 'react';
import { StyleSheet, View } from 'react-native';
import { useWindowDimensions } from '@/core';
import { translate } from '@/locale';
import { isDeviceFile, type ScoreRecord } from '@/modules/score/scoreRecord';
import { levelBadges } from '@/modules/scoreList/badges';
import { AppText, BadgeLabel, colors, layout, TruncatedText, useAppSafeArea } from '@/ui';
import { ButtonsCarousel } from './ButtonsCarousel';
import { HighlightComment } from './HighlightComment';
import { ScoreDescription } from './ScoreDescription';
import { ScoreDetailsFavoriteButton } from './ScoreDetailsFavoriteButton';
import { UploaderProfileDetails } from './UploaderProfileDetails';

/** Width in px that the title leaves for the heart. */
const favoriteButtonWidth = 70;

/**
 * Because of `memo`, a parent's render has no effect while `score` is the same object. Changes to
 * a score must therefore arrive as a new object.
 */
export const ScoreDetailsContent = memo(function ScoreDetailsContent({ score }: { score: ScoreRecord }) {
  const { width } = useWindowDimensions();
  const { bottom } = useAppSafeArea();
  // The title has margins on both sides and shares its row with the heart. If the margin were 16,
  // a window of 390 would leave 390 - 32 - 70 = 288.
  const titleWidth = width - 2 * layout.baseMarginFromEdges - favoriteButtonWidth;
  // A missing artist is replaced by a space, so that the line keeps its height and the buttons
  // below don't move.
  return (
    // In a low window, the content is higher than the sheet and needs a background of its own.
    <View style={{ paddingBottom: bottom, marginBottom: layout.marginSm, backgroundColor: colors.white }}>
      <View style={styles.titleRow}>
        <TruncatedText
          text={score.title ?? ''}
          badge={getTitleBadge(score)}
          alwaysShowBadge
          alignBadge
          numberOfLines={2}
          width={titleWidth}
          textStyle={{ ...styles.title, maxWidth: titleWidth }}
        />
        <ScoreDetailsFavoriteButton score={score} />
      </View>
      <AppText rawText={score.artistName || ' '} oldColor="gray500" style={styles.artist} />
      <ButtonsCarousel score={score} />
      {/* For a file from the device, only the title is known. */}
      {!isDeviceFile(score) && (
        <>
          <HighlightComment score={score} totalCount={score.commentsCount} />
          <View style={styles.inset}>
            <ScoreDescription score={score} />
            <View style={styles.divider} />
            <UploaderProfileDetails score={score} />
          </View>
        </>
      )}
    </View>
  );
});

function getTitleBadge({ isPdf, complexity }: ScoreRecord) {
  if (isPdf) return <BadgeLabel type="pdf" text="PDF" />;
  // An unknown complexity is looked up as 0. If there is no entry for the level, the title gets no
  // badge.
  const badge = levelBadges[complexity ?? 0];
  return badge && <BadgeLabel type={badge.labelType} text={translate(badge.text)} />;
}

/**
 * The side padding is set per section rather than on the whole content, because the comment card
 * brings its own margins and would otherwise be indented twice.
 */
const styles = StyleSheet.create({
  titleRow: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'center',
    justifyContent: 'space-between',
    paddingHorizontal: layout.baseMarginFromEdges,
  },
  title: { fontSize: 16, fontWeight: '500', lineHeight: 24, color: colors.text900 },
  artist: { lineHeight: 20, paddingHorizontal: layout.baseMarginFromEdges },
  inset: { paddingHorizontal: layout.baseMarginFromEdges },
  divider: { height: 1, marginVertical: 12, backgroundColor: colors.text900, opacity: 0.1 },
});
