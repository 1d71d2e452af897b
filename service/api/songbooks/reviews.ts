import { forbidden, notFound } from '../../http/refusals';
import { router, signedIn } from '../../http/request';
import { now } from '../../state/clock';
import { newId, state } from '../../state/state';
import { toReview } from '../objects';
import { findSongbook } from './songbooks';

export const reviews = router();

export function findReview(id: number) {
  for (const songbook of state.songbooks.values()) {
    const review = songbook.reviews.find((candidate) => candidate.id === id);
    if (review) return { songbook, review };
  }
  throw notFound('Review');
}

reviews.get('/ebook/comment', (c) => {
  const { reviews: written } = findSongbook(c.var.params.id('ebook_id'));
  return c.json({
    comments: written.toReversed().map((review) => toReview(review, c.var)),
    total_count: written.length,
  });
});

reviews.post('/ebook/comment', (c) => {
  const user = signedIn(c);
  const body = c.var.params.needed('body');
  const songbook = findSongbook(c.var.params.id('id'));
  const review = { id: newId(), author: user.id, body, dateCreated: now(), likes: new Set<number>() };
  songbook.reviews.push(review);
  return c.json(toReview(review, c.var));
});

reviews.delete('/ebook/comment', (c) => {
  const user = signedIn(c);
  const { songbook, review } = findReview(c.var.params.id('id'));
  if (review.author !== user.id) throw forbidden();
  songbook.reviews = songbook.reviews.filter((other) => other !== review);
  return c.json({});
});
