import { newIdBy } from '../../http/bounds';
import { forbidden, notFound } from '../../http/refusals';
import { type Asker, paged, router, signedIn } from '../../http/request';
import type { Comment, Score } from '../../records';
import { now } from '../../state/clock';
import { state } from '../../state/state';
import { commentsOn, findScore, toComment, visibleScores } from '../objects';
import { tell } from './feed';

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

/** What the feeds told of them goes too. */
export function removeComments(comments: Pick<Comment, 'id'>[]) {
  for (const { id } of comments) {
    for (const entry of state.feedAboutComment(id)) state.feed.delete(entry);
    state.comments.delete(id);
  }
}

export const withAnswers = (comment: Comment) => commentsOn(comment.score).filter((other) => isWithin(comment, other));

comments.get('/score/comment', (c) => {
  const score = findScore(c.var.params.id('score_id'), c.var);
  const { user } = c.var;
  const all = commentsOn(score.id);
  const roots = all.filter(({ place }) => place.length === 1).sort(inReadingOrder);
  const threads = new Set(paged(c, roots).items.map(({ place }) => place[0]));
  const shown = all.filter(({ place }) => threads.has(place[0])).sort(inReadingOrder);
  return c.json({
    comments: shown.map((comment) => toComment(comment, c.var)),
    already_liked: shown.filter(({ likes }) => user && likes.has(user.id)).map(({ id }) => id),
  });
});

/** The place behind all earlier answers to a comment, or behind all threads. */
function nextPlace(score: Score, answered: Place = { place: [] }): number[] {
  const depth = answered.place.length;
  const earlier = commentsOn(score.id).filter(
    (comment) => comment.place.length === depth + 1 && isWithin(answered, comment),
  );
  return [...answered.place, 1 + earlier.reduce((last, { place }) => Math.max(last, place[depth]!), 0)];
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

  const about = { score: score.id, comment: comment.id };
  tell(20, user, score.author, about);
  if (answered) tell(21, user, answered.author, about);
  for (const id of score.keptBy.keys()) if (id !== score.author) tell(26, user, id, about);
  return c.json(toComment(comment, c.var));
});

comments.delete('/score/comment', (c) => {
  const user = signedIn(c);
  const comment = findComment(c.var.params.id('comment_id'), c.var);
  if (comment.author !== user.id) throw forbidden();
  removeComments(withAnswers(comment));
  return c.json({});
});
