import { useCallback, useEffect, useMemo, useRef, useState } from 'react';
import { useLoadStatus } from '@/api';
import { getSetWithScoresFn } from '@/legacy/users';
import { usePerScreenState } from '@/modules/navigation/usePerScreenState';
import { fetchSetWithScores, loadRemainingScores, restoreAndReloadSet } from '@/modules/sets/openSetThunks';
import type { VLScore } from '@/records/VLScore';
import { getStoreValue, useActions, useValues } from '@/store';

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
  const loadPromise = useRef<Promise<boolean>>(undefined);

  const loadMissingPages = useCallback(async () => {
    if (!setId) return true;
    hasFirstPage.current ||= await loadFirstPage(setId, userId);
    return hasFirstPage.current && loadRemainingScores(userId);
  }, [loadFirstPage, setId, userId]);

  const { load, isLoading, hasFailed } = useLoadStatus(() => (loadPromise.current = loadMissingPages()));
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
    /**
     * Resolves to all ids in order once all pages have loaded, or to undefined if one fails or another set is open.
     * If the user hasn't moved a score, resolves to an empty list, which keeps the saved order.
     */
    getFullOrder: async () => {
      if (!orderedIds.length) return [];
      if (!(await loadPromise.current)) load();
      if (!(await loadPromise.current)) return undefined;
      const { set, items } = getStoreValue(getSetWithScoresFn(userId));
      return set?.id === setId ? arrangeScores(items, orderedIds).map(({ id }) => id) : undefined;
    },
  };
}
