import { useCallback, useEffect, useState } from 'react';
import { useReadTracker } from '@/api';
import type { CatalogueInfo } from '@/legacy/commonScores';
import {
  requestArtistOrSongInfo,
  requestArtistOrSongScores,
  type Subject,
  type SubjectId,
} from '@/modules/explore/artistServices';
import { useScorePages } from '@/modules/scoreList/useScorePages';

/** Loads info about an artist or a composition. It's undefined until it loads, and an empty object if that fails. */
function useInfo(subject: Subject, id: SubjectId) {
  const [info, setInfo] = useState<CatalogueInfo>();
  const reads = useReadTracker();
  const loadInfo = useCallback(() => {
    void reads.newest(async (isWanted) => {
      // Keep the info during a reload, but clear the empty object of a failed load.
      setInfo((held) => (held?.name ? held : undefined));
      const found = await requestArtistOrSongInfo(subject, id).catch(() => undefined);
      if (isWanted()) setInfo((held) => found ?? held ?? {});
    });
  }, [subject, id, reads]);
  useEffect(loadInfo, [loadInfo]);
  return { info, loadInfo };
}

/** Loads an artist or a composition with its scores. `refresh` and `retry` reload both. */
export function useArtistOrSong(subject: Subject, id: SubjectId) {
  const { info, loadInfo } = useInfo(subject, id);
  const requestPage = useCallback((page: number) => requestArtistOrSongScores(subject, id, page), [subject, id]);
  const { refresh, retry, ...pages } = useScorePages(requestPage);
  const withInfo = (load: () => void) => () => {
    loadInfo();
    load();
  };
  return { info, ...pages, refresh: withInfo(refresh), retry: withInfo(retry) };
}
