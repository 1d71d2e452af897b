import { useState } from 'react';
import type { TextInputKeyPressEvent } from 'react-native';

const steps: Record<string, number> = { ArrowDown: 1, ArrowUp: -1 };

/** By these a screen reader finds the suggestion that is marked, while the field keeps the focus. */
export const suggestionsId = 'suggestions';
export const getSuggestionId = (index: number) => `suggestion-${index}`;

/** The arrow keys of a search field walk through its suggestions; past either end they are back at the typed text. */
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
    /** For the field. */
    arrows: { onKeyPress, markedId: isMarked ? getSuggestionId(index) : undefined },
    unmark: () => setMarked(undefined),
  };
}
