import { NavHeaderSearchBar } from '@/modules/search/NavHeaderSearchBar';
import type { ModuleKey } from '@/modules/search/searchStoreChunk';

interface Props {
  moduleKey: ModuleKey;
  onSearch: (text: string) => void;
  onSortPress: () => void;
}

/** Search bar above one of the user's lists, with a button for the sort order. */
export const SortingSearchBar = ({ moduleKey, onSearch, onSortPress }: Props) => (
  <NavHeaderSearchBar
    moduleKey={moduleKey}
    onChangeText={onSearch}
    clearInputValue={() => onSearch('')}
    openFilterScreen={onSortPress}
    isSorting
    isFilterWasOpen
  />
);
