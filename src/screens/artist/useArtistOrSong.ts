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

/** What is told of an artist or a composition: nothing while it's awaited, an empty record once that has failed. */
function useInfo(subject: Subject, id: SubjectId) {
  const [info, setInfo] = useState<CatalogueInfo>();
  const reads = useReadTracker();
  const loadInfo = useCallback(() => {
    void reads.newest(async (isWanted) => {
      // One that has failed is awaited anew.
      setInfo((held) => (held?.name ? held : undefined));
      const found = await requestArtistOrSongInfo(subject, id).catch(() => undefined);
      if (isWanted()) setInfo((held) => found ?? held ?? {});
    });
  }, [subject, id, reads]);
  useEffect(loadInfo, [loadInfo]);
  return { info, loadInfo };
}

/** An artist or a composition with its scores. Whoever asks for these again asks for both. */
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
