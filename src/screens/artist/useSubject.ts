import { useCallback, useEffect, useState } from 'react';
import { useReads } from '@/api';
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

  function loadMore() {
    if (!scores.length || status === 'complete') return;
    void pageReads.nextPage(async (isWanted) => {
      setStatus('loading');
      const found = await requestSubjectScores(subject, id, page).catch(() => undefined);
      if (!isWanted()) return;
      if (!found?.scores.length) return setStatus(found ? 'complete' : 'ready');
      setPages({ scores: [...scores, ...found.scores], page: page + 1, status: 'ready' });
    });
  }

  return { info, scores, status, loadMore, refresh: () => reload('refreshing'), retry: () => reload('loading') };
}
