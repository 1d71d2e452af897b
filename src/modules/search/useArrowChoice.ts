import { useState } from 'react';
import type { TextInputKeyPressEvent } from 'react-native';

const steps: Record<string, number> = { ArrowDown: 1, ArrowUp: -1 };

/** The arrow keys of a search field walk through its suggestions; past either end they are back at the typed text. */
export function useArrowChoice(suggestions: readonly string[]) {
  const [marked, setMarked] = useState<string>();
  const index = marked === undefined ? -1 : suggestions.indexOf(marked);

  function onKeyPress(event: TextInputKeyPressEvent) {
    const step = steps[event.nativeEvent.key];
    if (!step) return;
    event.preventDefault();
    setMarked(index < 0 && step < 0 ? suggestions.at(-1) : suggestions[index + step]);
  }
  return { marked: index < 0 ? undefined : marked, onKeyPress, unmark: () => setMarked(undefined) };
}
