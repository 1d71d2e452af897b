/*
 * Keeps the ids last read for the score beside those ticked now, and derives `changes` from the
 * two. With [1, 2] read and [2, 3] ticked, `deleted` is [1] and `added` is [3].
 */
import { useEffect, useState } from 'react';
import { useReads } from '@/api';
import { fetchScoreSetIds } from '@/modules/sets/setServices';

/** The ticks: at first those of the sets that hold the score, then the user's. */
export function useTicks(scoreId?: number) {
  const [initialIds, setInitialIds] = useState<number[]>();
  const [selectedIds, setSelectedIds] = useState<number[]>([]);
  const reads = useReads();

  useEffect(() => {
    void reads.newest(async (isWanted) => {
      const ids = scoreId ? await fetchScoreSetIds(scoreId) : [];
      // Ids from a read that is no longer wanted would overwrite both lists.
      if (!isWanted()) return;
      setInitialIds(ids);
      setSelectedIds(ids);
    });
  }, [reads, scoreId]);

  return {
    isLoading: !initialIds,
    selectedIds,
    toggle: (id: number) =>
      setSelectedIds((ids) => (ids.includes(id) ? ids.filter((one) => one !== id) : [...ids, id])),
    changes: {
      deleted: initialIds?.filter((id) => !selectedIds.includes(id)) ?? [],
      added: selectedIds.filter((id) => !initialIds?.includes(id)),
    },
  };
}
