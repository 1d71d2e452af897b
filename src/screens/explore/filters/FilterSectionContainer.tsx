import { Fragment, useState } from 'react';
import { translate, type TranslationKey } from '@/locale';
import {
  getBrowseFilters,
  getBrowseSelectedFilters,
  getSelectedFiltersQuantity,
} from '@/modules/search/searchSelectors';
import { type FilterEntry, searchStoreChunk } from '@/modules/search/searchStoreChunk';
import { AnalyticsEvents, reportEvent } from '@/reporting';
import { useActions, useValues } from '@/store';
import { FilterItem } from './FilterItem';
import { type FilterBlockProps, FilterSection } from './FilterSection';

/** A group with an event for its opening is folded at first; the others are always open. */
const groups = {
  type: { title: 'sorting_type.score_type' },
  recordingType: { title: 'filter_screen.status' },
  complexity: { title: 'sorting_type.difficulty_level', opening: AnalyticsEvents.BROWSE_EXPAND_COMPLEXITY_FILTER },
  instrumentation: { title: 'filter_screen.ensemble', opening: AnalyticsEvents.BROWSE_EXPAND_ENSEMBLE_FILTER },
  instrument: { title: 'filter_screen.instruments', opening: AnalyticsEvents.BROWSE_EXPAND_INSTRUMENT_FILTER },
  genres: { title: 'filter_screen.genre', opening: AnalyticsEvents.BROWSE_EXPAND_GENRE_FILTER },
  license: { title: 'filter_screen.license', opening: AnalyticsEvents.BROWSE_EXPAND_LICENSE_FILTER },
} as const;

const moduleKey = 'browse';

/** One group of filters. What is unfolded stays so when a search replaces the group, or empties it. */
export function FilterSectionContainer({
  filterKey,
  onSelectFilter,
  isLoading,
}: FilterBlockProps & { filterKey: keyof typeof groups }) {
  const [items, selected, count] = useValues([
    (state) => getBrowseFilters(state)?.[filterKey]?.items,
    (state) => getBrowseSelectedFilters(state)?.[filterKey],
    getSelectedFiltersQuantity(filterKey),
  ]);
  const { setSelectedFilters, resetSelectedFilters } = useActions(searchStoreChunk.actions);
  const [isExpanded, setIsExpanded] = useState(false);
  const [expandedItems, setExpandedItems] = useState<Record<string, boolean>>({});
  const { title, opening }: { title: TranslationKey; opening?: string } = groups[filterKey];
  // Values that no score has aren't shown, and a title above none of them says nothing.
  if (!items?.length || (!count && items.every((item) => item.count === 0))) return null;

  function toggle() {
    if (!isExpanded) reportEvent(opening);
    setIsExpanded(!isExpanded);
  }
  function clear() {
    resetSelectedFilters({ moduleKey, filterKey });
    onSelectFilter();
  }
  function press({ id = '', items: children }: FilterEntry) {
    if (children?.length) return setExpandedItems({ ...expandedItems, [id]: !expandedItems[id] });
    setSelectedFilters({ moduleKey, filterKey, itemId: id });
    onSelectFilter();
  }
  const isSelected = ({ id = '' }: FilterEntry) => !!selected?.[id];
  const isOpen = ({ id = '' }: FilterEntry) => !!expandedItems[id];

  return (
    <FilterSection
      title={translate(title)}
      isLoading={isLoading}
      folding={opening ? { isExpanded, onPress: toggle } : undefined}
      selectedFiltersQuantity={count}
      onResetPress={clear}
    >
      {items.map((item) => (
        <Fragment key={item.id}>
          <FilterItem item={item} isSelected={isSelected(item)} isExpanded={isOpen(item)} onPress={press} />
          {isOpen(item) &&
            item.items?.map((child) => (
              <FilterItem key={child.id} item={child} isChild isSelected={isSelected(child)} onPress={press} />
            ))}
        </Fragment>
      ))}
    </FilterSection>
  );
}
