import { StyleSheet, View } from 'react-native';
import { brandColors, NavigationIconButton } from '@/ui';

interface Props {
  testID?: string;
  /** Its name, where it opens something else than filters. */
  label?: string;
  onPress: () => void;
  /** Shows as a dot. */
  filtersApplied?: number;
  /** Draws the eye of those who have never used it. */
  showButtonBadge?: boolean;
}

export const FiltersIconButton = ({ testID, label, onPress, filtersApplied, showButtonBadge }: Props) => (
  <View style={styles.button}>
    <NavigationIconButton
      svg="ic_filter"
      accessibilityLabel={label}
      testID={testID}
      badgeCount={filtersApplied}
      onPress={onPress}
    />
    {showButtonBadge && !filtersApplied && <View style={styles.badge} />}
  </View>
);

const styles = StyleSheet.create({
  button: { marginStart: 20 },
  badge: {
    position: 'absolute',
    top: 6,
    right: 4,
    width: 8,
    height: 8,
    borderRadius: 4,
    backgroundColor: brandColors.accentBrand,
    // The ring lies around the dot.
    boxShadow: `0 0 0 2px ${brandColors.backgroundDefault}`,
    pointerEvents: 'none',
  },
});
