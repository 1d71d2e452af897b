import { useEffect } from 'react';
import { useLoadStatus } from '@/api';
import { getSetWithScoresFn, type SetWithScores } from '@/legacy/users';
import { usePerScreenState } from '@/modules/navigation/usePerScreenState';
import { useLoadAllPages } from '@/modules/scoreList/useLoadAllPages';
import { fetchSetWithScores, loadRemainingScores, restoreAndReloadSet } from '@/modules/sets/openSetThunks';
import { emptyPagedList, isFullyLoaded } from '@/records/pagedList';
import { useActions, useValues } from '@/store';

/**
 * Loads a set with its scores, and stores it as the open set of its user. If the user searches or sorts the scores,
 * `needsAllScores` loads them all. Meanwhile, `missingScoresView` is a spinner or an error to show below them.
 */
export function useOpenSet(userId: number, setId: number | undefined, needsAllScores: boolean) {
  const [storedSet] = useValues([getSetWithScoresFn(userId)], [userId]);
  const { openSet } = useActions({ openSet: fetchSetWithScores });
  const { load, isLoading, hasFailed } = useLoadStatus(async () => !setId || openSet(setId, userId));
  useEffect(load, [load, setId, userId]);
  // The store may have the previous set, or one that a link has opened above this screen.
  const isStored = !!setId && storedSet.set?.id === setId;
  const displayedSet = usePerScreenState(isStored ? storedSet : undefined, {
    restore: (copy) => void restoreAndReloadSet(copy, userId),
    load,
  });
  const setWithScores: SetWithScores = displayedSet ?? emptyPagedList;
  const { emptyReason } = setWithScores;
  const missingScoresView = useLoadAllPages({
    isNeeded: needsAllScores,
    isComplete: isFullyLoaded(setWithScores),
    isLoading: isLoading || !!emptyReason || !isStored,
    loadRemaining: () => loadRemainingScores(userId),
  });
  return {
    ...setWithScores,
    load,
    isLoading: !!setId && (isLoading || emptyReason === 'loading'),
    hasFailed: hasFailed || emptyReason === 'failed',
    missingScoresView,
  };
}
