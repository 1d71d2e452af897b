/*
 * Loads the info about a subject together with the first page of its scores. Each request for page
 * 1 asks for the info again, while later pages leave it alone.
 */
import { useCallback, useState } from 'react';
import { useReads } from '@/api';
import type { CatalogueInfo } from '@/legacy/commonScores';
import {
  requestSubjectInfo,
  requestSubjectScores,
  type Subject,
  type SubjectId,
} from '@/modules/explore/artistServices';
import { useScorePages } from '@/modules/scoreList/useScorePages';

/** An artist or a composition with its scores. */
export function useSubject(subject: Subject, id: SubjectId) {
  const [info, setInfo] = useState<CatalogueInfo>();
  const reads = useReads();

  const requestPage = useCallback(
    (page: number) => {
      if (page === 1)
        void reads.newest(async (isWanted) => {
          // One that has failed is awaited anew.
          setInfo((held) => (held?.name ? held : undefined));
          const found = await requestSubjectInfo(subject, id).catch(() => undefined);
          // A failed reload keeps the info already held. Without any, the empty object marks the
          // failure, as opposed to undefined while loading.
          if (isWanted()) setInfo((held) => found ?? held ?? {});
        });
      return requestSubjectScores(subject, id, page);
    },
    [subject, id, reads],
  );
  return { info, ...useScorePages(requestPage) };
}
