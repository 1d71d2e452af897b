/*
 * Renders a checkbox row that is controlled from outside. It keeps no state: a tap only calls
 * onToggle, and the tick changes once the parent passes a new value for selected.
 */
import { ActivityIndicator, Image, StyleSheet, View } from 'react-native';
import { AppText, colors, images, TouchableElement } from '@/ui';

interface Props {
  title: string;
  selected: boolean;
  onToggle: () => void;
  /**
   * While true, a spinner replaces the box and the row is disabled, so taps don't reach onToggle.
   * The spinner has the size of the box, 16, so the title doesn't shift.
   */
  isLoading?: boolean;
}

export const CheckboxWithTitle = ({ title, selected, onToggle, isLoading }: Props) => (
  <TouchableElement role="checkbox" aria-checked={selected} disabled={isLoading} onPress={onToggle} style={styles.row}>
    {isLoading ? (
      <ActivityIndicator size={16} color={colors.link} />
    ) : (
      <View style={[styles.box, selected && styles.filled]}>
        {selected && <Image source={images.iconCheckbox} tintColor={colors.white} style={styles.tick} />}
      </View>
    )}
    <AppText rawText={title} oldColor="text900" numberOfLines={1} style={styles.title} />
  </TouchableElement>
);

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: 12, paddingVertical: 6 },
  box: {
    alignItems: 'center',
    justifyContent: 'center',
    width: 16,
    height: 16,
    borderRadius: 4,
    borderWidth: 1,
    borderColor: colors.gray200,
    backgroundColor: colors.white,
  },
  filled: { borderColor: colors.link, backgroundColor: colors.link },
  tick: { width: 9, height: 6 },
  title: { flex: 1, fontSize: 14, lineHeight: 20, fontWeight: '500' },
});
