/*
 * Renders one group of filters from the search store as a section, with nested entries below their
 * parent when it is open. Selections live in the store, while the open state of the section and
 * its entries is local to this component. A press on an entry without children goes through the
 * store action first and then through `onSelectFilter`, which lets the parent search again with
 * the new selection.
 */
import { Fragment, useState } from 'react';
import { translate, type TranslationKey } from '@/locale';
import type { BrowseFilterKey } from '@/modules/search/browseFilters';
import {
  getBrowseFilters,
  getBrowseSelectedFilters,
  getSelectedFiltersQuantity,
} from '@/modules/search/searchSelectors';
import { type FilterEntry, searchStoreChunk } from '@/modules/search/searchStoreChunk';
import { reportEvent } from '@/reporting';
import { useActions, useValues } from '@/store';
import { FilterItem } from './FilterItem';
import { type FilterBlockProps, FilterSection } from './FilterSection';

export interface FilterGroupSection {
  filterKey: BrowseFilterKey;
  title: TranslationKey;
  /** Event to report when the user expands the section. Without it, the section is always open. */
  expandEvent?: string;
}

const moduleKey = 'browse';

/** Section for one group of filters. It stays expanded even if a search replaces or empties the group. */
export function FilterSectionContainer({
  filterKey,
  title,
  expandEvent,
  onSelectFilter,
  isLoading,
}: FilterBlockProps & FilterGroupSection) {
  const [items, selectedItems, selectedCount] = useValues([
    (state) => getBrowseFilters(state)?.[filterKey]?.items,
    (state) => getBrowseSelectedFilters(state)?.[filterKey],
    getSelectedFiltersQuantity(filterKey),
  ]);
  const { setSelectedFilters, resetSelectedFilters } = useActions(searchStoreChunk.actions);
  const [isExpanded, setIsExpanded] = useState(false);
  // Maps an entry's id to its open state, and a missing id counts as closed. These hooks must stay
  // above the early return, because React needs the same hooks on each render. Returning null
  // doesn't unmount the component, so the open state survives while the section is hidden.
  const [expandedItems, setExpandedItems] = useState<Record<string, boolean>>({});
  // Hide the section if none of its filters matches a score, unless one is selected.
  if (!items?.length || (!selectedCount && items.every((item) => item.count === 0))) return null;

  // Reached only when `expandEvent` is set, since the accordion is left out otherwise. Closing the
  // section reports nothing.
  function toggle() {
    if (!isExpanded) reportEvent(expandEvent);
    setIsExpanded(!isExpanded);
  }
  function clearSelection() {
    resetSelectedFilters({ moduleKey, filterKey });
    onSelectFilter();
  }
  // An entry with children opens or closes and doesn't touch the selection. For example, the first
  // press on id "a" turns `{}` into `{ a: true }`, and the second gives `{ a: false }`. An entry
  // without children is selected by its id.
  function handlePress({ id = '', items: children }: FilterEntry) {
    if (children?.length) return setExpandedItems({ ...expandedItems, [id]: !expandedItems[id] });
    setSelectedFilters({ moduleKey, filterKey, itemId: id });
    onSelectFilter();
  }
  const isSelected = ({ id = '' }: FilterEntry) => !!selectedItems?.[id];
  const isItemExpanded = ({ id = '' }: FilterEntry) => !!expandedItems[id];

  return (
    <FilterSection
      title={translate(title)}
      isLoading={isLoading}
      accordion={expandEvent ? { isExpanded, onPress: toggle } : undefined}
      selectedFiltersQuantity={selectedCount}
      onResetPress={clearSelection}
    >
      {items.map((item) => (
        <Fragment key={item.id}>
          <FilterItem
            item={item}
            isSelected={isSelected(item)}
            isExpanded={isItemExpanded(item)}
            onPress={handlePress}
          />
          {isItemExpanded(item) &&
            item.items?.map((child) => (
              <FilterItem key={child.id} item={child} isChild isSelected={isSelected(child)} onPress={handlePress} />
            ))}
        </Fragment>
      ))}
    </FilterSection>
  );
}
