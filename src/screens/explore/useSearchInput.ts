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
  const offered = hasSuggestions ? suggestions : history;
  const { marked, arrows, unmark } = useArrowKeySelection(offered);

  const request = useDebouncedCallback(
    (typed: string) => void actions.requestSuggestions(typed),
    typingDelays.suggestions,
  );
  useEffect(() => {
    if (isFocused) request.call(term);
    return request.cancel;
  }, [isFocused, term, request]);

  function endTyping() {
    terminateSearchSession();
    clearSuggestions();
    unmark();
  }
  function search(text: string) {
    endTyping();
    Keyboard.dismiss();
    actions.search(text);
  }
  function choose(text: string) {
    if (hasSuggestions) reportEvent(AnalyticsEvents.BROWSE_SUGGESTION_CLICK, { suggestion: text });
    else reportEvent(AnalyticsEvents.BROWSE_HISTORY_CLICK, { item: text });
    search(text);
  }

  const field = {
    ...arrows,
    onSearchFocus() {
      unmark();
      reportEvent(AnalyticsEvents.SEARCH_FOCUS, { ui });
    },
    onChangeText(text: string) {
      unmark();
      setIsSearchInputFocused({ moduleKey: 'browse', isFocused: true });
      // Erasing the term also ends the search. Otherwise, its results would stay, under a title such as "Popular".
      if (!text && getStoreValue(getCommonScoresState).askedText) restartSearch();
    },
    onSubmitEditing: () => (marked ? choose(marked) : search(term)),
    clearInputValue() {
      reportEvent(AnalyticsEvents.SEARCH_CANCEL, { ui });
      endTyping();
      // Shows the scores again. The field itself keeps the focus, so that the user can continue typing.
      setIsSearchInputFocused({ moduleKey: 'browse', isFocused: false });
      actions.cancelSearch();
    },
  };
  const offer = isFocused && offered.length ? { suggestions: offered, marked, onChoose: choose } : undefined;

  /** Clears the search term or, if it's empty, the filters. Without this, the back button would leave the app. */
  function leaveSearch() {
    if (!term) return resetBrowseFilters();
    setSearchTerm({ moduleKey: 'browse', searchTerm: '' });
    field.clearInputValue();
  }
  useBackPress(leaveSearch, isSearching && !offer);
  return { field, offer };
}
