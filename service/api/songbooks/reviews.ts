/*
 * Lists, adds and deletes the reviews of a songbook. `selectReviews` supplies the basic query,
 * which the handlers narrow, count or pass on to the checks. Posting twice with the same id edits
 * the text of the existing review, and its author and date stay.
 */
import { getUnixTime } from '../../clock';
import { countRows, db, queryFirstRow, executeUpdate } from '../../database/database';
import type { Row } from '../../database/schema';
import { forbidden, notFound } from '../../http/errorResponses';
import { done, createIdempotentId } from '../../http/idempotency';
import { getCurrentUserId, createRouter, requireUser } from '../../http/request';
import { toReviewReply } from '../objects';
import { queryFirstPage, checkTextQuota, readCommentText } from '../textLimits';
import { findSongbook, selectReviews } from './songbooks';

export const reviewRoutes = createRouter();

export function findReview(id: number): Row<'reviews'> {
  const review = queryFirstRow(db.selectFrom('reviews').selectAll().where('id', '=', id));
  if (!review) throw notFound('Review');
  return review;
}

reviewRoutes.get('/ebook/comment', (c) => {
  const reviews = selectReviews(findSongbook(c.var.params.id('ebook_id')).id);
  // Query builders don't change in place: `where` returns a new query, so `reviews` still selects
  // everybody's reviews for the page and the total.
  const ownReviews = reviews.where('author', '=', getCurrentUserId(c.var));
  return c.json({
    comments: queryFirstPage(reviews, ownReviews).map((review) => toReviewReply(review, c.var)),
    total_count: countRows(reviews),
  });
});

reviewRoutes.post('/ebook/comment', (c) => {
  const { id: authorId } = requireUser(c);
  const body = readCommentText(c.var.params);
  const { id: songbookId } = findSongbook(c.var.params.id('id'));
  // A repeated request can receive the id of the review it already created. The insert below then
  // meets a conflict and replaces just the body.
  const id = createIdempotentId(c, selectReviews(songbookId));
  checkTextQuota({ id, author: authorId, body }, selectReviews(songbookId));
  executeUpdate(
    db
      .insertInto('reviews')
      .values({ id, songbook: songbookId, author: authorId, body, dateCreated: getUnixTime() })
      .onConflict((conflict) => conflict.column('id').doUpdateSet({ body })),
  );
  // Reads the row back, because after a conflict it still has its first date, not the one
  // generated for this insert.
  return c.json(toReviewReply(findReview(id), c.var));
});

reviewRoutes.delete('/ebook/comment', (c) => {
  const user = requireUser(c);
  const { id, author } = findReview(c.var.params.id('id'));
  // The deletion goes by id alone, so the author must be checked first.
  if (author !== user.id) throw forbidden();
  executeUpdate(db.deleteFrom('reviews').where('id', '=', id));
  return done(c);
});
