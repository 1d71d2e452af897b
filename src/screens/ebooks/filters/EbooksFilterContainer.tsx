/*
 * Shows groups of filters from the ebooks store as lists of selectable rows. A tap writes the
 * choice to the store straight away, and the selected row is derived from there, while the
 * songbooks are requested on apply. Reset clears the selection without closing the sheet.
 */
import { useEffect } from 'react';
import { ScrollView, StyleSheet, useWindowDimensions, View } from 'react-native';
import { ActionSheetListItem } from '@/modules/actionSheet/ActionSheetListItem';
import { FilterBottomElement } from '@/modules/actionSheet/FilterBottomElement';
import { getFilterId } from '@/modules/ebooks/catalogue/filterModel';
import { ebooksStoreChunk } from '@/modules/ebooks/ebooksStoreChunk';
import { ebooksThunksActions } from '@/modules/ebooks/ebooksThunksActions';
import { useActions, useValues } from '@/store';
import { AppText, layout } from '@/ui';

/**
 * Also decides which groups appear: one whose key isn't listed here is filtered out before
 * rendering.
 */
const titles: Record<string, string> = {
  instrument: 'Instruments',
  genre: 'Genre',
  quick: 'Quick Filters',
  sort: 'Sort',
};

/** Older filter sheet, shown in the action sheet. It allows only one filter at a time. No screen opens it today. */
export function EbooksFilterContainer({ onClose }: { onClose: () => void }) {
  const [{ filters, selectedFilters }] = useValues([ebooksStoreChunk.getRoot]);
  const { setCustomFilter, setPartialFieldsEbooks } = useActions(ebooksStoreChunk.actions);
  const { getEbooksThunk, sendUnmountAnalytics } = useActions(ebooksThunksActions);
  const { height } = useWindowDimensions();
  // The effect does nothing on mount but return a cleanup, so the analytics are sent when the
  // sheet unmounts, however it was closed.
  useEffect(() => () => sendUnmountAnalytics(), [sendUnmountAnalytics]);

  // Without a selection, this neither loads nor closes. Otherwise the sheet closes at once,
  // without waiting for the songbooks.
  function apply() {
    if (!selectedFilters) return;
    void getEbooksThunk({ page: 1 });
    onClose();
  }
  function reset() {
    if (selectedFilters) setPartialFieldsEbooks({ selectedFilters: null, filterNameAnalytics: '' });
  }

  const renderGroup = ([group, items]: (typeof filters)[number]) => (
    <View key={group}>
      <AppText role="heading" font="f17w450vf" rawText={titles[group]} style={styles.title} />
      {items.map((item) => {
        const value = getFilterId(group, item);
        // For an item in the genre group, `selectedFilter` has the single key `genre`. The
        // analytics get the item's visible name instead of its id.
        const customFilter = { selectedFilter: { [group]: value }, filterNameAnalytics: item.name, filterTitle: group };
        return (
          <ActionSheetListItem
            key={value}
            box
            text={item.name}
            selected={selectedFilters?.[group] === value}
            onPress={() => setCustomFilter(customFilter)}
          />
        );
      })}
    </View>
  );

  // Takes 70% of the window height, so 560 of 800.
  return (
    <View style={{ height: 0.7 * height }}>
      <ScrollView>{filters.filter(([group]) => titles[group]).map(renderGroup)}</ScrollView>
      <FilterBottomElement isDisabled={!!selectedFilters} apply={apply} reset={reset} />
    </View>
  );
}

const styles = StyleSheet.create({ title: { margin: layout.marginMd } });
