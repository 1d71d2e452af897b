import { useState } from 'react';
import { useStoredDraft } from '@/api';
import type { RatingComment } from './rateScore';

/** Manages the comment on a rating. An unsent one is restored when a rating form for the same score opens. */
export function useRatingComment(scoreId: number) {
  const { key, draft, write: keep } = useStoredDraft(`rating ${scoreId}`);
  const [sent, setSent] = useState<RatingComment>();
  const comment: RatingComment = sent ?? { text: draft.text, key };

  function write(text: string) {
    setSent(undefined);
    keep({ text });
  }
  /** Deletes the draft after sending, unless the user has changed it. With `staysInSight`, the text stays visible. */
  function forget({ staysInSight }: { staysInSight: boolean }) {
    if (staysInSight) setSent(comment);
    keep((now) => (now.text === comment.text ? { text: '' } : now));
  }
  return { comment, write, forget };
}
