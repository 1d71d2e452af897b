import { useCallback, useEffect, useMemo, useState } from 'react';
import { useReadTracker } from '@/api';
import type { CatalogueInfo } from '@/legacy/commonScores';
import {
  requestArtistOrSongInfo,
  requestArtistOrSongScores,
  type Subject,
  type SubjectId,
} from '@/modules/explore/artistServices';
import { useLoadAllPages } from '@/modules/scoreList/useLoadAllPages';
import { useScorePages } from '@/modules/scoreList/useScorePages';
import { usePerScreenSearchTerm } from '@/modules/search/usePerScreenSearchTerm';
import { legacyUtils } from '@/records/legacyUtils';

/** Loads info about an artist or a composition. It's undefined until it loads, and an empty object if that fails. */
function useInfo(subject: Subject, id: SubjectId) {
  const [info, setInfo] = useState<CatalogueInfo>();
  const readTracker = useReadTracker();
  const loadInfo = useCallback(() => {
    void readTracker.runLatest(async (isCurrent) => {
      // Keep the info during a reload, but clear the empty object of a failed load.
      setInfo((current) => (current?.name ? current : undefined));
      const newInfo = await requestArtistOrSongInfo(subject, id).catch(() => undefined);
      if (isCurrent()) setInfo((current) => newInfo ?? current ?? {});
    });
  }, [subject, id, readTracker]);
  useEffect(loadInfo, [loadInfo]);
  return { info, loadInfo };
}

/** Loads an artist or a composition with its scores, and filters them by the title that the user searches for. */
export function useArtistOrSong(subject: Subject, id: SubjectId) {
  const { info, loadInfo } = useInfo(subject, id);
  const requestPage = useCallback((page: number) => requestArtistOrSongScores(subject, id, page), [subject, id]);
  const { scores, status, loadMore, loadRemaining, refresh, retry } = useScorePages(requestPage);
  const [query, setQuery] = usePerScreenSearchTerm(subject);
  const filteredScores = useMemo(() => (query ? legacyUtils.searchScores(scores, query) : scores), [scores, query]);
  const searchStatusView = useLoadAllPages({
    isNeeded: !!query,
    isComplete: status === 'complete',
    isLoading: status !== 'ready',
    loadRemaining,
  });
  const withInfoReload = (load: () => void) => () => {
    loadInfo();
    load();
  };
  return {
    info,
    scores: filteredScores,
    searchStatusView,
    searchFieldProps: { moduleKey: subject, onChangeText: setQuery, clearInputValue: () => setQuery('') },
    status,
    loadMore: searchStatusView ? undefined : loadMore,
    loadInfo,
    refresh: withInfoReload(refresh),
    retry: withInfoReload(retry),
  };
}
