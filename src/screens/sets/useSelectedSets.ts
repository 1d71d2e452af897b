import { useEffect, useState } from 'react';
import { useLoad } from '@/api';
import type { SetChanges } from '@/modules/sets/setChanges';
import { fetchScoreSetIds } from '@/modules/sets/setServices';
import { catchAndReport } from '@/reporting';

/** The ticks: at first those of the sets that hold the score, then the user's. */
export function useSelectedSets(scoreId?: number) {
  const [initialIds, setInitialIds] = useState<number[]>();
  const [selectedIds, setSelectedIds] = useState<number[]>([]);

  const { load, isLoading, hasFailed } = useLoad(async (isWanted) => {
    const ids = scoreId ? await catchAndReport('fetchScoreSetIds', undefined, () => fetchScoreSetIds(scoreId)) : [];
    if (!ids) return false;
    if (!isWanted()) return;
    setInitialIds(ids);
    setSelectedIds(ids);
  });
  useEffect(load, [load, scoreId]);

  return {
    load,
    isLoading,
    hasFailed,
    selectedIds,
    toggle: (id: number) =>
      setSelectedIds((ids) => (ids.includes(id) ? ids.filter((one) => one !== id) : [...ids, id])),
    changes: {
      deleted: initialIds?.filter((id) => !selectedIds.includes(id)) ?? [],
      added: selectedIds.filter((id) => !initialIds?.includes(id)),
    },
    /** The service has taken these: they are no changes any more. */
    keep: ({ deleted, added }: SetChanges) =>
      setInitialIds((ids = []) => [...ids.filter((id) => !deleted.includes(id)), ...added]),
  };
}
