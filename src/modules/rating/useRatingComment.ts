import { useState } from 'react';
import { createModuleState } from '@/store';
import { writeComment } from './rateScore';

const written = createModuleState('person', () => ({
  /** What is written of a score, by its id, but not sent: it waits for the next time that a form opens for it. */
  drafts: {} as Record<number, ReturnType<typeof writeComment>>,
}));

/** What the user writes of a score with their stars. */
export function useRatingComment(scoreId: number) {
  const [comment, setComment] = useState(() => written.drafts[scoreId] ?? writeComment(''));

  function write(text: string) {
    const draft = writeComment(text);
    written.drafts[scoreId] = draft;
    setComment(draft);
  }
  /** Once it has been sent. In this form it stays in sight. */
  function forget() {
    delete written.drafts[scoreId];
  }
  return { comment, write, forget };
}
