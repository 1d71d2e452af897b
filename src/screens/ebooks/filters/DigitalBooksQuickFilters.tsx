/*
 * Draws one group of filters: a heading, a control for the entries that qualify and, for the type
 * `multiple`, a button that expands or collapses the group. The type of the group and the fields
 * of an entry together decide which control it gets. A tap sends the filter's id and the group key
 * to the thunk. The selection isn't stored here but read from the entries, so the expanded state
 * is the component's own state.
 */
import { useState } from 'react';
import { LayoutAnimation, StyleSheet, View } from 'react-native';
import { translate } from '@/locale';
import { type FilterEntry, type FilterGroupKey, getFilterId } from '@/modules/ebooks/catalogue/filterModel';
import { digitalEbooksThunk } from '@/modules/ebooks/digitalEbooksThunk';
import { useActions } from '@/store';
import { AppText, AssetIcon, CommonTouchable } from '@/ui';
import { FilterItemCheck, FilterItemChip, FilterItemRadio } from './filterItems';

interface Props {
  titleKey: FilterGroupKey;
  filters: FilterEntry[];
  /** Kind of controls in this group, as defined by the service. */
  type?: string;
}

const collapsedItemCount = 5;

/**
 * The checks run in order. An entry without a name gets no control, and one without `key_word`
 * becomes a radio button whatever the type. Of the rest, those in a group that is neither `button`
 * nor `multiple` yield undefined, and the caller skips them.
 */
function getItemComponent({ name, key_word }: FilterEntry, type?: string) {
  if (!name) return undefined;
  if (key_word === undefined) return FilterItemRadio;
  if (type === 'button') return FilterItemChip;
  return type === 'multiple' ? FilterItemCheck : undefined;
}

/** A group of the filter sheet, such as the instruments. */
export function DigitalBooksQuickFilters({ titleKey: groupKey, filters, type }: Props) {
  // The initial value is read on mount, so a later change of `type` doesn't expand or collapse the
  // group.
  const [isExpanded, setExpanded] = useState(type === 'button' || type === 'singular');
  const { updateFilterItem } = useActions(digitalEbooksThunk);
  const title = translate(`ebook.filter_${groupKey}`);
  // Of 12 filters, a collapsed group shows the first 5.
  const visibleFilters = isExpanded ? filters : filters.slice(0, collapsedItemCount);

  return (
    <View role={groupKey === 'sort' ? 'radiogroup' : 'group'} aria-label={title}>
      <AppText role="heading" font="f17w450vf" rawText={title} style={styles.title} />
      <View style={type === 'button' && styles.chips}>
        {visibleFilters.map((entry) => {
          const Item = getItemComponent(entry, type);
          const id = getFilterId(groupKey, entry);
          if (!Item || id === undefined) return null;
          return <Item key={id} {...entry} onPress={() => void updateFilterItem({ id, type: groupKey })} />;
        })}
      </View>
      {type === 'multiple' && <DigitalBooksFiltersToggleExpanded isExpanded={isExpanded} setExpanded={setExpanded} />}
    </View>
  );
}

interface ToggleProps {
  isExpanded: boolean;
  setExpanded: (isExpanded: boolean) => void;
}

function DigitalBooksFiltersToggleExpanded({ isExpanded, setExpanded }: ToggleProps) {
  function toggle() {
    // Has to run before the state changes, because it animates the next layout.
    LayoutAnimation.configureNext(LayoutAnimation.Presets.easeInEaseOut);
    setExpanded(!isExpanded);
  }
  return (
    <CommonTouchable aria-expanded={isExpanded} onPress={toggle} style={styles.toggle}>
      <AppText font="f15w450" localized={isExpanded ? 'ebook.filter_show_less' : 'ebook.filter_show_more'} />
      <AssetIcon type="ic_chevron_right" style={{ transform: [{ rotate: isExpanded ? '-90deg' : '90deg' }] }} />
    </CommonTouchable>
  );
}

const styles = StyleSheet.create({
  title: { marginBottom: 8 },
  chips: { flexDirection: 'row', flexWrap: 'wrap', gap: 8, marginTop: 4 },
  toggle: { flexDirection: 'row', alignItems: 'center', gap: 4, height: 44 },
});
