import { useMemo } from 'react';
import type { Subject } from '@/modules/explore/artistServices';
import { useOwnSearchTerm } from '@/modules/search/useOwnSearchTerm';
import { useWholeList } from '@/modules/search/useWholeList';
import { legacyUtils } from '@/records/legacyUtils';
import type { useSubject } from './useSubject';

type Pages = Pick<ReturnType<typeof useSubject>, 'scores' | 'status' | 'loadRemaining'>;

/** Narrows the scores by their titles. */
export function useTitleFilter(moduleKey: Subject, { scores, status, loadRemaining }: Pages) {
  const [query, setQuery] = useOwnSearchTerm(moduleKey);
  const shown = useMemo(() => (query ? legacyUtils.searchScores(scores, query) : scores), [scores, query]);
  const searchedPart = useWholeList({
    isSearching: !!query,
    isWhole: status === 'complete',
    isLoading: status !== 'ready',
    loadRemaining,
  });
  return { shown, searchedPart, field: { moduleKey, onChangeText: setQuery, clearInputValue: () => setQuery('') } };
}
