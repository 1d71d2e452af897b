import { StyleSheet, View } from 'react-native';
import { brandColors, NavigationIconButton } from '@/ui';

interface Props {
  testID?: string;
  /** Accessible name, if the button opens something other than filters. */
  label?: string;
  onPress: () => void;
  /** Number of filters in use. If there are any, the button has a dot. */
  filtersApplied?: number;
  /** Whether to show a dot because the user has never opened the filters. */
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
    // Ring around the dot.
    boxShadow: `0 0 0 2px ${brandColors.backgroundDefault}`,
    pointerEvents: 'none',
  },
});
