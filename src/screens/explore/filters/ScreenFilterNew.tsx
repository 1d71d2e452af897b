import { useEffect } from 'react';
import { Pressable, ScrollView, StyleSheet, View } from 'react-native';
import { useLoadStatus } from '@/api';
import { platform, useWindowDimensions } from '@/core';
import { FilterBottomElement } from '@/modules/actionSheet/FilterBottomElement';
import { getBrowseTerm, getIsExploreLoading } from '@/modules/explore/exploreSelectors';
import { resetBrowseFilters, screenExploreThunks } from '@/modules/explore/exploreThunks';
import { getBrowseFilters } from '@/modules/search/searchSelectors';
import { searchThunks } from '@/modules/search/searchThunks';
import { AnalyticsEvents } from '@/reporting';
import { getStoreValue, store, useActions, useValues } from '@/store';
import { layout, ListLoaderComponent, LoadingError } from '@/ui';
import { FilterInstrumentsCount } from './FilterInstrumentsCount';
import type { FilterBlockProps } from './FilterSection';
import { type FilterGroupSection, FilterSectionContainer } from './FilterSectionContainer';
import { SortSectionContainer } from './SortSectionContainer';

const MAX_HEIGHT = platform.isTablet ? 700 : platform.select({ android: 390, ios: platform.isPhoneX ? 600 : 490 });
/** Height in px that is left for the sheet's handle and margins, and for a strip of the list above it. */
const RESERVED_HEIGHT = 140;
/** Minimum height in px, enough for one field. */
const MIN_HEIGHT = 60;
/** Below this height in px, the buttons scroll with the filters, for example above the keyboard in landscape. */
const MIN_HEIGHT_WITH_BUTTONS = 150;

const searchAgain = () => store.dispatch(screenExploreThunks.search(getStoreValue(getBrowseTerm)));

/** Filter sheet of the Browse tab. Each choice starts a search at once, and "Apply" only closes the sheet. */
export function ScreenFilterNew({ onClose }: { onClose: () => void }) {
  const [hasGroups, isLoading] = useValues([(state) => !!getBrowseFilters(state), getIsExploreLoading]);
  const { height } = useWindowDimensions();

  function reset() {
    resetBrowseFilters();
    onClose();
  }

  const sheetHeight = Math.max(MIN_HEIGHT, Math.min(MAX_HEIGHT, height - RESERVED_HEIGHT));
  const isCompact = sheetHeight < MIN_HEIGHT_WITH_BUTTONS;
  const buttons = <FilterBottomElement testID="Explore filter" isDisabled apply={onClose} reset={reset} />;

  return (
    <View style={{ height: sheetHeight }}>
      <Pressable testID="Explore filter back" aria-hidden tabIndex={-1} onPress={onClose} style={styles.back} />
      <ScrollView testID="Explore filter scroll view" keyboardShouldPersistTaps="handled">
        {hasGroups ? <BrowseFilterContainer isLoading={isLoading} onSelectFilter={searchAgain} /> : <MissingGroups />}
        {isCompact && buttons}
      </ScrollView>
      {!isCompact && buttons}
    </View>
  );
}

/** Shown while there are no filters, for example after a failed request. Loads them again. */
function MissingGroups() {
  const { initFilterParams } = useActions(searchThunks);
  const { load, isLoading } = useLoadStatus(() => initFilterParams('browse'));
  useEffect(load, [load]);
  return isLoading ? <ListLoaderComponent /> : <LoadingError onRetry={load} />;
}

/** The sections below the sort order, from top to bottom. */
const sections: ('instrumentsCount' | FilterGroupSection)[] = [
  { filterKey: 'type', title: 'sorting_type.score_type' },
  { filterKey: 'recordingType', title: 'filter_screen.status' },
  'instrumentsCount',
  {
    filterKey: 'complexity',
    title: 'sorting_type.difficulty_level',
    expandEvent: AnalyticsEvents.BROWSE_EXPAND_COMPLEXITY_FILTER,
  },
  {
    filterKey: 'instrumentation',
    title: 'filter_screen.ensemble',
    expandEvent: AnalyticsEvents.BROWSE_EXPAND_ENSEMBLE_FILTER,
  },
  {
    filterKey: 'instrument',
    title: 'filter_screen.instruments',
    expandEvent: AnalyticsEvents.BROWSE_EXPAND_INSTRUMENT_FILTER,
  },
  { filterKey: 'genres', title: 'filter_screen.genre', expandEvent: AnalyticsEvents.BROWSE_EXPAND_GENRE_FILTER },
  { filterKey: 'license', title: 'filter_screen.license', expandEvent: AnalyticsEvents.BROWSE_EXPAND_LICENSE_FILTER },
];

const BrowseFilterContainer = (props: FilterBlockProps) => (
  <View style={styles.blocks}>
    <SortSectionContainer {...props} />
    {sections.map((section) =>
      section === 'instrumentsCount' ? (
        <FilterInstrumentsCount key={section} {...props} />
      ) : (
        <FilterSectionContainer key={section.filterKey} {...section} {...props} />
      ),
    )}
  </View>
);

const styles = StyleSheet.create({
  back: { width: 1, height: 1 },
  blocks: { alignSelf: 'center', width: '100%', maxWidth: layout.maxTabletWidth, paddingVertical: 8 },
});
