import { newIdBy } from '../../http/bounds';
import { forbidden, notFound } from '../../http/refusals';
import { type Asker, paged, router, signedIn } from '../../http/request';
import type { Comment, Score } from '../../records';
import { now } from '../../state/clock';
import { state } from '../../state/state';
import { commentsOn, findScore, toComment, visibleScores } from '../objects';
import { forget, tell } from './feed';

export const comments = router();

type Place = Pick<Comment, 'place'>;

const isWithin = (thread: Place, { place }: Place) => thread.place.every((number, i) => number === place[i]);

/** The newest thread first; answers follow what they answer, the newest first. */
function inReadingOrder(a: Comment, b: Comment): number {
  if (isWithin(a, b)) return -1;
  if (isWithin(b, a)) return 1;
  const fork = a.place.findIndex((number, i) => number !== b.place[i]);
  return b.place[fork]! - a.place[fork]!;
}

export function findComment(id: number, asker: Asker): Comment {
  const comment = state.comments.get(id);
  if (!comment || !visibleScores(asker, [comment.score]).length) throw notFound('Comment');
  return comment;
}

/** Takes the answers away too. */
export function removeComment(comment: Comment) {
  const isGone = (other: Comment) => other.score === comment.score && isWithin(comment, other);
  for (const id of state.commentsOnScore(comment.score)) if (isGone(state.comments.get(id)!)) state.comments.delete(id);
  forget((entry) => Boolean(entry.comment && isGone(entry.comment)));
}

comments.get('/score/comment', (c) => {
  const score = findScore(c.var.params.id('score_id'), c.var);
  const { user } = c.var;
  const all = commentsOn(score).sort(inReadingOrder);
  const { items: roots } = paged(
    c,
    all.filter(({ place }) => place.length === 1),
  );
  const shown = all.filter((comment) => roots.some((root) => isWithin(root, comment)));
  return c.json({
    comments: shown.map((comment) => toComment(comment, c.var)),
    already_liked: shown.filter(({ likes }) => user && likes.has(user.id)).map(({ id }) => id),
  });
});

/** The place behind all earlier answers to a comment, or behind all threads. */
function nextPlace(score: Score, answered: Place = { place: [] }): number[] {
  const depth = answered.place.length;
  const earlier = commentsOn(score).filter(
    (comment) => comment.place.length === depth + 1 && isWithin(answered, comment),
  );
  return [...answered.place, 1 + Math.max(0, ...earlier.map(({ place }) => place[depth]!))];
}

comments.post('/score/comment', (c) => {
  const user = signedIn(c);
  const { params } = c.var;
  const body = params.needed('body');
  const score = findScore(params.id('score_id'), c.var);
  const answered = params.text('parent_id') ? findComment(params.id('parent_id'), c.var) : undefined;
  if (answered && answered.score !== score.id) throw notFound('Comment');

  const comment: Comment = {
    id: newIdBy(user.id),
    score: score.id,
    author: user.id,
    body,
    dateCreated: now(),
    place: nextPlace(score, answered),
    likes: new Set(),
  };
  state.comments.set(comment.id, comment);

  const about = { score: score.id, comment };
  tell(20, user, score.author, about);
  if (answered) tell(21, user, answered.author, about);
  for (const id of score.keptBy.keys()) if (id !== score.author) tell(26, user, id, about);
  return c.json(toComment(comment, c.var));
});

comments.delete('/score/comment', (c) => {
  const user = signedIn(c);
  const comment = findComment(c.var.params.id('comment_id'), c.var);
  if (comment.author !== user.id) throw forbidden();
  removeComment(comment);
  return c.json({});
});
