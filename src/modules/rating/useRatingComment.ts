import { useState } from 'react';
import { useStoredDraft } from '@/api';
import type { RatingComment } from './rateScore';

/** What the user writes of a score with their stars. It waits for the next time that a form opens for that. */
export function useRatingComment(scoreId: number) {
  const { key, draft, write: keep } = useStoredDraft(`rating ${scoreId}`);
  const [sent, setSent] = useState<RatingComment>();
  const comment: RatingComment = sent ?? { text: draft.text, key };

  function write(text: string) {
    setSent(undefined);
    keep({ text });
  }
  /** Once it has been sent. Other words may wait there by then. */
  function forget({ staysInSight }: { staysInSight: boolean }) {
    if (staysInSight) setSent(comment);
    keep((now) => (now.text === comment.text ? { text: '' } : now));
  }
  return { comment, write, forget };
}
