import { useEffect, useRef, useState } from 'react';
import { createModuleState, watchPerson } from '@/store';

/** Sends a form once, however fast it is pressed: presses do nothing until `send` has ended. */
export function useSubmit<Args extends unknown[]>(send: (...args: Args) => Promise<unknown>) {
  const [isSending, setIsSending] = useState(false);
  // Two presses can come before the next render.
  const isLocked = useRef(false);

  function submit(...args: Args) {
    if (isLocked.current) return;
    isLocked.current = true;
    setIsSending(true);
    void send(...args).finally(() => {
      isLocked.current = false;
      setIsSending(false);
    });
  }
  return [submit, isSending] as const;
}

export interface Draft<Target> {
  text: string;
  /** What the text replies to. */
  target?: Target;
}

const kept = createModuleState('person', () => ({ drafts: new Map<string, Draft<unknown>>() }));

/**
 * A comment's field. It is emptied when the text goes out, and holds it again when `post` answers no, unless the user
 * has begun another. What is written about a subject outlives the screen.
 */
export function useDraft<Target>(subject: string, post: (draft: Draft<Target>) => Promise<boolean>) {
  const [draft, setDraft] = useState(() => (kept.drafts.get(subject) ?? { text: '' }) as Draft<Target>);
  useEffect(() => void kept.drafts.set(subject, draft), [subject, draft]);

  const [send, isSending] = useSubmit(async () => {
    if (!draft.text.trim()) return;
    const isSamePerson = watchPerson();
    setDraft({ text: '' });
    if ((await post(draft)) || !isSamePerson()) return;
    setDraft((current) => (current.text ? current : draft));
    // The screen may have closed meanwhile.
    if (!kept.drafts.get(subject)?.text) kept.drafts.set(subject, draft);
  });
  return { draft, setDraft, send, isSending };
}
