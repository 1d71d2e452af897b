/*
 * Draws three kinds of filter controls: a chip, a checkbox row and a radio row. They hold no
 * state: the selection comes in through the props, and a tap calls `onPress`. The chip and the
 * checkbox row share their accessibility and disabling logic, while the radio row has its own.
 */
import { StyleSheet } from 'react-native';
import type { FilterEntry } from '@/modules/ebooks/catalogue/filterModel';
import { AppText, AssetIcon, brandColors, CommonTouchable } from '@/ui';

interface Props extends Pick<FilterEntry, 'name' | 'count' | 'selected'> {
  onPress: () => void;
}

/** Returns the props of a checkbox, which is disabled if no songbook matches its filter. */
const getCheckboxProps = ({ count, selected = false, onPress }: Props) =>
  ({ role: 'checkbox', 'aria-checked': selected, disabled: !count, onPress: count ? onPress : undefined }) as const;

/**
 * A checkbox to screen readers, although it has no check mark: the selection shows in the colors.
 * The count isn't displayed.
 */
export const FilterItemChip = (props: Props) => (
  <CommonTouchable {...getCheckboxProps(props)} style={[styles.chip, props.selected && styles.selectedChip]}>
    <AppText font="f15w400vf" brandColor={props.selected ? 'contentOnColor' : 'contentPrimary'} rawText={props.name} />
  </CommonTouchable>
);

/**
 * The `!!` matters for a count of 0: without it, the expression would yield the number itself,
 * which React Native can't render outside a text.
 */
export const FilterItemCheck = (props: Props) => (
  <CommonTouchable {...getCheckboxProps(props)} style={styles.row}>
    <AssetIcon type={props.selected ? 'ic_checkmark_checked' : 'ic_checkmark_unchecked'} />
    <AppText font="f15w400vf" numberOfLines={1} rawText={props.name} />
    {!!props.count && <AppText font="f15w400vf" brandColor="contentSecondary" rawText={props.count} />}
  </CommonTouchable>
);

/**
 * The count isn't read here, so a radio button stays enabled even if it is 0 or absent.
 */
export const FilterItemRadio = ({ name, selected = false, onPress }: Props) => (
  <CommonTouchable role="radio" aria-checked={selected} onPress={onPress} style={styles.row}>
    <AssetIcon type={selected ? 'ic_radio_button_checked' : 'ic_radio_button_unchecked'} />
    <AppText font="f15w400vf" numberOfLines={1} rawText={name} />
  </CommonTouchable>
);

const styles = StyleSheet.create({
  chip: {
    justifyContent: 'center',
    height: 32,
    paddingHorizontal: 14,
    borderRadius: 16,
    backgroundColor: brandColors.backgroundInactive,
  },
  selectedChip: { backgroundColor: brandColors.accentBrand },
  row: { flexDirection: 'row', alignItems: 'center', gap: 10, height: 48 },
});
