import { useEffect } from 'react';
import { useLoadStatus } from '@/api';
import { getIsAuthorized } from '@/modules/auth/authStoreChunk';
import { useOnSignIn } from '@/modules/auth/useOnSignIn';
import { usePerScreenState } from '@/modules/navigation/usePerScreenState';
import { usePullToRefresh } from '@/modules/scoreList/usePullToRefresh';
import { isSameQuery, type ScoresQuery, type SortedScores } from '@/records/scoreSorting';
import { getStoreValue, type Selector, useValues } from '@/store';

interface Options {
  getScores: Selector<SortedScores>;
  /** Sort order and search text that the user has selected. */
  query: ScoresQuery;
  /** Loads the scores for the query into the store. */
  fetchScores: () => Promise<void>;
}

/**
 * Loads a list of scores that the service sorts and searches. The old scores stay until the response arrives. If the
 * request fails, show an error instead, because the old scores would seem to be in the new order.
 */
export function useLoadSortedScores({ getScores, query, fetchScores }: Options) {
  const [currentScores] = useValues([getScores]);
  const matchesQuery = (scores: SortedScores) => isSameQuery(query, scores.query);

  async function requestScores() {
    await fetchScores();
    return !getStoreValue(getIsAuthorized) || matchesQuery(getStoreValue(getScores));
  }
  const { load, isLoading, hasFailed } = useLoadStatus(requestScores);
  const { sort, searchText } = query;
  useEffect(load, [sort.kind, sort.order, searchText, load]);
  useOnSignIn(load);

  const matchingScores = matchesQuery(currentScores) ? currentScores : undefined;
  const displayedScores = usePerScreenState(matchingScores, { restore: load, load });
  return {
    scores: displayedScores?.items ?? [],
    /** Query that returned these scores. The user may have changed it since. */
    loadedQuery: displayedScores?.query,
    load,
    isLoading,
    hasFailed: hasFailed && !matchingScores,
    refreshProps: usePullToRefresh(requestScores),
  };
}
