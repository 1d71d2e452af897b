/*
 * Draws one button for each variation of the experiment selected in the A/B store and highlights
 * the one in use. A tap only runs the setVariation thunk; the highlight follows when the
 * experiment in the store changes.
 */
import { StyleSheet, View } from 'react-native';
import { abStoreChunk } from '@/core';
import { setVariation } from '@/modules/ab/abThunks';
import { useActions, useValues } from '@/store';
import { AppText, colors, CommonTouchable } from '@/ui';

/** Lets engineers choose a variation of the selected experiment. */
export function VariationsModal() {
  const [index, experiments] = useValues([abStoreChunk.props.getExperimentIndex, abStoreChunk.props.getExperiments]);
  const { onSetVariation } = useActions({ onSetVariation: setVariation });
  // If the index matches no experiment, the empty object leaves the count at 0 and no button is
  // drawn.
  const { variation: currentVariation, variationsCount = 0 } = experiments[index] ?? {};

  // Variations are numbered from 1, so a count of 3 gives 1, 2 and 3. The first has no line above
  // it.
  return (
    <View>
      {Array.from({ length: variationsCount }, (_, position) => position + 1).map((variation) => (
        <CommonTouchable
          key={variation}
          aria-pressed={variation === currentVariation}
          onPress={() => void onSetVariation(variation)}
          style={[styles.button, variation > 1 && styles.line, variation === currentVariation && styles.current]}
        >
          <AppText font="f16w400vf" rawText={`Variation: ${variation}`} />
        </CommonTouchable>
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  button: { minWidth: 240, alignItems: 'center', padding: 16 },
  line: { borderTopWidth: 1, borderTopColor: colors.gray200 },
  current: { backgroundColor: colors.cyan },
});
