import { now } from '../../clock';
import { countOf, db, first, run } from '../../database/database';
import type { Row } from '../../database/schema';
import { done, newIdOnce } from '../../http/idempotency';
import { forbidden, notFound } from '../../http/refusals';
import { askerId, router, signedIn } from '../../http/request';
import { toReview } from '../objects';
import { asOnePage, checkRoom, readBody } from '../room';
import { findSongbook, reviewsOf } from './songbooks';

export const reviews = router();

export function findReview(id: number): Row<'reviews'> {
  const review = first(db.selectFrom('reviews').selectAll().where('id', '=', id));
  if (!review) throw notFound('Review');
  return review;
}

reviews.get('/ebook/comment', (c) => {
  const written = reviewsOf(findSongbook(c.var.params.id('ebook_id')).id);
  const asker = c.var;
  const own = written.where('author', '=', askerId(asker));
  return c.json({
    comments: asOnePage(written, own).map((review) => toReview(review, asker)),
    total_count: countOf(written),
  });
});

reviews.post('/ebook/comment', (c) => {
  const { id: author } = signedIn(c);
  const body = readBody(c.var.params);
  const { id: songbook } = findSongbook(c.var.params.id('id'));
  const id = newIdOnce(c, reviewsOf(songbook));
  checkRoom({ id, author, body }, reviewsOf(songbook));
  run(
    db
      .insertInto('reviews')
      .values({ id, songbook, author, body, dateCreated: now() })
      .onConflict((sent) => sent.column('id').doUpdateSet({ body })),
  );
  return c.json(toReview(findReview(id), c.var));
});

reviews.delete('/ebook/comment', (c) => {
  const user = signedIn(c);
  const { id, author } = findReview(c.var.params.id('id'));
  if (author !== user.id) throw forbidden();
  run(db.deleteFrom('reviews').where('id', '=', id));
  return done(c);
});
