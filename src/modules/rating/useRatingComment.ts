import { useState } from 'react';
import { useStoredDraft } from '@/api';
import type { RatingComment } from './rateScore';

/** Manages the comment on a rating. An unsent one is restored when a rating form for the same score opens. */
export function useRatingComment(scoreId: number) {
  const { key, draft, setDraft } = useStoredDraft(`rating ${scoreId}`);
  const [sentComment, setSentComment] = useState<RatingComment>();
  const comment: RatingComment = sentComment ?? { text: draft.text, key };

  function setComment(text: string) {
    setSentComment(undefined);
    setDraft({ text });
  }
  /** Deletes the draft after sending, unless the user has changed it. With `staysVisible`, the form still shows it. */
  function clearDraft({ staysVisible }: { staysVisible: boolean }) {
    if (staysVisible) setSentComment(comment);
    setDraft((current) => (current.text === comment.text ? { text: '' } : current));
  }
  return { comment, setComment, clearDraft };
}
