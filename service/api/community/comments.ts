import { getUnixTime } from '../../clock';
import { queryRows, toSqlList, db, queryFirstRow, executeUpdate } from '../../database/database';
import type { Comment } from '../../database/schema';
import { done, createIdempotentId } from '../../http/idempotency';
import { forbidden, notFound } from '../../http/refusals';
import { type Asker, getCurrentUserId, paginate, createRouter, requireUser } from '../../http/request';
import { findScore, toCommentReply, getVisibleScores } from '../objects';
import { checkTextQuota, readCommentText } from '../textLimits';
import { addFeedEntry } from './feed';

export const commentRoutes = createRouter();

const commentsOn = (score: number) => db.selectFrom('comments').selectAll().where('score', '=', score);

/** Sorts threads from newest to oldest. Replies come below the comment that they belong to, also newest first. */
function inReadingOrder(a: Comment, b: Comment): number {
  const [above, below] = [a.place.split('.'), b.place.split('.')];
  const fork = above.findIndex((number, i) => number !== below[i]);
  return fork < 0 ? -1 : Number(below[fork] ?? Infinity) - Number(above[fork]);
}

export function findComment(id: number, asker: Asker): Comment {
  const comment = queryFirstRow(db.selectFrom('comments').selectAll().where('id', '=', id));
  if (!comment || !getVisibleScores(asker, [comment.score]).length) throw notFound('Comment');
  return comment;
}

commentRoutes.get('/score/comment', (c) => {
  const ofScore = commentsOn(findScore(c.var.params.id('score_id'), c.var).id);
  const opening = ofScore.where('isAnswer', '=', 0).clearSelect().select('thread');
  const threads = paginate(c, opening.orderBy('thread', 'desc'), 20, 20).items;
  const shown = queryRows(ofScore.where('thread', 'in', toSqlList(threads.map(({ thread }) => thread)))).sort(
    inReadingOrder,
  );
  const ids = shown.map(({ id }) => id);
  const own = db.selectFrom('commentLikes').select('comment').where('user', '=', getCurrentUserId(c.var));
  const liked = new Set(queryRows(own.where('comment', 'in', toSqlList(ids))).map(({ comment }) => comment));
  return c.json({
    comments: shown.map((comment) => toCommentReply(comment, c.var)),
    already_liked: ids.filter((id) => liked.has(id)),
  });
});

/** Returns the `place` of a new thread: the next free number. */
function nextThread(score: number): string {
  const latest = queryFirstRow(commentsOn(score).orderBy('thread', 'desc').limit(1));
  return String(1 + (latest?.thread ?? 0));
}

/** Returns the `place` of a new reply to a comment, after all earlier replies. */
function nextAnswer({ score, thread, place }: Comment): string {
  const below = commentsOn(score)
    .where('thread', '=', thread)
    .where('place', '>', `${place}.`)
    .where('place', '<', `${place}/`);
  const numbers = queryRows(below).map((answer) => Number.parseInt(answer.place.slice(place.length + 1)));
  return `${place}.${Math.max(0, ...numbers) + 1}`;
}

commentRoutes.post('/score/comment', (c) => {
  const user = requireUser(c);
  const { params } = c.var;
  const body = readCommentText(params);
  const score = findScore(params.id('score_id'), c.var);
  const answered = params.text('parent_id') ? findComment(params.id('parent_id'), c.var) : undefined;
  if (answered && answered.score !== score.id) throw notFound('Comment');

  const ofScore = commentsOn(score.id);
  const id = createIdempotentId(c, ofScore);
  const sent = queryFirstRow(ofScore.where('id', '=', id));
  const joined = sent ?? answered;
  checkTextQuota({ id, author: user.id, body }, ofScore, joined && ofScore.where('thread', '=', joined.thread));
  if (sent) executeUpdate(db.updateTable('comments').set({ body }).where('id', '=', id));
  else {
    const place = answered ? nextAnswer(answered) : nextThread(score.id);
    executeUpdate(
      db
        .insertInto('comments')
        .values({ id, score: score.id, author: user.id, body, dateCreated: getUnixTime(), place }),
    );
    addFeedEntry(score.author, { verb: 20, actor: user.id, score: score.id, comment: id });
    if (answered) addFeedEntry(answered.author, { verb: 21, actor: user.id, score: score.id, comment: id });
  }
  return c.json(toCommentReply(findComment(id, c.var), c.var));
});

/** Also deletes the replies. */
commentRoutes.delete('/score/comment', (c) => {
  const user = requireUser(c);
  const comment = findComment(c.var.params.id('comment_id'), c.var);
  if (comment.author !== user.id) throw forbidden();
  executeUpdate(db.deleteFrom('comments').where('id', '=', comment.id));
  return done(c);
});
