/*
 * Renders one score as a touchable row of fixed height, with a preview image, a title and a
 * subtitle, and passes the score to `onPress`.
 */
import { memo } from 'react';
import { Image, StyleSheet, View } from 'react-native';
import type { VLScore } from '@/legacy/VLScore';
import { AppText, brandColors, CommonTouchable, layout } from '@/ui';

interface Props {
  score: VLScore;
  onPress: (score: VLScore) => void;
}

/**
 * The preview is 70 high and centered, which leaves 9 above and below it.
 */
export const scoreRowHeight = 88;

/**
 * `memo` skips rendering only if `onPress` stays the same function, so callers should keep it
 * stable. A missing preview URL becomes undefined, and the highlight color fills the frame.
 */
export const ScoreRow = memo(function ScoreRow({ score, onPress }: Props) {
  return (
    <CommonTouchable testID="score-row" onPress={() => onPress(score)} style={styles.row}>
      <Image source={{ uri: score.previewImageUrl ?? undefined }} resizeMode="cover" style={styles.preview} />
      <View style={styles.texts}>
        <AppText font="f15w500vf" numberOfLines={1} rawText={score.title} />
        <AppText font="f13w400vf" brandColor="contentSecondary" numberOfLines={1} rawText={score.subtitle} />
      </View>
    </CommonTouchable>
  );
});

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', height: scoreRowHeight, paddingHorizontal: layout.baseMarginFromEdges },
  preview: {
    width: 50,
    height: 70,
    borderRadius: 4,
    borderWidth: 1,
    borderColor: brandColors.strokeDefault,
    backgroundColor: brandColors.backgroundHighlight,
  },
  texts: { flex: 1, gap: 3, marginStart: 16 },
});
