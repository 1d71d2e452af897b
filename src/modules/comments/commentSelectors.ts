import { getCommentsState } from '@/legacy/commentsState';
import type { CommentList } from '@/records/commentList';
import type { RootState } from '@/store';

export const getComments = (state: RootState) => getCommentsState(state).comments;
export const getCommentsScoreId = (state: RootState) => getCommentsState(state).scoreId;
export const getCommentById = (id: number) => (state: RootState) => getComments(state).byIds[id];

/** Threads with more replies than this are collapsed until the user opens them. */
const mostShownReplies = 2;

export interface CommentRow {
  id: number;
  /** Number of replies that are collapsed below this comment. */
  foldedCount: number;
}

/** Returns the rows of the comments screen. When a collapsed thread is opened, its replies are listed oldest first. */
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
