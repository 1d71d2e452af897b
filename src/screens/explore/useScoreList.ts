/*
 * Loads scores page by page and adds them up into one list. Both refresh and loadMore put a new
 * request into the state, which starts the effect, and the answer updates the list and its status.
 */
import { useEffect, useState } from 'react';
import { getApi, handleError } from '@/api';
import { processUserScoresSourceData, type VLScore } from '@/legacy/VLScore';

interface ScoreList {
  scores: VLScore[];
  /** The last one that has arrived. */
  page: number;
  status: 'loading' | 'ready' | 'complete' | 'failed';
}

const requestScores = async (page: number) =>
  getApi().get<{ scores: unknown[] }>({ url: '/score/search', params: { page }, needs: ['scores'] });

/** The catalogue's scores, page by page. */
export function useScoreList() {
  const [list, setList] = useState<ScoreList>({ scores: [], page: 0, status: 'loading' });
  /** A new record asks anew, and only the latest answer counts. */
  const [request, setRequest] = useState({ page: 1 });

  useEffect(() => {
    let isLatest = true;
    const { page } = request;
    requestScores(page).then(
      (reply) => {
        const found = processUserScoresSourceData(reply.scores);
        // An empty page is what marks the end of the list.
        const status = reply.scores.length ? 'ready' : 'complete';
        if (isLatest) setList(({ scores }) => ({ scores: page === 1 ? found : [...scores, ...found], page, status }));
      },
      (error: unknown) => {
        handleError(error);
        // The page stays as it was, so after page 3 fails, loadMore asks for page 3 again.
        if (isLatest) setList((earlier) => ({ ...earlier, status: 'failed' }));
      },
    );
    // Runs before the next request's effect and on unmount, so a late answer can't add a page
    // twice or overwrite a refreshed list.
    return () => {
      isLatest = false;
    };
  }, [request]);

  function load(page: number) {
    setList((earlier) => ({ ...earlier, status: 'loading' }));
    setRequest({ page });
  }
  return { ...list, refresh: () => load(1), loadMore: () => load(list.page + 1) };
}
