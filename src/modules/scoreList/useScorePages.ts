import { useCallback, useEffect, useState } from 'react';
import { type IsWanted, useReadTracker } from '@/api';
import { getRemovedScoreIds } from '@/legacy/commonScores';
import { countWholePages, getNewItems } from '@/records/pagedList';
import type { VLScore } from '@/records/VLScore';
import { useValues } from '@/store';
import { checkConnectionSafely } from '@/system';

interface Pages {
  scores: VLScore[];
  /** Number of the next page to load. */
  page: number;
  status: 'loading' | 'refreshing' | 'ready' | 'complete' | 'failed';
}

/**
 * Loads scores page by page for a `SectionedScoreList`. Each screen has its own pages, so several can be open. Memoize
 * `request`: a new function starts over with the first page.
 */
export function useScorePages(request: (page: number) => Promise<{ scores: VLScore[] }>) {
  const [{ scores, page, status }, setPages] = useState<Pages>({ scores: [], page: 1, status: 'loading' });
  const [droppedScores] = useValues([getRemovedScoreIds]);
  const kept = scores.filter(({ id }) => !droppedScores.includes(id));
  if (kept.length < scores.length)
    setPages((held) => ({ ...held, scores: kept, page: countWholePages(page - 1, kept) + 1 }));
  const reads = useReadTracker();
  const setStatus = (next: Pages['status']) => setPages((held) => ({ ...held, status: next }));

  const load = useCallback(() => {
    void reads.newest(async (isWanted) => {
      const found = await request(1).catch(() => undefined);
      if (isWanted()) setPages({ scores: found?.scores ?? [], page: 2, status: found ? 'ready' : 'failed' });
    });
  }, [request, reads]);
  useEffect(load, [load]);

  function reload(as: 'loading' | 'refreshing') {
    if (!checkConnectionSafely()) return;
    setStatus(as);
    load();
  }

  /** Appends up to `most` further pages. Resolves to false if one can't be loaded. */
  async function readPages(most: number, isWanted: IsWanted) {
    for (let next = page; next < page + most; next++) {
      const found = await request(next).catch(() => undefined);
      if (!isWanted()) return;
      if (!found?.scores.length) {
        setStatus(found ? 'complete' : 'ready');
        return !!found;
      }
      setPages((held) => ({
        scores: [...held.scores, ...getNewItems(found.scores, held.scores)],
        page: next + 1,
        status: 'ready',
      }));
    }
    return true;
  }

  function loadMore() {
    if (!scores.length || status === 'complete') return;
    void reads.nextPage((isWanted) => {
      setStatus('loading');
      return readPages(1, isWanted);
    });
  }

  return {
    scores,
    status,
    loadMore,
    loadRemaining: () => reads.newest((isWanted) => readPages(Infinity, isWanted)),
    refresh: () => reload('refreshing'),
    retry: () => reload('loading'),
  };
}
