import { useCallback, useEffect, useMemo, useRef, useState } from 'react';
import { useLoadStatus } from '@/api';
import { getSetWithScoresFn } from '@/legacy/users';
import { usePerScreenState } from '@/modules/navigation/usePerScreenState';
import { fetchSetWithScores, loadRemainingScores, restoreAndReloadSet } from '@/modules/sets/openSetThunks';
import type { VLScore } from '@/records/VLScore';
import { getStoreValue, useActions, useValues } from '@/store';

/** Returns the scores in the user's order, followed by those that have loaded since. */
function arrange(scores: VLScore[] = [], placedIds: number[]) {
  const byId = new Map(scores.map((score) => [score.id, score]));
  return [...new Set([...placedIds, ...byId.keys()])].flatMap((id) => byId.get(id) ?? []);
}

/** Manages the order of the scores in the set editor. Starts with the saved order. Pages load while the user drags. */
export function useScoreOrder(userId: number, setId?: number) {
  const [open] = useValues([getSetWithScoresFn(userId)], [userId]);
  const { loadFirst } = useActions({ loadFirst: fetchSetWithScores });
  const [placedIds, setPlacedIds] = useState<number[]>([]);
  const hasFirstPage = useRef(false);
  const loading = useRef<Promise<boolean>>(undefined);

  const loadMissing = useCallback(async () => {
    if (!setId) return true;
    hasFirstPage.current ||= await loadFirst(setId, userId);
    return hasFirstPage.current && loadRemainingScores(userId);
  }, [loadFirst, setId, userId]);

  const { load, isLoading, hasFailed } = useLoadStatus(() => (loading.current = loadMissing()));
  useEffect(load, [load]);
  const own = usePerScreenState(open.set?.id === setId ? open : undefined, {
    putBack: (held) => void restoreAndReloadSet(held, userId).then(load),
    load,
  });

  return {
    load,
    isLoading: !!setId && isLoading,
    hasFailed,
    scores: useMemo(() => (setId ? arrange(own?.items, placedIds) : []), [own, placedIds, setId]),
    setScores: (scores: VLScore[]) => setPlacedIds(scores.map(({ id }) => id)),
    /** Resolves to all ids in order once all pages have loaded, or to undefined if one fails or another set is open. */
    getWholeOrder: async () => {
      if (!(await loading.current)) load();
      if (!(await loading.current)) return undefined;
      const { set, items } = getStoreValue(getSetWithScoresFn(userId));
      return set?.id === setId ? arrange(items, placedIds).map(({ id }) => id) : undefined;
    },
  };
}
