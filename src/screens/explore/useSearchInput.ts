/*
 * Connects the search field of the Browse tab to the store. Typing requests suggestions after a
 * delay, while submitting or selecting a term starts the search itself. Both starting and
 * cancelling a search go through endTyping, which closes the tracked session and removes what
 * belonged to the typing. The back button is handled here too, but only while no suggestions are
 * shown.
 */
import { useEffect } from 'react';
import { Keyboard } from 'react-native';
import { typingDelays, useDebouncedCallback } from '@/core';
import { getCommonScoresState } from '@/legacy/commonScores';
import { getHistory, getSuggestions } from '@/legacy/search';
import { getBrowseTerm } from '@/modules/explore/exploreSelectors';
import {
  clearSuggestions,
  requestSuggestions,
  resetBrowseFilters,
  restartSearch,
  screenExploreThunks,
} from '@/modules/explore/exploreThunks';
import { useBackPress } from '@/modules/navigation/navigationHooks';
import { getIsSearchActive, getIsSearchInputFocused } from '@/modules/search/searchSelectors';
import { searchStoreChunk } from '@/modules/search/searchStoreChunk';
import { useArrowKeySelection } from '@/modules/search/useArrowKeySelection';
import { AnalyticsEvents, reportEvent } from '@/reporting';
import { getStoreValue, useActions, useValues } from '@/store';

const ui = 'scores';

/** Returns the handlers of the search field, and the suggestions or recent searches to show below it. */
export function useSearchInput(terminateSearchSession: () => void) {
  const [term, isSearching, isFocused, suggestions, history] = useValues([
    getBrowseTerm,
    getIsSearchActive('browse'),
    getIsSearchInputFocused('browse'),
    getSuggestions,
    getHistory,
  ]);
  const actions = useActions({ ...screenExploreThunks, requestSuggestions });
  const { setIsSearchInputFocused, setSearchTerm } = useActions(searchStoreChunk.actions);
  const hasSuggestions = !!suggestions?.length;
  // Recent searches fill in whenever there are no suggestions, whether these are missing or an
  // empty list.
  const suggestedTerms = hasSuggestions ? suggestions : history;
  const { selectedSuggestion, inputProps, clearSelection } = useArrowKeySelection(suggestedTerms);

  const suggestionRequest = useDebouncedCallback(
    (text: string) => void actions.requestSuggestions(text),
    typingDelays.suggestions,
  );
  // Each change of the term cancels the waiting request and starts a new one, so a text is only
  // requested once typing pauses. Losing the focus or unmounting cancels it too.
  useEffect(() => {
    if (isFocused) suggestionRequest.call(term);
    return suggestionRequest.cancel;
  }, [isFocused, term, suggestionRequest]);

  // The session ends before the next search starts, so that its metrics stay with the term they
  // were measured for.
  function endTyping() {
    terminateSearchSession();
    clearSuggestions();
    clearSelection();
  }
  function search(text: string) {
    endTyping();
    Keyboard.dismiss();
    actions.search(text);
  }
  function selectSuggestion(text: string) {
    // The same flag has chosen the list on screen, so the event matches what the user tapped.
    if (hasSuggestions) reportEvent(AnalyticsEvents.BROWSE_SUGGESTION_CLICK, { suggestion: text });
    else reportEvent(AnalyticsEvents.BROWSE_HISTORY_CLICK, { item: text });
    search(text);
  }

  // The handlers come after the spread, so they replace any of the same name in inputProps.
  const searchFieldProps = {
    ...inputProps,
    onSearchFocus() {
      clearSelection();
      reportEvent(AnalyticsEvents.SEARCH_FOCUS, { ui });
    },
    // A selection made with the arrow keys refers to the list for the earlier text, so typing
    // drops it. Otherwise, submitting would search for the selected term instead of the typed one.
    onChangeText(text: string) {
      clearSelection();
      setIsSearchInputFocused({ moduleKey: 'browse', isFocused: true });
      // Erasing the term also ends the search. Otherwise, its results would stay, under a title such as "Popular".
      if (!text && getStoreValue(getCommonScoresState).submittedText) restartSearch();
    },
    // A term selected with the arrow keys wins over the typed text and is reported like a tapped
    // one.
    onSubmitEditing: () => (selectedSuggestion ? selectSuggestion(selectedSuggestion) : search(term)),
    clearInputValue() {
      reportEvent(AnalyticsEvents.SEARCH_CANCEL, { ui });
      endTyping();
      // Shows the scores again. The field itself keeps the focus, so that the user can continue typing.
      setIsSearchInputFocused({ moduleKey: 'browse', isFocused: false });
      actions.cancelSearch();
    },
  };
  // Undefined means that nothing is shown below the field, which is also what enables the back
  // handler.
  const suggestionsProps =
    isFocused && suggestedTerms.length
      ? { suggestions: suggestedTerms, selectedSuggestion, onSelect: selectSuggestion }
      : undefined;

  /** Clears the search term or, if it's empty, the filters. Without this, the back button would leave the app. */
  function handleBackPress() {
    // The first press with a term only clears that term. The filters are kept until a press finds
    // the term empty.
    if (!term) return resetBrowseFilters();
    setSearchTerm({ moduleKey: 'browse', searchTerm: '' });
    searchFieldProps.clearInputValue();
  }
  useBackPress(handleBackPress, isSearching && !suggestionsProps);
  return { searchFieldProps, suggestionsProps };
}
