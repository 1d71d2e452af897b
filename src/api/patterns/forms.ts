import { useRef, useState } from 'react';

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

/**
 * A comment's field. It is emptied when the text goes out, and holds it again when `post` answers no, unless the user
 * has begun another.
 */
export function useDraft<Target>(post: (draft: Draft<Target>) => Promise<boolean>) {
  const [draft, setDraft] = useState<Draft<Target>>({ text: '' });
  const [send, isSending] = useSubmit(async () => {
    if (!draft.text.trim()) return;
    setDraft({ text: '' });
    if (!(await post(draft))) setDraft((current) => (current.text ? current : draft));
  });
  return { draft, setDraft, send, isSending };
}
