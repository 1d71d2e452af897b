import { getCommentsState } from '@/legacy/commentsState';
import type { CommentList } from '@/records/commentList';
import type { RootState } from '@/store';

export const getComments = (state: RootState) => getCommentsState(state).comments;
export const getCommentsScoreId = (state: RootState) => getCommentsState(state).scoreId;
export const getCommentById = (id: number) => (state: RootState) => getComments(state).byIds[id];

/** A longer thread is folded until the user opens it. */
const mostShownReplies = 2;

export interface CommentRow {
  id: number;
  /** How many replies wait behind this comment's button. */
  foldedCount: number;
}

/** What the screen lists. The replies of a thread that was opened follow its first comment, the oldest first. */
export function getCommentRows({ ids, byIds, threads }: CommentList, openThreads: number[]): CommentRow[] {
  const listed = new Set(ids);
  return ids.flatMap((id) => {
    const threadId = byIds[id]?.threadId ?? id;
    const replies = (threads[threadId] ?? []).filter((other) => other !== threadId);
    if (replies.length <= mostShownReplies || !listed.has(threadId)) return { id, foldedCount: 0 };
    if (id !== threadId) return [];
    if (!openThreads.includes(id)) return { id, foldedCount: replies.length };
    return [id, ...replies.toSorted((a, b) => a - b)].map((shown) => ({ id: shown, foldedCount: 0 }));
  });
}
