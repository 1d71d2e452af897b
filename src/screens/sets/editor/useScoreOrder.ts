import { useEffect, useMemo, useRef, useState } from 'react';
import { useLoadStatus } from '@/api';
import { getSetWithScoresFn } from '@/legacy/users';
import { usePerScreenState } from '@/modules/navigation/usePerScreenState';
import { fetchSetWithScores, loadRemainingScores, restoreAndReloadSet } from '@/modules/sets/openSetThunks';
import type { VLScore } from '@/records/VLScore';
import { useActions, useValues } from '@/store';

/** Returns the scores in the user's order, followed by those that have loaded since. */
function arrangeScores(scores: VLScore[] = [], orderedIds: number[]) {
  const scoreById = new Map(scores.map((score) => [score.id, score]));
  return [...new Set([...orderedIds, ...scoreById.keys()])].flatMap((id) => scoreById.get(id) ?? []);
}

/** Manages the order of the scores in the set editor. Starts with the saved order. Pages load while the user drags. */
export function useScoreOrder(userId: number, setId?: number) {
  const [storedSet] = useValues([getSetWithScoresFn(userId)], [userId]);
  const { loadFirstPage } = useActions({ loadFirstPage: fetchSetWithScores });
  const [orderedIds, setOrderedIds] = useState<number[]>([]);
  const hasFirstPage = useRef(false);

  const { load, isLoading, hasFailed } = useLoadStatus(async () => {
    if (!setId) return true;
    hasFirstPage.current ||= await loadFirstPage(setId, userId);
    return hasFirstPage.current && loadRemainingScores(userId);
  });
  useEffect(load, [load]);
  const displayedSet = usePerScreenState(storedSet.set?.id === setId ? storedSet : undefined, {
    restore: (copy) => void restoreAndReloadSet(copy, userId).then(load),
    load,
  });

  return {
    load,
    isLoading: !!setId && isLoading,
    hasFailed,
    set: displayedSet?.set,
    scores: useMemo(
      () => (setId ? arrangeScores(displayedSet?.items, orderedIds) : []),
      [displayedSet, orderedIds, setId],
    ),
    setScores: (scores: VLScore[]) => setOrderedIds(scores.map(({ id }) => id)),
    /** The user's order. It's empty if they haven't moved a score, and lacks scores that have loaded since. */
    orderedIds,
  };
}
