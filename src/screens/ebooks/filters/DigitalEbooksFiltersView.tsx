/*
 * Loads the filters on mount and shows them as four groups in a scroll view, with buttons below to
 * clear them or show the results. The groups send taps to the thunk themselves, so this component
 * reads the shared store and hands out parts of the model. Closing, searching and clearing are
 * left to the parent's callbacks.
 */
import { useEffect, useEffectEvent } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { translate } from '@/locale';
import { digitalEbooksStore } from '@/modules/ebooks/catalogue/digitalEbooksStore';
import { digitalEbooksThunk } from '@/modules/ebooks/digitalEbooksThunk';
import { getStoreValue, useActions, useValues } from '@/store';
import { layout, Loader, NativeBottomSheetNativeID, useAppSafeArea, useFittedSheetContext } from '@/ui';
import { DigitalEbookDetailsButton } from '../shared/DigitalEbookDetailsButton';
import { DigitalBooksQuickFilters } from './DigitalBooksQuickFilters';

interface Props {
  onDismiss: () => void;
  onSearch: () => void;
  onClear: () => void;
}

/**
 * The order of the groups on the screen. A group that the model lacks gets an empty list of
 * filters.
 */
const groupKeys = ['quick', 'instrument', 'genre', 'sort'] as const;
const { getFilters, getIsLoadingFilters } = digitalEbooksStore.props;

/** Content of the filter sheet. Reloads the filters each time the sheet opens, to get current counts. */
export function DigitalEbooksFiltersView({ onDismiss, onSearch, onClear }: Props) {
  const [filterModel, isLoading] = useValues([getFilters, getIsLoadingFilters]);
  const { updateFilterItem } = useActions(digitalEbooksThunk);
  const { bottom } = useAppSafeArea({ bottom: 16 });
  const passScrollViewTag = useFittedSheetContext()?.passScrollViewTag;
  // The id passed here has to match that of the scroll view below.
  useEffect(() => passScrollViewTag?.(NativeBottomSheetNativeID), [passScrollViewTag]);

  // An effect event sees the latest `onDismiss` without making it a dependency, so a new callback
  // from the parent doesn't load the filters again.
  const closeIfFiltersMissing = useEffectEvent(() => {
    // Reads the store directly, since the values from the render may be outdated when the request
    // ends. If the store still holds filters, or another load is running, the sheet stays open.
    if (!getStoreValue(getFilters) && !getStoreValue(getIsLoadingFilters)) onDismiss();
  });
  useEffect(() => void updateFilterItem().then(() => closeIfFiltersMissing()), [updateFilterItem]);

  // Filters that are still in the store during a reload stay visible instead of the loader.
  if (!filterModel) return isLoading ? <Loader /> : null;
  return (
    <>
      <ScrollView id={NativeBottomSheetNativeID} contentContainerStyle={styles.groups}>
        {groupKeys.map((groupKey) => (
          <DigitalBooksQuickFilters
            key={groupKey}
            titleKey={groupKey}
            filters={filterModel.filters[groupKey] ?? []}
            type={filterModel.filter_types[groupKey]}
          />
        ))}
      </ScrollView>
      <View style={[styles.buttons, { paddingBottom: bottom }]}>
        <DigitalEbookDetailsButton type="ternary" title="ebook.filter_clear" onPress={onClear} />
        <DigitalEbookDetailsButton
          type="secondary"
          rawText={translate('library.filter_show_button', { count: filterModel.total_count })}
          onPress={onSearch}
          style={styles.show}
        />
      </View>
    </>
  );
}

const styles = StyleSheet.create({
  groups: { gap: 20, paddingHorizontal: layout.marginLg, paddingBottom: 16 },
  buttons: { flexDirection: 'row', gap: 8, paddingTop: 12, paddingHorizontal: layout.marginMd },
  show: { flex: 1 },
});
