/*
 * Draws the default handle of a bottom sheet and exports its height, which the sheet needs for its
 * own layout.
 */
import { StyleSheet, View } from 'react-native';
import { getResponsiveSize } from '../layout/responsiveSize';
import { colors } from '../tokens/colors';

/**
 * `BottomSheetComponent` adds this to the content height, so 600 becomes 640 if the window has
 * room.
 */
export const handleHeight = 40;

/** A bar for dragging the sheet, above the rounded white top of the sheet. */
export function BottomSheetHandle() {
  return (
    <View style={styles.strip}>
      <View style={styles.bar} />
      <View style={styles.top} />
    </View>
  );
}

/**
 * The parts take up 4 + 6 + 24 = 34 of the 40, so 6 stay empty above the bar.
 */
const styles = StyleSheet.create({
  strip: { height: handleHeight, alignItems: 'center', justifyContent: 'flex-end' },
  bar: {
    width: getResponsiveSize(36),
    height: 4,
    borderRadius: 6,
    marginBottom: 6,
    backgroundColor: colors.bottomSheetGray,
  },
  top: { width: '100%', height: 24, borderTopLeftRadius: 8, borderTopRightRadius: 8, backgroundColor: colors.white },
});
