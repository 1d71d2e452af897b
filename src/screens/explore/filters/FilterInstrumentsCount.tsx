/*
 * Lets the user limit the scores by their number of instruments, with two numeric fields. The
 * store holds the text of each field, and the fields have no copy of it. An edit is filtered to
 * digits, written to the store and then announced through `onSelectFilter`, which starts the
 * search.
 */
import { useState } from 'react';
import { StyleSheet, Text, TextInput, View } from 'react-native';
import { translate } from '@/locale';
import { getBrowseSelectedFilters } from '@/modules/search/searchSelectors';
import { searchStoreChunk } from '@/modules/search/searchStoreChunk';
import { useActions, useValues } from '@/store';
import { colors } from '@/ui';
import { type FilterBlockProps, filterStyles } from './FilterSection';

/** Filter for the minimum and the maximum number of instruments. Each digit starts a search. */
export function FilterInstrumentsCount({ onSelectFilter, isLoading }: FilterBlockProps) {
  const title = translate('filter_screen.instrument_count');
  return (
    <View role="group" aria-label={title} style={[styles.card, isLoading && filterStyles.dimmed]}>
      <Text style={filterStyles.title}>{title}</Text>
      <View style={styles.row}>
        <FilterInput itemId="partsMin" name="From" onSelectFilter={onSelectFilter} />
        <FilterInput itemId="partsMax" name="To" onSelectFilter={onSelectFilter} />
      </View>
    </View>
  );
}

function FilterInput({ itemId, name, onSelectFilter }: { itemId: string; name: string; onSelectFilter: () => void }) {
  // Any level can be missing while no limit is set.
  const [storedValue] = useValues([(state) => getBrowseSelectedFilters(state)?.['parts']?.[itemId]]);
  const { setSelectedFilters } = useActions(searchStoreChunk.actions);
  const [isFocused, setIsFocused] = useState(false);

  // Anything but a string is shown as an empty field.
  const currentValue = typeof storedValue === 'string' ? storedValue : '';
  function handleChange(text: string) {
    // Keep the full-width digits of Japanese keyboards: replacing them while the user types would duplicate them.
    const value = text.replace(/[^\d０-９]/g, '');
    // Skips edits that change nothing after filtering. If "2" is stored and the user types a
    // comma, "2," becomes "2" again and no search starts.
    if (value === currentValue) return;
    // The store has to change before the callback runs, because the callback takes no value.
    // Emptying the field stores an empty string.
    setSelectedFilters({ moduleKey: 'browse', filterKey: 'parts', itemId, value });
    onSelectFilter();
  }

  // The value comes from the store, so a rejected character doesn't stay in the field. Three
  // characters allow numbers up to 999.
  return (
    <TextInput
      testID={`Explore filter instrument count ${name.toLowerCase()}`}
      aria-label={name}
      placeholder={name}
      placeholderTextColor={colors.text400}
      inputMode="numeric"
      maxLength={3}
      value={currentValue}
      onChangeText={handleChange}
      onFocus={() => setIsFocused(true)}
      onBlur={() => setIsFocused(false)}
      style={[styles.field, isFocused && styles.focused]}
    />
  );
}

/**
 * Two fields of 48% leave a gap of 4% between them.
 */
const styles = StyleSheet.create({
  card: { marginVertical: 8, paddingVertical: 16, paddingHorizontal: 20 },
  row: { flexDirection: 'row', justifyContent: 'space-between', marginTop: 16 },
  field: {
    width: '48%',
    paddingVertical: 10,
    paddingHorizontal: 12,
    borderWidth: 1,
    borderColor: colors.gray200,
    borderRadius: 6,
    // No outline, because the border shows the focus.
    outlineStyle: 'solid',
    outlineWidth: 0,
    fontSize: 16,
    lineHeight: 20,
    color: colors.black,
  },
  focused: { borderColor: colors.focusedField },
});
