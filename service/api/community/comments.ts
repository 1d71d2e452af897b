/*
 * Lists, adds, edits and deletes the comments on a score. The position of a comment is its place,
 * a path of numbers: 46 is a thread, 46.1 its first reply and 46.1.1 a reply to that. New places
 * come from the highest number in use, and the list is sorted by comparing paths. Lookups go
 * through findScore or findComment with the viewer, so comments on scores hidden from the viewer
 * are reported as not found.
 */
import { getUnixTime } from '../../clock';
import { queryRows, toSqlList, db, queryFirstRow, executeUpdate } from '../../database/database';
import type { Comment } from '../../database/schema';
import { forbidden, notFound } from '../../http/errorResponses';
import { done, createIdempotentId } from '../../http/idempotency';
import { type Viewer, getCurrentUserId, paginate, createRouter, requireUser } from '../../http/request';
import { findScore, toCommentReply, getVisibleScores } from '../objects';
import { checkTextQuota, readCommentText } from '../textLimits';
import { addFeedEntry } from './feed';

export const commentRoutes = createRouter();

/**
 * Returns a query that hasn't run yet. Callers extend it in several ways, which works because each
 * step creates a new query and leaves this one unchanged.
 */
const selectComments = (scoreId: number) => db.selectFrom('comments').selectAll().where('score', '=', scoreId);

/** Sorts threads from newest to oldest. Replies come below the comment that they belong to, also newest first. */
function compareReadingOrder(a: Comment, b: Comment): number {
  // Compares the first number that differs, as a number, so that 10 counts as newer than 9. If
  // there is none, a is the ancestor of b and comes first. If b is the ancestor, its missing
  // number counts as infinity and puts b first. So 46.2 comes before 46.1, and 46 before both.
  const [aPath, bPath] = [a.place.split('.'), b.place.split('.')];
  const differenceIndex = aPath.findIndex((number, i) => number !== bPath[i]);
  return differenceIndex < 0 ? -1 : Number(bPath[differenceIndex] ?? Infinity) - Number(aPath[differenceIndex]);
}

export function findComment(id: number, viewer: Viewer): Comment {
  const comment = queryFirstRow(db.selectFrom('comments').selectAll().where('id', '=', id));
  if (!comment || !getVisibleScores(viewer, [comment.score]).length) throw notFound('Comment');
  return comment;
}

commentRoutes.get('/score/comment', (c) => {
  const scoreComments = selectComments(findScore(c.var.params.id('score_id'), c.var).id);
  // Pages are counted in threads, not comments, so a thread is never split between two pages.
  const topLevelComments = scoreComments.where('isAnswer', '=', 0).clearSelect().select('thread');
  const threads = paginate(c, topLevelComments.orderBy('thread', 'desc'), 20, 20).items;
  const comments = queryRows(scoreComments.where('thread', 'in', toSqlList(threads.map(({ thread }) => thread)))).sort(
    compareReadingOrder,
  );
  const ids = comments.map(({ id }) => id);
  const ownLikes = db.selectFrom('commentLikes').select('comment').where('user', '=', getCurrentUserId(c.var));
  const likedIds = new Set(queryRows(ownLikes.where('comment', 'in', toSqlList(ids))).map(({ comment }) => comment));
  return c.json({
    comments: comments.map((comment) => toCommentReply(comment, c.var)),
    already_liked: ids.filter((id) => likedIds.has(id)),
  });
});

/** Returns the `place` of a new thread: the next free number. */
function getNextThreadPlace(scoreId: number): string {
  // The first comment on a score gets 1. If the highest thread is 45, the next one is 46.
  const row = queryFirstRow(selectComments(scoreId).orderBy('thread', 'desc').limit(1));
  return String(1 + (row?.thread ?? 0));
}

/** Returns the `place` of a new reply to a comment, after all earlier replies. */
function getNextReplyPlace({ score, thread, place }: Comment): string {
  // The slash directly follows the dot in ASCII, so this range contains exactly the places that
  // start with the parent's place and a dot. For 46.1 it includes 46.1.1 and deeper replies, but
  // not 46.10.
  const replies = selectComments(score)
    .where('thread', '=', thread)
    .where('place', '>', `${place}.`)
    .where('place', '<', `${place}/`);
  const numbers = queryRows(replies).map((reply) => Number.parseInt(reply.place.slice(place.length + 1)));
  return `${place}.${Math.max(0, ...numbers) + 1}`;
}

commentRoutes.post('/score/comment', (c) => {
  const user = requireUser(c);
  const { params } = c.var;
  const body = readCommentText(params);
  const score = findScore(params.id('score_id'), c.var);
  const parentComment = params.text('parent_id') ? findComment(params.id('parent_id'), c.var) : undefined;
  // The place is derived from the parent, so a parent on another score would put the reply into a
  // thread that doesn't exist here.
  if (parentComment && parentComment.score !== score.id) throw notFound('Comment');

  const scoreComments = selectComments(score.id);
  // If the id already belongs to a comment on this score, the request changes its text. The
  // comment then keeps its place, and nobody is notified again.
  const id = createIdempotentId(c, scoreComments);
  const existingComment = queryFirstRow(scoreComments.where('id', '=', id));
  // An existing comment determines the thread even without a parent. A new thread has neither, so
  // no thread query is passed to the quota check.
  const commentInThread = existingComment ?? parentComment;
  checkTextQuota(
    { id, author: user.id, body },
    scoreComments,
    commentInThread && scoreComments.where('thread', '=', commentInThread.thread),
  );
  if (existingComment) executeUpdate(db.updateTable('comments').set({ body }).where('id', '=', id));
  else {
    const place = parentComment ? getNextReplyPlace(parentComment) : getNextThreadPlace(score.id);
    executeUpdate(
      db
        .insertInto('comments')
        .values({ id, score: score.id, author: user.id, body, dateCreated: getUnixTime(), place }),
    );
    // The author of the parent gets verb 21 and the author of the score verb 20. Without a parent,
    // the comparison below is always unequal, so the score's author is notified.
    const feedEntry = { actor: user.id, score: score.id, comment: id };
    if (parentComment) addFeedEntry(parentComment.author, { verb: 21, ...feedEntry });
    // A reply to the author of the score needs no second entry.
    if (parentComment?.author !== score.author) addFeedEntry(score.author, { verb: 20, ...feedEntry });
  }
  // Reads the row again, so that new and edited comments are both returned as they are stored.
  return c.json(toCommentReply(findComment(id, c.var), c.var));
});

/** Also deletes the replies. */
commentRoutes.delete('/score/comment', (c) => {
  const user = requireUser(c);
  const comment = findComment(c.var.params.id('comment_id'), c.var);
  if (comment.author !== user.id) throw forbidden();
  // The statement matches only the comment's own row, so the removal of its replies relies on the
  // database.
  executeUpdate(db.deleteFrom('comments').where('id', '=', comment.id));
  return done(c);
});
