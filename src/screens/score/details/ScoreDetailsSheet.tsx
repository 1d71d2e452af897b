import { ActivityIndicator, StyleSheet, View } from 'react-native';
import { useCurrentScore } from '@/modules/score/scoreStoreChunk';
import { colors } from '@/ui';
import { DraggableScoreInfoInitialHeight } from '../useScoreExperiment';
import { DraggableBottomSheet, type DraggableBottomSheetProps } from './DraggableBottomSheet';
import { ScoreDetailsContent } from './ScoreDetailsContent';

/** Draggable sheet with the open score's details. If a link has opened the score, its title is missing at first. */
export function ScoreDetailsSheet(props: Omit<DraggableBottomSheetProps, 'children'>) {
  const score = useCurrentScore();
  return (
    <DraggableBottomSheet {...props}>
      {score?.title ? (
        <ScoreDetailsContent score={score} />
      ) : (
        <View style={styles.placeholder}>
          <ActivityIndicator size="small" color={colors.blue600} />
        </View>
      )}
    </DraggableBottomSheet>
  );
}

const styles = StyleSheet.create({
  placeholder: { height: DraggableScoreInfoInitialHeight, alignItems: 'center', justifyContent: 'center' },
});
