import { useEffect } from 'react';
import { useLoadStatus } from '@/api';
import { getIsAuthorized } from '@/modules/auth/authStoreChunk';
import { useOnSignIn } from '@/modules/auth/useOnSignIn';
import { usePerScreenState } from '@/modules/navigation/usePerScreenState';
import { usePullToRefresh } from '@/modules/scoreList/usePullToRefresh';
import { isSameQuery, type ScoresQuery, type SortedScores } from '@/records/scoreSorting';
import { getStoreValue, type Selector, useValues } from '@/store';

interface List {
  getHeld: Selector<SortedScores>;
  /** Sort order and search text that the user has selected. */
  query: ScoresQuery;
  /** Loads the scores for the query into the store. */
  update: () => Promise<void>;
}

/**
 * Loads a list of scores that the service sorts and searches. The old scores stay until the response arrives. If the
 * request fails, show an error instead, because the old scores would seem to be in the new order.
 */
export function useLoadSortedScores({ getHeld, query, update }: List) {
  const [newest] = useValues([getHeld]);
  const isAnswer = (scores: SortedScores) => isSameQuery(query, scores.query);

  async function ask() {
    await update();
    return !getStoreValue(getIsAuthorized) || isAnswer(getStoreValue(getHeld));
  }
  const { load, isLoading, hasFailed } = useLoadStatus(ask);
  const { sort, searchText } = query;
  useEffect(load, [sort.kind, sort.order, searchText, load]);
  useOnSignIn(load);

  const answer = isAnswer(newest) ? newest : undefined;
  const shown = usePerScreenState(answer, { putBack: load, load });
  return {
    scores: shown?.items ?? [],
    /** Query that returned these scores. The user may have changed it since. */
    answered: shown?.query,
    load,
    isLoading,
    hasFailed: hasFailed && !answer,
    pullToRefresh: usePullToRefresh(ask),
  };
}
