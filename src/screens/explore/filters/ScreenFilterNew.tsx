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

const HEIGHT = platform.isTablet ? 700 : platform.select({ android: 390, ios: platform.isPhoneX ? 600 : 490 });
/** Height in px that is left for the sheet's handle and margins, and for a strip of the list above it. */
const ROOM_AROUND = 140;
/** Minimum height in px, enough for one field. */
const LEAST_HEIGHT = 60;
/** Below this height in px, the buttons scroll with the filters, for example above the keyboard in landscape. */
const HEIGHT_WITH_BUTTONS = 150;

const searchAgain = () => store.dispatch(screenExploreThunks.search(getStoreValue(getBrowseTerm)));

/** Filter sheet of the Browse tab. Each choice starts a search at once, and "Apply" only closes the sheet. */
export function ScreenFilterNew({ onClose }: { onClose: () => void }) {
  const [hasGroups, isLoading] = useValues([(state) => !!getBrowseFilters(state), getIsExploreLoading]);
  const { height } = useWindowDimensions();

  function reset() {
    resetBrowseFilters();
    onClose();
  }

  const room = Math.max(LEAST_HEIGHT, Math.min(HEIGHT, height - ROOM_AROUND));
  const isLow = room < HEIGHT_WITH_BUTTONS;
  const buttons = <FilterBottomElement testID="Explore filter" isDisabled apply={onClose} reset={reset} />;

  return (
    <View style={{ height: room }}>
      <Pressable testID="Explore filter back" aria-hidden tabIndex={-1} onPress={onClose} style={styles.back} />
      <ScrollView testID="Explore filter scroll view" keyboardShouldPersistTaps="handled">
        {hasGroups ? <BrowseFilterContainer isLoading={isLoading} onSelectFilter={searchAgain} /> : <MissingGroups />}
        {isLow && buttons}
      </ScrollView>
      {!isLow && buttons}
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
    opening: AnalyticsEvents.BROWSE_EXPAND_COMPLEXITY_FILTER,
  },
  {
    filterKey: 'instrumentation',
    title: 'filter_screen.ensemble',
    opening: AnalyticsEvents.BROWSE_EXPAND_ENSEMBLE_FILTER,
  },
  {
    filterKey: 'instrument',
    title: 'filter_screen.instruments',
    opening: AnalyticsEvents.BROWSE_EXPAND_INSTRUMENT_FILTER,
  },
  { filterKey: 'genres', title: 'filter_screen.genre', opening: AnalyticsEvents.BROWSE_EXPAND_GENRE_FILTER },
  { filterKey: 'license', title: 'filter_screen.license', opening: AnalyticsEvents.BROWSE_EXPAND_LICENSE_FILTER },
];

const BrowseFilterContainer = (block: FilterBlockProps) => (
  <View style={styles.blocks}>
    <SortSectionContainer {...block} />
    {sections.map((section) =>
      section === 'instrumentsCount' ? (
        <FilterInstrumentsCount key={section} {...block} />
      ) : (
        <FilterSectionContainer key={section.filterKey} {...section} {...block} />
      ),
    )}
  </View>
);

const styles = StyleSheet.create({
  back: { width: 1, height: 1 },
  blocks: { alignSelf: 'center', width: '100%', maxWidth: layout.maxTabletWidth, paddingVertical: 8 },
});
