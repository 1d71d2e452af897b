/*
 * Joins the search field, the filter button and the suggestions of the Browse tab around whatever
 * list is passed as children. A single hook supplies the props of both the field and the
 * suggestions, and receives the callback that ends a search session. The selected filters come
 * from the store.
 */
import type { PropsWithChildren } from 'react';
import { translate } from '@/locale';
import { getSelectedBrowseFilters } from '@/modules/explore/exploreSelectors';
import { ContentWithSuggestions } from '@/modules/search/ContentWithSuggestions';
import { NavHeaderSearchBar } from '@/modules/search/NavHeaderSearchBar';
import { useValues } from '@/store';
import { useFilterActions } from './useFilterActions';
import { useSearchInput } from './useSearchInput';

/** Search bar of the Browse tab. While it has the focus, suggestions or recent searches cover the children. */
export function ExploreSearch({
  terminateSearchSession,
  children,
}: PropsWithChildren<{ terminateSearchSession: () => void }>) {
  // Just the number of filters reaches the search bar, as `filtersApplied`.
  const [selectedFilters] = useValues([getSelectedBrowseFilters]);
  const { searchFieldProps, suggestionsProps } = useSearchInput(terminateSearchSession);
  const filterButtonProps = useFilterActions();
  return (
    <>
      <NavHeaderSearchBar
        {...searchFieldProps}
        {...filterButtonProps}
        testID="Explore search"
        moduleKey="browse"
        filtersApplied={selectedFilters.length}
      />
      <ContentWithSuggestions suggestionsProps={suggestionsProps} label={translate('search.placeholder_scores')}>
        {children}
      </ContentWithSuggestions>
    </>
  );
}
