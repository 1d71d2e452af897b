import { createExtendedStoreChunk, getStoreValue, useActions, useValues, watchPerson } from '@/store';
import { useSubmit } from './forms';

export interface Draft<Target> {
  text: string;
  /** What the text replies to. */
  target?: Target;
}

interface KeptDraft extends Draft<unknown> {
  /** What the text is about. */
  id: string;
}

/** Comments that a person has begun to write. They wait for them, also over a sign-out or a new start. */
export const draftsStoreChunk = createExtendedStoreChunk('drafts')({
  owner: 'person',
  initialState: { drafts: [] as KeptDraft[] },
  persist: ['drafts'],
  actions: {
    keep: (draft: KeptDraft, { drafts }) => {
      const others = drafts.filter(({ id }) => id !== draft.id);
      return { drafts: draft.text || draft.target ? [...others, draft] : others };
    },
  },
});
const { getDrafts } = draftsStoreChunk.props;

const noDraft = { text: '' };

/**
 * A comment's field. It is emptied when the text goes out, and holds it again when `post` answers no, unless the user
 * has begun another. What is written about a subject outlives the screen, and is the same wherever that is open.
 */
export function useDraft<Target>(subject: string, post: (draft: Draft<Target>) => Promise<boolean>) {
  const [drafts] = useValues([getDrafts]);
  const { keep } = useActions(draftsStoreChunk.actions);
  const find = (list: KeptDraft[]) => (list.find(({ id }) => id === subject) ?? noDraft) as Draft<Target>;
  const { text, target } = find(drafts);
  const draft: Draft<Target> = { text, target };
  const setDraft = (next: Draft<Target>) => void keep({ ...next, id: subject });

  const [send, isSending] = useSubmit(async () => {
    if (!text.trim()) return;
    const isSamePerson = watchPerson();
    setDraft(noDraft);
    if (!(await post(draft)) && isSamePerson() && !find(getStoreValue(getDrafts)).text) setDraft(draft);
  });
  return { draft, setDraft, send, isSending };
}
