/*
 * Renders one row of a filter list. An entry with children becomes a button that expands, any
 * other a checkbox, and both pass the entry to the same `onPress`, so the caller decides what a
 * press means.
 */
import { Pressable, StyleSheet, Text, View } from 'react-native';
import { localizeNumber, translate, type TranslationKey } from '@/locale';
import type { FilterEntry } from '@/modules/search/searchStoreChunk';
import { AnimationCheckbox, colors } from '@/ui';
import { Chevron, filterStyles } from './FilterSection';

interface Props {
  item: FilterEntry;
  onPress: (item: FilterEntry) => void;
  isSelected: boolean;
  isExpanded?: boolean;
  isChild?: boolean;
}

/**
 * Names with a translation, whose key is the name in lower case. Other names are shown as they
 * come, with each word capitalized.
 */
const translatedNames = ['Free to view & play', 'Free to view, play & download'];

/** Checkbox for a filter, or a button that expands the filters below it. Hidden if no score matches. */
export function FilterItem({ item, onPress, isSelected, isExpanded = false, isChild }: Props) {
  // Only a count of exactly 0 hides the row. If the count is undefined, the row appears without a
  // number.
  if (item.count === 0) return null;
  // An empty list of children still gives a checkbox.
  const isParent = !!item.items?.length;
  const accessibilityProps = isParent
    ? ({ role: 'button', 'aria-expanded': isExpanded } as const)
    : ({ role: 'checkbox', 'aria-checked': isSelected } as const);
  const { name = '' } = item;
  const translation =
    translatedNames.includes(name) && translate(`filter_type.${name.toLowerCase()}` as TranslationKey);
  return (
    <Pressable
      {...accessibilityProps}
      onPress={() => onPress(item)}
      style={[filterStyles.row, isChild && styles.child]}
    >
      {isParent ? <View style={styles.space} /> : <AnimationCheckbox checked={isSelected} style={styles.box} />}
      <Text numberOfLines={2} style={[filterStyles.label, !translation && styles.name]}>
        {translation || name}
        {!!item.count && <Text style={styles.count}>{` (${localizeNumber(item.count, { precision: 0 })})`}</Text>}
      </Text>
      {isParent && <Chevron expanded={isExpanded} />}
    </Pressable>
  );
}

/**
 * The two widths of 28 belong together: with the row's padding of 22, the label of a parent and
 * the checkboxes of its children both start at 50.
 */
const styles = StyleSheet.create({
  child: { marginStart: 28 },
  space: { width: 28 },
  box: { marginEnd: 8 },
  name: { textTransform: 'capitalize' },
  count: { color: colors.gray600 },
});
