import { useState } from 'react';
import type { Subject } from '@/modules/explore/artistServices';
import { useOwnSearchTerm } from '@/modules/search/useOwnSearchTerm';
import { legacyUtils } from '@/records/legacyUtils';
import type { VLScore } from '@/records/VLScore';

/** Narrows the scores that are loaded when the text changes. */
export function useTitleFilter(moduleKey: Subject, scores: VLScore[]) {
  const [query, setQuery] = useOwnSearchTerm(moduleKey);
  const [found, setFound] = useState(scores);

  function onChangeText(text: string) {
    setQuery(text);
    setFound(legacyUtils.searchScores(scores, text));
  }
  return { shown: query ? found : scores, field: { moduleKey, onChangeText, clearInputValue: () => onChangeText('') } };
}
