import { useCallback, useState } from 'react';
import { legacyUtils } from '@/legacy/legacyUtils';
import type { VLScore } from '@/legacy/VLScore';
import type { Subject } from '@/modules/explore/artistServices';
import { useFocusEffect } from '@/modules/navigation/navigationHooks';
import { getSearchTerm } from '@/modules/search/searchSelectors';
import { searchStoreChunk } from '@/modules/search/searchStoreChunk';
import { useActions, useValues } from '@/store';

/** Narrows the scores that are loaded when the text changes. */
export function useTitleFilter(moduleKey: Subject, scores: VLScore[]) {
  const [{ query, found }, setFilter] = useState({ query: '', found: scores });
  const [term] = useValues([getSearchTerm(moduleKey)]);
  const { setSearchTerm } = useActions(searchStoreChunk.actions);

  // All screens of a kind share one term in the store: the one in front puts its own there.
  useFocusEffect(
    useCallback(() => {
      if (term !== query) setSearchTerm({ moduleKey, searchTerm: query });
    }, [moduleKey, query, term, setSearchTerm]),
  );

  function onChangeText(text: string) {
    setFilter({ query: text, found: legacyUtils.searchScores(scores, text) });
  }
  return { shown: query ? found : scores, field: { moduleKey, onChangeText, clearInputValue: () => onChangeText('') } };
}
