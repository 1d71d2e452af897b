/*
 * Draws a pressable list row of fixed height, with a preview picture or a note icon beside two
 * lines of text, and passes its score to `onPress` when tapped.
 */
import { memo } from 'react';
import { Image, StyleSheet, View } from 'react-native';
import { AppIcon, AppText, brandColors, CommonTouchable, layout } from '@/ui';
import type { ScoreRecord } from './scoreRecord';

interface Props {
  score: ScoreRecord;
  /**
   * Keep this function's identity stable between renders: `memo` compares props by reference, so a
   * new function redraws the row.
   */
  onPress: (score: ScoreRecord) => void;
}

/**
 * The row's style uses this constant too, so code that relies on the height matches the layout.
 * The 70-high preview leaves 9 above and below it.
 */
export const scoreRowHeight = 88;

/** A score in a list. */
export const ScoreRow = memo(function ScoreRow({ score, onPress }: Props) {
  return (
    <CommonTouchable testID="score-row" onPress={() => onPress(score)} style={styles.row}>
      <View style={styles.preview}>
        {score.previewImageUrl ? (
          <Image source={{ uri: score.previewImageUrl }} resizeMode="cover" style={styles.picture} />
        ) : (
          <AppIcon icon="noteIcon" brandTint="contentSecondary" />
        )}
      </View>
      <View style={styles.texts}>
        <AppText font="f15w500vf" numberOfLines={1} rawText={score.title} />
        <AppText font="f13w400vf" brandColor="contentSecondary" numberOfLines={1} rawText={score.subtitle} />
      </View>
    </CommonTouchable>
  );
});

/**
 * `overflow` clips the picture to the rounded corners, and `flex: 1` limits the texts to the
 * remaining width, so long ones are cut off.
 */
const styles = StyleSheet.create({
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    height: scoreRowHeight,
    paddingHorizontal: layout.baseMarginFromEdges,
  },
  preview: {
    alignItems: 'center',
    justifyContent: 'center',
    width: 50,
    height: 70,
    overflow: 'hidden',
    borderRadius: 4,
    borderWidth: 1,
    borderColor: brandColors.strokeDefault,
    backgroundColor: brandColors.backgroundHighlight,
  },
  picture: { width: '100%', height: '100%' },
  texts: { flex: 1, gap: 3, marginStart: 16 },
});
