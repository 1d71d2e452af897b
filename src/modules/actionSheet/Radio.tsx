import { Image, View } from 'react-native';
import { generateVariations, designExperimentId, useCheckingExperiment } from '@/core';
import { icons } from '@/ui';
import { actionSheetStyles, expStyles } from './actionSheetStyles';

const DotImage = () => <Image source={icons().radioButtonIcon} style={actionSheetStyles.radioDot} />;

// Both variations look the same here. In other components, such as `SegmentControl`, they differ.
const styleVariations = generateVariations<typeof expStyles>(actionSheetStyles, [expStyles]);
const componentVariations = generateVariations({ DotImage }, [{ DotImage }]);

export const useRadioStyles = () => useCheckingExperiment(designExperimentId, styleVariations);
export const useRadioComponents = () => useCheckingExperiment(designExperimentId, componentVariations);

/** A radio button, or nothing if `selected` is undefined or null. */
export function Radio({ selected }: { selected?: boolean | null }) {
  const styles = useRadioStyles();
  const { DotImage } = useRadioComponents();
  if (selected == null) return null;
  return (
    <View style={[styles.radioContainer, selected && styles.selectedRadioContainer]}>
      {selected && (
        <View style={styles.radioCore}>
          <DotImage />
        </View>
      )}
    </View>
  );
}
