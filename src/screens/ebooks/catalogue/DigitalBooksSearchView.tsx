import { type PropsWithChildren, useRef, useState } from 'react';
import { Keyboard } from 'react-native';
import { typingDelays, useDebouncedCallback } from '@/core';
import { translate } from '@/locale';
import { digitalEbooksStore } from '@/modules/ebooks/catalogue/digitalEbooksStore';
import {
  clearAllFilters,
  clearSuggestions,
  leaveSearch,
  submitSearch,
} from '@/modules/ebooks/catalogue/ebookCatalogueThunks';
import { countSelectedFilters } from '@/modules/ebooks/catalogue/filterModel';
import { digitalEbooksThunk } from '@/modules/ebooks/digitalEbooksThunk';
import { ContentWithSuggestions } from '@/modules/search/ContentWithSuggestions';
import { NavHeaderSearchBar } from '@/modules/search/NavHeaderSearchBar';
import { searchStoreChunk } from '@/modules/search/searchStoreChunk';
import { useArrowKeySelection } from '@/modules/search/useArrowKeySelection';
import { useActions, useValues } from '@/store';
import { NativeBottomSheet, type NativeBottomSheetRef } from '@/ui';
import { DigitalEbooksFiltersView } from '../filters/DigitalEbooksFiltersView';

const moduleKey = 'ebooks';
const { getFilters, getHasAnySelectedFilter, getIsSearching, getSearchText, getSuggestions } = digitalEbooksStore.props;

/** Search bar with a filter sheet. While the field has the focus, search suggestions cover the children. */
export function DigitalBooksSearchView({ children }: PropsWithChildren) {
  const [isSearching, hasFilter, model] = useValues([getIsSearching, getHasAnySelectedFilter, getFilters]);
  const { searchEbooks } = useActions(digitalEbooksThunk);
  const { field, suggestions } = useSearchField();
  const sheet = useRef<NativeBottomSheetRef>(null);

  function closeSheet(action?: () => Promise<void>) {
    void action?.();
    sheet.current?.dismiss();
  }

  return (
    <>
      <NavHeaderSearchBar
        {...field}
        testID="Ebooks search"
        moduleKey={moduleKey}
        isSearching={isSearching}
        isFilterWasOpen={!hasFilter}
        filtersApplied={countSelectedFilters(model?.filters)}
        openFilterScreen={() => sheet.current?.present()}
      />
      <ContentWithSuggestions offer={suggestions} label={translate('search.placeholder_books')}>
        {children}
      </ContentWithSuggestions>
      <NativeBottomSheet ref={sheet} label={translate('ebook.filter_quick')} applyMaxHeightToMinHeight>
        <DigitalEbooksFiltersView
          onDismiss={() => closeSheet()}
          onSearch={() => closeSheet(() => searchEbooks(false))}
          onClear={() => closeSheet(clearAllFilters)}
        />
      </NativeBottomSheet>
    </>
  );
}

/** Returns the props of the search field, and the suggestions to show below it, if there are any. */
function useSearchField() {
  const [searchText, suggestions] = useValues([getSearchText, getSuggestions]);
  const { setSearchText } = useActions(digitalEbooksStore.actions);
  const { setSearchTerm } = useActions(searchStoreChunk.actions);
  const { searchSuggestions } = useActions(digitalEbooksThunk);
  const [isFocused, setIsFocused] = useState(false);
  const { marked, arrows, unmark } = useArrowKeySelection(suggestions);
  const request = useDebouncedCallback((text: string) => void searchSuggestions(text), typingDelays.suggestions);

  function suggestFor(text: string) {
    unmark();
    request.cancel();
    if (text) request.call(text);
    else clearSuggestions();
  }
  function choose(suggestion: string) {
    setSearchTerm({ moduleKey, searchTerm: suggestion });
    setSearchText(suggestion);
    void submitSearch();
    suggestFor('');
    Keyboard.dismiss();
  }

  const field = {
    ...arrows,
    onChangeText(text: string) {
      setSearchText(text);
      suggestFor(text);
    },
    clearInputValue() {
      leaveSearch();
      suggestFor('');
    },
    onSearchFocus() {
      setIsFocused(true);
      suggestFor(searchText);
    },
    onSearchBlur: () => setIsFocused(false),
    onSubmitEditing: () => (marked ? choose(marked) : void submitSearch()),
  };
  return {
    field,
    suggestions: isFocused && suggestions.length ? { suggestions, marked, onChoose: choose } : undefined,
  };
}
