/*
 * Lists the catalogue filters by group and lets the user apply or reset the choice. The choice
 * lives in the ebooks store, not in this component: a tap on an item writes it there, and the
 * check marks are derived from it. The catalogue is requested only when the user applies the
 * filter.
 */
import { useEffect } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { useWindowDimensions } from '@/core';
import { ActionSheetListItem } from '@/modules/actionSheet/ActionSheetListItem';
import { FilterBottomElement } from '@/modules/actionSheet/FilterBottomElement';
import { getFilterId } from '@/modules/ebooks/catalogue/filterModel';
import { useActions, useValues } from '@/store';
import { AppText, layout } from '@/ui';
import { ebooksStoreChunk } from './ebooksStoreChunk';
import { ebooksThunksActions } from './ebooksThunksActions';

/**
 * Also decides which groups are shown: a group whose key has no title here is filtered out below.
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
  // Sends the analytics when the sheet unmounts, whether or not a filter was applied.
  useEffect(() => () => sendUnmountAnalytics(), [sendUnmountAnalytics]);

  function applyFilters() {
    if (!selectedFilters) return;
    // Starts again from page 1, because the current page belongs to the previous results. The
    // sheet closes without waiting for the response.
    void getEbooksThunk({ page: 1 });
    onClose();
  }
  function resetFilters() {
    // Clears the choice and its analytics name together. It neither requests the catalogue nor
    // closes the sheet.
    if (selectedFilters) setPartialFieldsEbooks({ selectedFilters: null, filterNameAnalytics: '' });
  }

  const renderGroup = ([groupKey, items]: (typeof filters)[number]) => (
    <View key={groupKey}>
      <AppText role="heading" font="f17w450vf" rawText={titles[groupKey]} style={styles.title} />
      {items.map((item) => {
        // The same id is stored on a tap and compared for the check mark, so both must come from
        // `getFilterId`.
        const id = getFilterId(groupKey, item);
        const customFilter = {
          selectedFilter: { [groupKey]: id },
          filterNameAnalytics: item.name,
          filterTitle: groupKey,
        };
        return (
          <ActionSheetListItem
            key={id}
            box
            text={item.name}
            selected={selectedFilters?.[groupKey] === id}
            onPress={() => setCustomFilter(customFilter)}
          />
        );
      })}
    </View>
  );

  return (
    <View style={{ height: 0.7 * height }}>
      <ScrollView>{filters.filter(([groupKey]) => titles[groupKey]).map(renderGroup)}</ScrollView>
      <FilterBottomElement isDisabled={!!selectedFilters} apply={applyFilters} reset={resetFilters} />
    </View>
  );
}

const styles = StyleSheet.create({ title: { margin: layout.marginMd } });
