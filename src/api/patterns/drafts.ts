import { createUUID } from '@platform';
import { createExtendedStoreChunk, getStoreValue, useActions, useValues } from '@/store';
import { useSubmit } from './forms';

export interface Draft<Target> {
  text: string;
  /** What the text replies to. */
  target?: Target;
}

interface KeptDraft extends Draft<unknown> {
  id: string;
  /** What the text is about. Earlier versions kept one draft for each subject, with the subject as its id. */
  subject?: string;
}

const initialState = { drafts: [] as KeptDraft[], idsUnderWay: [] as string[] };

/** The newest that isn't on its way. */
const findWaiting = ({ drafts, idsUnderWay }: typeof initialState, subject: string) =>
  drafts.findLast((draft) => (draft.subject ?? draft.id) === subject && !idsUnderWay.includes(draft.id));

/**
 * Comments that a person has begun to write, and those that the service hasn't taken yet. They wait for their writer, also
 * over a sign-out or a new start.
 */
export const draftsStoreChunk = createExtendedStoreChunk('drafts')({
  owner: 'person',
  initialState,
  persist: ['drafts'],
  actions: {
    keep({ subject, ...draft }: KeptDraft & { subject: string }, state) {
      const waiting = findWaiting(state, subject);
      const index = waiting ? state.drafts.indexOf(waiting) : state.drafts.length;
      // What is written into an empty field, or to somebody else, is written anew.
      const id = waiting?.text && waiting.target === draft.target ? waiting.id : draft.id;
      const kept = draft.text || draft.target ? [{ ...draft, subject, id }] : [];
      return { drafts: state.drafts.toSpliced(index, 1, ...kept) };
    },
    startSending: (sentId: string, { idsUnderWay }) => ({ idsUnderWay: [...idsUnderWay, sentId] }),
    endSending: ({ sentId, isTaken }: { sentId: string; isTaken: boolean }, { drafts, idsUnderWay }) => ({
      drafts: isTaken ? drafts.filter(({ id }) => id !== sentId) : drafts,
      idsUnderWay: idsUnderWay.filter((id) => id !== sentId),
    }),
  },
});
const { getRoot } = draftsStoreChunk;

function readDraft<Target>(state: typeof initialState, subject: string) {
  const { id: key, text = '', target } = findWaiting(state, subject) ?? {};
  return { key, draft: { text, target } as Draft<Target> };
}

/**
 * What a person writes about a subject. It is the same wherever that is open, and waits until it's emptied. What is made of
 * it has the key.
 */
export function useWords<Target = never>(subject: string) {
  const [drafts] = useValues([getRoot]);
  const { keep } = useActions(draftsStoreChunk.actions);
  /**
   * Takes a function for a change that a guest signs in for first. It gets the words that wait once it runs: those in `draft`
   * are from before the sign-in.
   */
  function write(next: Draft<Target> | ((now: Draft<Target>) => Draft<Target>)) {
    const words = typeof next === 'function' ? next(readDraft<Target>(getStoreValue(getRoot), subject).draft) : next;
    keep({ ...words, subject, id: createUUID() });
  }
  return { ...readDraft<Target>(drafts, subject), write };
}

/**
 * A comment's field. It looks empty while its text is on its way, and holds it again when `post` answers no; what the user
 * has begun meanwhile comes first. What is written about a subject is the same wherever that is open. `key` goes out with
 * the text.
 */
export function useDraft<Target>(subject: string, post: (draft: Draft<Target> & { key: string }) => Promise<boolean>) {
  const { key, draft, write: setDraft } = useWords<Target>(subject);
  const { startSending, endSending } = useActions(draftsStoreChunk.actions);

  const [send, isSending] = useSubmit(async () => {
    if (!key || !draft.text.trim()) return;
    startSending(key);
    let isTaken = false;
    try {
      isTaken = await post({ ...draft, key });
    } finally {
      endSending({ sentId: key, isTaken });
    }
  });
  return { draft, setDraft, send, isSending };
}
