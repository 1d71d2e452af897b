import { now } from '../../clock';
import { all, anyOf, db, first, run } from '../../database/database';
import type { Comment } from '../../database/schema';
import { done, newIdOnce } from '../../http/idempotency';
import { forbidden, notFound } from '../../http/refusals';
import { type Asker, askerId, paged, router, signedIn } from '../../http/request';
import { findScore, toComment, visibleScores } from '../objects';
import { checkRoom, readBody } from '../room';
import { tell } from './feed';

export const comments = router();

const commentsOn = (score: number) => db.selectFrom('comments').selectAll().where('score', '=', score);

/** The newest thread first; answers follow what they answer, the newest first. */
function inReadingOrder(a: Comment, b: Comment): number {
  const [above, below] = [a.place.split('.'), b.place.split('.')];
  const fork = above.findIndex((number, i) => number !== below[i]);
  return fork < 0 ? -1 : Number(below[fork] ?? Infinity) - Number(above[fork]);
}

export function findComment(id: number, asker: Asker): Comment {
  const comment = first(db.selectFrom('comments').selectAll().where('id', '=', id));
  if (!comment || !visibleScores(asker, [comment.score]).length) throw notFound('Comment');
  return comment;
}

comments.get('/score/comment', (c) => {
  const ofScore = commentsOn(findScore(c.var.params.id('score_id'), c.var).id);
  const opening = ofScore.where('isAnswer', '=', 0).clearSelect().select('thread');
  const threads = paged(c, opening.orderBy('thread', 'desc'), 20, 20).items;
  const shown = all(ofScore.where('thread', 'in', anyOf(threads.map(({ thread }) => thread)))).sort(inReadingOrder);
  const ids = shown.map(({ id }) => id);
  const own = db.selectFrom('commentLikes').select('comment').where('user', '=', askerId(c.var));
  const liked = new Set(all(own.where('comment', 'in', anyOf(ids))).map(({ comment }) => comment));
  const asker = c.var;
  return c.json({
    comments: shown.map((comment) => toComment(comment, asker)),
    already_liked: ids.filter((id) => liked.has(id)),
  });
});

/** Behind all earlier threads. */
function nextThread(score: number): string {
  const latest = first(commentsOn(score).orderBy('thread', 'desc').limit(1));
  return String(1 + (latest?.thread ?? 0));
}

/** Behind all earlier answers to a comment. */
function nextAnswer({ score, thread, place }: Comment): string {
  const below = commentsOn(score)
    .where('thread', '=', thread)
    .where('place', '>', `${place}.`)
    .where('place', '<', `${place}/`);
  const numbers = all(below).map((answer) => Number.parseInt(answer.place.slice(place.length + 1)));
  return `${place}.${Math.max(0, ...numbers) + 1}`;
}

comments.post('/score/comment', (c) => {
  const user = signedIn(c);
  const { params } = c.var;
  const body = readBody(params);
  const score = findScore(params.id('score_id'), c.var);
  const answered = params.text('parent_id') ? findComment(params.id('parent_id'), c.var) : undefined;
  if (answered && answered.score !== score.id) throw notFound('Comment');

  const ofScore = commentsOn(score.id);
  const id = newIdOnce(c, ofScore);
  const sent = first(ofScore.where('id', '=', id));
  const joined = sent ?? answered;
  checkRoom({ id, author: user.id, body }, ofScore, joined && ofScore.where('thread', '=', joined.thread));
  if (sent) run(db.updateTable('comments').set({ body }).where('id', '=', id));
  else {
    const place = answered ? nextAnswer(answered) : nextThread(score.id);
    run(db.insertInto('comments').values({ id, score: score.id, author: user.id, body, dateCreated: now(), place }));
    tell(score.author, { verb: 20, actor: user.id, score: score.id, comment: id });
    if (answered) tell(answered.author, { verb: 21, actor: user.id, score: score.id, comment: id });
  }
  return c.json(toComment(findComment(id, c.var), c.var));
});

/** Its answers go with it. */
comments.delete('/score/comment', (c) => {
  const user = signedIn(c);
  const comment = findComment(c.var.params.id('comment_id'), c.var);
  if (comment.author !== user.id) throw forbidden();
  run(db.deleteFrom('comments').where('id', '=', comment.id));
  return done(c);
});
