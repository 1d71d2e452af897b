import type { Compilable } from 'kysely';
import { db, executeUpdate } from '../../database/database';
import { done } from '../../http/idempotency';
import { badParams } from '../../http/refusals';
import { type Asker, type Call, createRouter, requireUser } from '../../http/request';
import { findReview } from '../songbooks/reviews';
import { findComment } from './comments';

export const likeRoutes = createRouter();

type Like = { begin: Compilable<unknown>; end: Compilable<unknown> };

/** Queries that add and remove a user's like, by type of object. */
const likeOf = new Map<string, (user: number, id: number, asker: Asker) => Like>([
  [
    'score_comment',
    (user, id, asker) => {
      const { id: comment } = findComment(id, asker);
      return {
        begin: db.insertInto('commentLikes').orIgnore().values({ comment, user }),
        end: db.deleteFrom('commentLikes').where('comment', '=', comment).where('user', '=', user),
      };
    },
  ],
  [
    'ebook_comment',
    (user, id) => {
      const { id: review } = findReview(id);
      return {
        begin: db.insertInto('reviewLikes').orIgnore().values({ review, user }),
        end: db.deleteFrom('reviewLikes').where('review', '=', review).where('user', '=', user),
      };
    },
  ],
]);

function named(c: Call): Like {
  const user = requireUser(c);
  const { params } = c.var;
  const find = likeOf.get(params.needed('object'));
  if (!find) throw badParams('Unknown kind of object');
  return find(user.id, params.id('object_id'), c.var);
}

likeRoutes.post('/content/like', (c) => {
  executeUpdate(named(c).begin);
  return done(c);
});

likeRoutes.delete('/content/like', (c) => {
  executeUpdate(named(c).end);
  return done(c);
});
