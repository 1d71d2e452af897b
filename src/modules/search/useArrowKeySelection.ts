import { useState } from 'react';
import type { TextInputKeyPressEvent } from 'react-native';

const stepByKey: Record<string, number> = { ArrowDown: 1, ArrowUp: -1 };

/** Element ids by which screen readers find the selected suggestion, since the focus stays in the search field. */
export const suggestionsId = 'suggestions';
export const getSuggestionId = (index: number) => `suggestion-${index}`;

/** Lets the arrow keys of a search field select a suggestion. Moving past the first or last one selects none. */
export function useArrowKeySelection(suggestions: readonly string[]) {
  const [selectedSuggestion, setSelectedSuggestion] = useState<string>();
  const selectedIndex = selectedSuggestion === undefined ? -1 : suggestions.indexOf(selectedSuggestion);

  function onKeyPress(event: TextInputKeyPressEvent) {
    const step = stepByKey[event.nativeEvent.key];
    if (!step) return;
    event.preventDefault();
    setSelectedSuggestion(selectedIndex < 0 && step < 0 ? suggestions.at(-1) : suggestions[selectedIndex + step]);
  }
  const hasSelection = selectedIndex >= 0;
  return {
    selectedSuggestion: hasSelection ? selectedSuggestion : undefined,
    /** Props for the search field. */
    inputProps: { onKeyPress, selectedSuggestionId: hasSelection ? getSuggestionId(selectedIndex) : undefined },
    clearSelection: () => setSelectedSuggestion(undefined),
  };
}
