/*
 * Holds the pages of a score list in one state object and loads the first, the next or all
 * remaining pages. Requests go through `readTracker`, and their results are applied only while
 * `isCurrent` holds, so a late answer can't overwrite a newer list. Scores removed elsewhere are
 * dropped during rendering.
 */
import { useCallback, useEffect, useState } from 'react';
import { type IsCurrent, useReadTracker } from '@/api';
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
 * `requestPage`: a new function starts over with the first page.
 */
export function useScorePages(requestPage: (page: number) => Promise<{ scores: VLScore[] }>) {
  const [{ scores, page, status }, setPages] = useState<Pages>({ scores: [], page: 1, status: 'loading' });
  const [removedIds] = useValues([getRemovedScoreIds]);
  const remainingScores = scores.filter(({ id }) => !removedIds.includes(id));
  // Setting state while rendering makes React render again at once. It stops there, because the
  // lengths are then equal. `page` moves back too, since deletions shift the later pages and the
  // next request would skip scores.
  if (remainingScores.length < scores.length)
    setPages((current) => ({
      ...current,
      scores: remainingScores,
      page: countWholePages(page - 1, remainingScores) + 1,
    }));
  const readTracker = useReadTracker();
  const setStatus = (newStatus: Pages['status']) => setPages((current) => ({ ...current, status: newStatus }));

  const loadFirstPage = useCallback(() => {
    void readTracker.runLatest(async (isCurrent) => {
      // Undefined marks a failure, as opposed to a page without scores.
      const result = await requestPage(1).catch(() => undefined);
      if (isCurrent()) setPages({ scores: result?.scores ?? [], page: 2, status: result ? 'ready' : 'failed' });
    });
  }, [requestPage, readTracker]);
  useEffect(loadFirstPage, [loadFirstPage]);

  async function reload(newStatus: 'loading' | 'refreshing') {
    // Without a connection, the current list and status stay as they are.
    if (!(await checkConnectionSafely())) return;
    setStatus(newStatus);
    loadFirstPage();
  }

  /** Appends up to `maxPages` further pages. Resolves to false if one can't be loaded. */
  async function loadNextPages(maxPages: number, isCurrent: IsCurrent) {
    // `page` keeps its value from the render, so the loop's bounds don't move. With `Infinity`,
    // only an empty page, a failure or a newer request ends it.
    for (let nextPage = page; nextPage < page + maxPages; nextPage++) {
      const result = await requestPage(nextPage).catch(() => undefined);
      if (!isCurrent()) return;
      if (!result?.scores.length) {
        // An empty page is the end of the list. After a failure, "ready" lets `loadMore` request
        // the same page again.
        setStatus(result ? 'complete' : 'ready');
        return !!result;
      }
      setPages((current) => ({
        scores: [...current.scores, ...getNewItems(result.scores, current.scores)],
        page: nextPage + 1,
        status: 'ready',
      }));
    }
    return true;
  }

  function loadMore() {
    if (!scores.length || status === 'complete') return;
    void readTracker.nextPage((isCurrent) => {
      setStatus('loading');
      return loadNextPages(1, isCurrent);
    });
  }

  return {
    scores,
    status,
    loadMore,
    loadRemaining: () => readTracker.runLatest((isCurrent) => loadNextPages(Infinity, isCurrent)),
    refresh: () => void reload('refreshing'),
    retry: () => void reload('loading'),
  };
}
