import { NavHeaderSearchBar } from '@/modules/search/NavHeaderSearchBar';
import type { ModuleKey } from '@/modules/search/searchStoreChunk';

interface Props {
  moduleKey: ModuleKey;
  onSearch: (text: string) => void;
  onSortPress: () => void;
}

/** Above one of the user's lists: its search, and the button for its order. */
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
