/*
 * Sums up a score in a tappable block. Above is a row of single words from `getSummaryWords`;
 * below is either the description or, without one, the page count and duration. Both variants end
 * with the same "view all" label. The tap is handled outside, by whoever listens for the emitted
 * event.
 */
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { platform, useWindowDimensions } from '@/core';
import { translate, type TranslationKey } from '@/locale';
import type { ScoreRecord } from '@/modules/score/scoreRecord';
import { appEventsEmitter } from '@/system';
import { AppIcon, AppText, CommonTouchable, TruncatedText } from '@/ui';
import { getSummaryWords } from './getSummaryWords';

/**
 * Needs nothing from the component, so it's created once and the event carries no score.
 */
const openDescription = () => appEventsEmitter.emit('presentScoreDescription');

/** Shows a line of facts about a score and the start of its description. A tap opens all details. */
export function ScoreDescription({ score }: { score: ScoreRecord }) {
  // Line breaks would use up the few visible lines, so each whitespace character becomes a space.
  // A missing or empty description leads to the detail lines instead.
  const description = score.description?.replace(/\s/g, ' ');
  const viewAllLabel = <AppText localized="view.all" oldColor="link" style={styles.text} />;
  return (
    <CommonTouchable onPress={openDescription}>
      <View style={styles.summary}>
        <AppIcon icon="starFilled" tint="summerColor" style={styles.star} />
        {getSummaryWords(score).map((word, index) => (
          <AppText key={index} rawText={`${word} `} oldColor="text900" style={styles.word} />
        ))}
      </View>
      {description ? (
        <DescriptionText text={description} badge={viewAllLabel} />
      ) : (
        <>
          <DetailLine title="score_action_sheet.pages" value={score.pagesCount} />
          <DetailLine title="score_action_sheet.duration" value={score.duration} />
          {viewAllLabel}
        </>
      )}
    </CommonTouchable>
  );
}

/** Renders nothing if the value is unknown, as it can be for saved scores. */
const DetailLine = ({ title, value }: { title: TranslationKey; value?: string | number | null }) =>
  value != null && <AppText rawText={`${translate(title)}: ${value}`} oldColor="text900" style={styles.text} />;

/**
 * On iOS, `TruncatedText` places the badge itself and needs the available width for that, such as
 * 350 in a window of 390. Elsewhere the badge gets its own line below at most three lines of text.
 */
function DescriptionText({ text, badge }: { text: string; badge: ReactNode }) {
  const { width } = useWindowDimensions();
  if (platform.isIos)
    return <TruncatedText text={text} badge={badge} alwaysShowBadge width={width - 40} textStyle={styles.text} />;
  return (
    <>
      <AppText rawText={text} numberOfLines={3} oldColor="text900" />
      {badge}
    </>
  );
}

/**
 * `word` may shrink, so that a single word wider than the row doesn't overflow it.
 */
const styles = StyleSheet.create({
  summary: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', marginBottom: 8 },
  star: { marginEnd: 4 },
  word: { flexShrink: 1, fontSize: 12, lineHeight: 18 },
  text: { fontSize: 14, lineHeight: 20 },
});
