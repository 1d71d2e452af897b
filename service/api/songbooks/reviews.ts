import { newIdBy } from '../../http/bounds';
import { forbidden, notFound } from '../../http/refusals';
import { router, signedIn } from '../../http/request';
import type { Review } from '../../records';
import { now } from '../../state/clock';
import { state } from '../../state/state';
import { toReview } from '../objects';
import { findSongbook, reviewsOf } from './songbooks';

export const reviews = router();

export function findReview(id: number): Review {
  const review = state.reviews.get(id);
  if (!review) throw notFound('Review');
  return review;
}

reviews.get('/ebook/comment', (c) => {
  const written = reviewsOf(findSongbook(c.var.params.id('ebook_id')));
  return c.json({ comments: written.map((review) => toReview(review, c.var)), total_count: written.length });
});

reviews.post('/ebook/comment', (c) => {
  const user = signedIn(c);
  const body = c.var.params.needed('body');
  const { id: songbook } = findSongbook(c.var.params.id('id'));
  const review = {
    id: newIdBy(user.id),
    songbook,
    author: user.id,
    body,
    dateCreated: now(),
    likes: new Set<number>(),
  };
  state.reviews.set(review.id, review);
  return c.json(toReview(review, c.var));
});

reviews.delete('/ebook/comment', (c) => {
  const user = signedIn(c);
  const { id, author } = findReview(c.var.params.id('id'));
  if (author !== user.id) throw forbidden();
  state.reviews.delete(id);
  return c.json({});
});
