import { useEffect, useState } from 'react';
import { useLoadStatus } from '@/api';
import type { SetChanges } from '@/modules/sets/setChanges';
import { fetchScoreSetIds } from '@/modules/sets/setServices';
import { sendMessage } from '@/reporting';

/** Manages which sets are checked: at first those that contain the score, then those that the user selects. */
export function useSelectedSets(scoreId?: number) {
  const [initialIds, setInitialIds] = useState<number[]>();
  const [selectedIds, setSelectedIds] = useState<number[]>([]);

  const { load, isLoading, hasFailed } = useLoadStatus(async (isCurrent) => {
    const ids = scoreId ? await fetchScoreSetIds(scoreId).catch((error) => sendMessage('fetchScoreSetIds', error)) : [];
    if (!ids) return false;
    if (!isCurrent()) return;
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
      setSelectedIds((ids) => (ids.includes(id) ? ids.filter((selectedId) => selectedId !== id) : [...ids, id])),
    changes: {
      deleted: initialIds?.filter((id) => !selectedIds.includes(id)) ?? [],
      added: selectedIds.filter((id) => !initialIds?.includes(id)),
    },
    /** Call this with the saved changes, so that `changes` no longer contains them. */
    markAsSaved: ({ deleted, added }: SetChanges) =>
      setInitialIds((ids = []) => [...ids.filter((id) => !deleted.includes(id)), ...added]),
  };
}
