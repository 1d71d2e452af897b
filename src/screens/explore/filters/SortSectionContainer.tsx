/*
 * Renders the sort orders of the Browse search as radio rows. The options and the selected id come
 * from the store, and a press writes the new id there before it calls `onSelectFilter`.
 */
import { StyleSheet, Text } from 'react-native';
import { translate, type TranslationKey } from '@/locale';
import { Radio } from '@/modules/actionSheet/Radio';
import { getBrowseSort, getSelectedSort } from '@/modules/search/searchSelectors';
import { searchStoreChunk } from '@/modules/search/searchStoreChunk';
import { useActions, useValues } from '@/store';
import { TouchableElement } from '@/ui';
import { type FilterBlockProps, FilterSection, filterStyles } from './FilterSection';

export function SortSectionContainer({ onSelectFilter, isLoading }: FilterBlockProps) {
  // The default covers a store without sort options: the section then shows its title and no rows.
  const [options = [], selectedId] = useValues([getBrowseSort, getSelectedSort]);
  const { setSelectedSort } = useActions(searchStoreChunk.actions);

  function selectOption(itemId: string) {
    // Pressing the selected row again must not start another search with the same order.
    if (itemId === selectedId) return;
    setSelectedSort({ moduleKey: 'browse', itemId });
    onSelectFilter();
  }

  // The label's key is built at run time, so a name "Rating" would look up "sorting_type.rating".
  // The cast is needed because the compiler can't check such a key, so a new option also needs its
  // translation.
  return (
    <FilterSection title={translate('sorting.title')} isLoading={isLoading}>
      {options.map(({ id, name }) => (
        <TouchableElement
          key={id}
          role="radio"
          aria-checked={id === selectedId}
          onPress={() => selectOption(id)}
          style={[filterStyles.row, styles.row]}
        >
          <Radio selected={id === selectedId} />
          <Text numberOfLines={2} style={filterStyles.label}>
            {translate(`sorting_type.${name.toLowerCase()}` as TranslationKey)}
          </Text>
        </TouchableElement>
      ))}
    </FilterSection>
  );
}

const styles = StyleSheet.create({ row: { gap: 8 } });
