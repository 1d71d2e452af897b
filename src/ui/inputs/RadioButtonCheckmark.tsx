/*
 * Draws the round mark of a radio button from two nested views: a circle with a border, and a ring
 * inside it while selected. The colors of the circle depend on three flags, which are combined by
 * the order of a style list.
 */
import { memo } from 'react';
import { StyleSheet, View } from 'react-native';
import { brandColors } from '../tokens/brandColors';
import { colors } from '../tokens/colors';

interface Props {
  selected?: boolean;
  disabled?: boolean;
  isNewDesign?: boolean;
}

export const RadioButtonCheckmark = memo(function RadioButtonCheckmark(props: Props) {
  const { selected = false, disabled = false, isNewDesign = false } = props;
  return (
    <View style={getCheckboxStyle(selected, disabled, isNewDesign)}>
      {selected && <View style={[styles.ring, isNewDesign && styles.newDesign]} />}
    </View>
  );
});

/**
 * Later styles win, so the order matters. In the new design, a selected and disabled circle first
 * gets the `backgroundInverse` border, then gray200, and ends up with text400.
 */
const getCheckboxStyle = (isSelected: boolean, isDisabled: boolean, isNewDesign: boolean) => [
  styles.box,
  isSelected && isNewDesign && styles.newDesign,
  isDisabled && styles.disabled,
  isDisabled && isSelected && styles.disabledSelected,
];

/**
 * The ring fits inside the border of the box: 24 - 2 × 1 = 22. Its own border of 7 leaves a hole
 * of 22 - 2 × 7 = 8.
 */
const styles = StyleSheet.create({
  box: {
    width: 24,
    height: 24,
    borderRadius: 12,
    borderWidth: 1,
    borderColor: colors.gray200,
    backgroundColor: colors.white,
  },
  ring: { width: 22, height: 22, borderRadius: 11, borderWidth: 7, borderColor: colors.blue600 },
  newDesign: { borderColor: brandColors.backgroundInverse },
  disabled: { borderColor: colors.gray200, backgroundColor: colors.grayDisabled },
  disabledSelected: { borderColor: colors.text400 },
});
