/** A comment, as returned by the service. */
export interface ApiComment {
  id: number | string;
  /** Path of the comment: "a/" starts a thread, "a.b/" is a reply to it, and "a.b.c/" is a reply to that reply. */
  thread: string;
  body: string;
  date_created: number | string;
  score_id: number | string;
  likes_count: number | string;
  user?: CommentAuthor | null;
}

export interface CommentAuthor {
  id?: number;
  name?: string;
  image?: string | null;
}

export interface CommentsReply {
  comments: ApiComment[];
  /** Ids of the comments that the signed-in user likes. */
  already_liked?: (number | string)[] | null;
}

export interface ScoreComment {
  id: number;
  /** In seconds. */
  dateCreatedAt: number;
  scoreId: number;
  text: string;
  likesCount: number;
  user: CommentAuthor;
  /** Not set for a comment that the user has just sent. */
  isLiked?: boolean;
  isReply: boolean;
  /** Id of the first comment in the thread. */
  threadId: number;
}

export interface CommentList {
  /** Ids of all comments, in the service's order. */
  ids: number[];
  byIds: Record<number, ScoreComment>;
  /** Ids of the comments in each thread, by the id of its first comment. */
  threads: Record<number, number[]>;
}

export const defaultComments: CommentList = { ids: [], byIds: {}, threads: {} };

const readComment = (comment: ApiComment, threadId: number, isLiked?: boolean): ScoreComment => ({
  id: Number(comment.id),
  dateCreatedAt: Number(comment.date_created),
  scoreId: Number(comment.score_id),
  text: String(comment.body),
  likesCount: Number(comment.likes_count),
  user: { ...comment.user },
  ...(isLiked !== undefined && { isLiked }),
  isReply: comment.thread.includes('.'),
  threadId,
});

/** Groups a page of comments into threads. A reply whose thread started on another page gets a thread of its own. */
export function processResponseComments({ comments, already_liked }: CommentsReply): CommentList {
  const idByThreadPath = new Map(comments.map(({ thread, id }) => [thread, Number(id)]));
  const likedIds = new Set(already_liked?.map(Number));
  const list: CommentList = { ids: [], byIds: {}, threads: {} };
  for (const comment of comments) {
    const id = Number(comment.id);
    const threadId = idByThreadPath.get(`${comment.thread.split('.')[0]}/`) ?? id;
    list.ids.push(id);
    list.byIds[id] = readComment(comment, threadId, likedIds.has(id));
    (list.threads[threadId] ??= []).push(id);
  }
  return list;
}

/** Merges two pages. A thread that is on both pages is taken from the later one. */
export function mergeComments(earlierPage: CommentList, laterPage: CommentList): CommentList {
  const isReplaced = (id: number) => id in laterPage.byIds || earlierPage.byIds[id]!.threadId in laterPage.threads;
  return {
    ids: [...earlierPage.ids.filter((id) => !isReplaced(id)), ...laterPage.ids],
    byIds: { ...earlierPage.byIds, ...laterPage.byIds },
    threads: { ...earlierPage.threads, ...laterPage.threads },
  };
}

export const countThreads = ({ ids, byIds }: CommentList) => ids.filter((id) => !byIds[id]!.isReply).length;

/** Inserts the id of a comment after the id of the comment that it replies to. A new thread comes first. */
function insertAfter(ids: number[], parentId: number | undefined, id: number) {
  const index = parentId === undefined ? 0 : ids.indexOf(parentId) + 1;
  return ids.toSpliced(index, 0, id);
}

function findThreadId(threads: CommentList['threads'], id: number | undefined) {
  if (id === undefined || threads[id]) return id;
  const threadEntry = Object.entries(threads).find(([, ids]) => ids.includes(id));
  return threadEntry && Number(threadEntry[0]);
}

/** Adds a comment that the user has just sent, or updates it if a reload has already added it. */
export function addResponseComment(comment: ApiComment, parentId: number | undefined, list: CommentList): CommentList {
  const id = Number(comment.id);
  const existingComment = list.ids.includes(id) && list.byIds[id];
  if (existingComment)
    return insertCommentById(readComment(comment, existingComment.threadId, existingComment.isLiked), list);
  const threadId = findThreadId(list.threads, parentId) ?? id;
  return {
    ids: insertAfter(list.ids, parentId, id),
    byIds: { ...list.byIds, [id]: readComment(comment, threadId) },
    threads: { ...list.threads, [threadId]: insertAfter(list.threads[threadId] ?? [], parentId, id) },
  };
}

/** Returns the ids without `id`. */
export const filterCommentsById = (ids: number[], id: number) => ids.filter((otherId) => otherId !== id);

/** Removes a comment from the lists, but keeps its record for components that still render it. */
export function removeCommentById(id: number, list: CommentList): CommentList {
  const comment = list.byIds[id];
  if (!comment) return list;
  const { threadId } = comment;
  return {
    ...list,
    ids: filterCommentsById(list.ids, id),
    threads: { ...list.threads, [threadId]: filterCommentsById(list.threads[threadId] ?? [], id) },
  };
}

export const insertCommentById = (comment: ScoreComment, list: CommentList): CommentList => ({
  ...list,
  byIds: { ...list.byIds, [comment.id]: comment },
});

export const getCommentById = (id: number, list: CommentList) => list.byIds[id];

/** Threads with more replies than this are collapsed until the user opens them. */
const maxShownReplies = 2;

export interface CommentRow {
  id: number;
  /** Number of replies that are collapsed below this comment. */
  hiddenReplyCount: number;
}

/** Returns the rows of the comments screen. When a collapsed thread is opened, its replies are listed oldest first. */
export function getCommentRows({ ids, byIds, threads }: CommentList, openThreadIds: number[]): CommentRow[] {
  const idSet = new Set(ids);
  return ids.flatMap((id) => {
    const threadId = byIds[id]?.threadId ?? id;
    const replies = (threads[threadId] ?? []).filter((replyId) => replyId !== threadId);
    if (replies.length <= maxShownReplies || !idSet.has(threadId)) return { id, hiddenReplyCount: 0 };
    if (id !== threadId) return [];
    if (!openThreadIds.includes(id)) return { id, hiddenReplyCount: replies.length };
    return [id, ...replies.toSorted((a, b) => a - b)].map((commentId) => ({ id: commentId, hiddenReplyCount: 0 }));
  });
}
