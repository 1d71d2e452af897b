import { getCommentsState } from '@/legacy/commentsState';
import type { CommentList } from '@/records/commentList';
import type { RootState } from '@/store';

export const getComments = (state: RootState) => getCommentsState(state).comments;
export const getCommentsScoreId = (state: RootState) => getCommentsState(state).scoreId;
export const getCommentById = (id: number) => (state: RootState) => getComments(state).byIds[id];

/** Threads with more replies than this are collapsed until the user opens them. */
const maxShownReplies = 2;

export interface CommentRow {
  id: number;
  /** Number of replies that are collapsed below this comment. */
  hiddenReplyCount: number;
}

/** Returns the rows of the comments screen. When a collapsed thread is opened, its replies are listed oldest first. */
export function getCommentRows({ ids, byIds, threads }: CommentList, openThreads: number[]): CommentRow[] {
  const listedIds = new Set(ids);
  return ids.flatMap((id) => {
    const threadId = byIds[id]?.threadId ?? id;
    const replies = (threads[threadId] ?? []).filter((replyId) => replyId !== threadId);
    if (replies.length <= maxShownReplies || !listedIds.has(threadId)) return { id, hiddenReplyCount: 0 };
    if (id !== threadId) return [];
    if (!openThreads.includes(id)) return { id, hiddenReplyCount: replies.length };
    return [id, ...replies.toSorted((a, b) => a - b)].map((commentId) => ({ id: commentId, hiddenReplyCount: 0 }));
  });
}
