import { useEffect } from 'react';
import { useLoad } from '@/api';
import { getIsAuthorized } from '@/modules/auth/authStoreChunk';
import { useOnSignIn } from '@/modules/auth/useOnSignIn';
import { usePerScreenState } from '@/modules/navigation/usePerScreenState';
import { usePullToRefresh } from '@/modules/scoreList/usePullToRefresh';
import { isSameQuery, type ScoresQuery, type SortedScores } from '@/records/scoreSorting';
import { getStoreValue, type Selector, useValues } from '@/store';

interface List {
  getHeld: Selector<SortedScores>;
  /** What the user has chosen and typed. */
  query: ScoresQuery;
  /** Asks the service for that. */
  update: () => Promise<void>;
}

/**
 * The user's own scores as the service sorts and searches them. What was shown before stays until the answer has come;
 * when it doesn't, the list has failed: nobody could tell the old order from the new one.
 */
export function useSortedScores({ getHeld, query, update }: List) {
  const [newest] = useValues([getHeld]);
  const isAnswer = (scores: SortedScores) => isSameQuery(query, scores.query);

  async function ask() {
    await update();
    return !getStoreValue(getIsAuthorized) || isAnswer(getStoreValue(getHeld));
  }
  const { load, isLoading, hasFailed } = useLoad(ask);
  const { sort, searchText } = query;
  useEffect(load, [sort.kind, sort.order, searchText, load]);
  useOnSignIn(load);

  const answer = isAnswer(newest) ? newest : undefined;
  const shown = usePerScreenState(answer, { putBack: load, load });
  return {
    scores: shown?.items ?? [],
    /** What these scores answer. */
    answered: shown?.query,
    load,
    isLoading,
    hasFailed: hasFailed && !answer,
    pullToRefresh: usePullToRefresh(ask),
  };
}
