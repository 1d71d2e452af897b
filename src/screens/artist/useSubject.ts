import { useCallback, useEffect, useState } from 'react';
import { type IsWanted, useReads } from '@/api';
import type { CatalogueInfo } from '@/legacy/commonScores';
import {
  requestSubjectInfo,
  requestSubjectScores,
  type Subject,
  type SubjectId,
} from '@/modules/explore/artistServices';
import type { VLScore } from '@/records/VLScore';
import { checkConnectionSafely } from '@/system';

interface Pages {
  scores: VLScore[];
  /** The next one to ask for. */
  page: number;
  status: 'loading' | 'refreshing' | 'ready' | 'complete' | 'failed';
}

/** An artist or a composition with its scores. Each open screen has its own, so that several can lie on one another. */
export function useSubject(subject: Subject, id: SubjectId) {
  const [info, setInfo] = useState<CatalogueInfo>();
  const [{ scores, page, status }, setPages] = useState<Pages>({ scores: [], page: 1, status: 'loading' });
  const [infoReads, pageReads] = [useReads(), useReads()];
  const setStatus = (next: Pages['status']) => setPages((held) => ({ ...held, status: next }));

  const load = useCallback(() => {
    void infoReads.newest(async (isWanted) => {
      const found = await requestSubjectInfo(subject, id).catch(() => undefined);
      if (isWanted()) setInfo((held) => found ?? held ?? {});
    });
    void pageReads.newest(async (isWanted) => {
      const found = await requestSubjectScores(subject, id, 1).catch(() => undefined);
      if (isWanted()) setPages({ scores: found?.scores ?? [], page: 2, status: found ? 'ready' : 'failed' });
    });
  }, [subject, id, infoReads, pageReads]);
  useEffect(load, [load]);

  function reload(as: 'loading' | 'refreshing') {
    if (!checkConnectionSafely()) return;
    setStatus(as);
    // One that has failed is awaited anew.
    setInfo((held) => (held?.name ? held : undefined));
    load();
  }

  /** Appends the pages from the next one on, at most so many. Answers false when one doesn't come. */
  async function readPages(most: number, isWanted: IsWanted) {
    for (let next = page; next < page + most; next++) {
      const found = await requestSubjectScores(subject, id, next).catch(() => undefined);
      if (!isWanted()) return;
      if (!found?.scores.length) {
        setStatus(found ? 'complete' : 'ready');
        return !!found;
      }
      setPages((held) => ({ scores: [...held.scores, ...found.scores], page: next + 1, status: 'ready' }));
    }
    return true;
  }

  function loadMore() {
    if (!scores.length || status === 'complete') return;
    void pageReads.nextPage((isWanted) => {
      setStatus('loading');
      return readPages(1, isWanted);
    });
  }
  const loadRemaining = () => pageReads.newest((isWanted) => readPages(Infinity, isWanted));

  return {
    info,
    scores,
    status,
    loadMore,
    loadRemaining,
    refresh: () => reload('refreshing'),
    retry: () => reload('loading'),
  };
}
