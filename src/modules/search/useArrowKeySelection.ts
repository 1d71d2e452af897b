import { useState } from 'react';
import type { TextInputKeyPressEvent } from 'react-native';

const steps: Record<string, number> = { ArrowDown: 1, ArrowUp: -1 };

/** Element ids by which screen readers find the selected suggestion, since the focus stays in the search field. */
export const suggestionsId = 'suggestions';
export const getSuggestionId = (index: number) => `suggestion-${index}`;

/** Lets the arrow keys of a search field select a suggestion. Moving past the first or last one selects none. */
export function useArrowKeySelection(suggestions: readonly string[]) {
  const [marked, setMarked] = useState<string>();
  const index = marked === undefined ? -1 : suggestions.indexOf(marked);

  function onKeyPress(event: TextInputKeyPressEvent) {
    const step = steps[event.nativeEvent.key];
    if (!step) return;
    event.preventDefault();
    setMarked(index < 0 && step < 0 ? suggestions.at(-1) : suggestions[index + step]);
  }
  const isMarked = index >= 0;
  return {
    marked: isMarked ? marked : undefined,
    /** Props for the search field. */
    arrows: { onKeyPress, markedId: isMarked ? getSuggestionId(index) : undefined },
    unmark: () => setMarked(undefined),
  };
}
