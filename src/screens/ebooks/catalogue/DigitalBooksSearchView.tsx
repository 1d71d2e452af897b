/*
 * Connects the ebook search bar with the store, the suggestions and the filter sheet. Typed text
 * goes to the store at once, while suggestions are requested only after a pause in typing. The
 * text and the suggestions live in the store, so thunks and this view share them; the focus is
 * local state. The filter sheet is opened and closed through a ref.
 */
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

/**
 * The search bar and `setSearchTerm` must use the same key to refer to the same search.
 */
const moduleKey = 'ebooks';
const { getFilters, getHasAnySelectedFilter, getIsSearching, getSearchText, getSuggestions } = digitalEbooksStore.props;

/** Search bar with a filter sheet. While the field has the focus, search suggestions cover the children. */
export function DigitalBooksSearchView({ children }: PropsWithChildren) {
  const [isSearching, hasFilter, filterModel] = useValues([getIsSearching, getHasAnySelectedFilter, getFilters]);
  const { searchEbooks } = useActions(digitalEbooksThunk);
  const { searchFieldProps, suggestionsProps } = useSearchField();
  const sheetRef = useRef<NativeBottomSheetRef>(null);

  // Starts the action without waiting for it, so the sheet closes at once while the work goes on.
  function closeSheet(action?: () => Promise<void>) {
    void action?.();
    sheetRef.current?.dismiss();
  }

  return (
    <>
      <NavHeaderSearchBar
        {...searchFieldProps}
        testID="Ebooks search"
        moduleKey={moduleKey}
        isSearching={isSearching}
        isFilterWasOpen={!hasFilter}
        filtersApplied={countSelectedFilters(filterModel?.filters)}
        openFilterScreen={() => sheetRef.current?.present()}
      />
      <ContentWithSuggestions suggestionsProps={suggestionsProps} label={translate('search.placeholder_books')}>
        {children}
      </ContentWithSuggestions>
      <NativeBottomSheet ref={sheetRef} label={translate('ebook.filter_quick')} applyMaxHeightToMinHeight>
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
  const { selectedSuggestion, inputProps, clearSelection } = useArrowKeySelection(suggestions);
  const suggestionRequest = useDebouncedCallback(
    (text: string) => void searchSuggestions(text),
    typingDelays.suggestions,
  );

  // Cancelling comes before the check for empty text, or a waiting request could bring back
  // suggestions that were just cleared. If `ba` is typed and deleted before the delay ends, no
  // request is sent.
  function updateSuggestions(text: string) {
    clearSelection();
    suggestionRequest.cancel();
    if (text) suggestionRequest.call(text);
    else clearSuggestions();
  }
  // submitSearch gets no text, so the suggestion has to be in the store before the call. The empty
  // string afterwards only closes the list; the field keeps the suggestion.
  function selectSuggestion(suggestion: string) {
    setSearchTerm({ moduleKey, searchTerm: suggestion });
    setSearchText(suggestion);
    void submitSearch();
    updateSuggestions('');
    Keyboard.dismiss();
  }

  // The handlers below come after the spread, so they win over any of the same name in
  // `inputProps`.
  const searchFieldProps = {
    ...inputProps,
    onChangeText(text: string) {
      setSearchText(text);
      updateSuggestions(text);
    },
    clearInputValue() {
      leaveSearch();
      updateSuggestions('');
    },
    // Suggestions are cleared once one is chosen, so a field that still has text asks for them
    // again when it regains the focus.
    onSearchFocus() {
      setIsFocused(true);
      updateSuggestions(searchText);
    },
    onSearchBlur: () => setIsFocused(false),
    // Submitting takes the suggestion selected with the arrow keys, if there is one, and otherwise
    // the typed text.
    onSubmitEditing: () => (selectedSuggestion ? selectSuggestion(selectedSuggestion) : void submitSearch()),
  };
  // Without focus or without suggestions the props are undefined, so there is nothing to lay over
  // the content. Losing the focus hides the suggestions but leaves them in the store.
  return {
    searchFieldProps,
    suggestionsProps:
      isFocused && suggestions.length ? { suggestions, selectedSuggestion, onSelect: selectSuggestion } : undefined,
  };
}
