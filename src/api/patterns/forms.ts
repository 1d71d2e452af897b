import { useRef, useState, useSyncExternalStore } from 'react';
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
const { watchers } = createModuleState('device', () => ({ watchers: new Set<() => void>() }));

function watch(watcher: () => void) {
  watchers.add(watcher);
  return () => void watchers.delete(watcher);
}
const noDraft = { text: '' };

/**
 * A comment's field. It is emptied when the text goes out, and holds it again when `post` answers no, unless the user
 * has begun another. What is written about a subject outlives the screen, and is the same wherever that is open.
 */
export function useDraft<Target>(subject: string, post: (draft: Draft<Target>) => Promise<boolean>) {
  const read = () => (kept.drafts.get(subject) ?? noDraft) as Draft<Target>;
  const draft = useSyncExternalStore(watch, read);
  function setDraft(next: Draft<Target>) {
    kept.drafts.set(subject, next);
    watchers.forEach((tell) => tell());
  }

  const [send, isSending] = useSubmit(async () => {
    if (!draft.text.trim()) return;
    const isSamePerson = watchPerson();
    setDraft(noDraft);
    if (!(await post(draft)) && isSamePerson() && !read().text) setDraft(draft);
  });
  return { draft, setDraft, send, isSending };
}
