import { badParams } from '../../http/refusals';
import { type Asker, createRouter, requireUser } from '../../http/request';
import { findReview } from '../songbooks/reviews';
import { addToggle, type Entry } from '../toggles';
import { findComment } from './comments';

export const likeRoutes = createRouter();

/** Finds a liked object, and returns the entry that stores the like, by type of object. */
const likeOf = new Map<string, (user: number, id: number, asker: Asker) => Entry>([
  ['score_comment', (user, id, asker) => ['commentLikes', { comment: findComment(id, asker).id, user }]],
  ['ebook_comment', (user, id) => ['reviewLikes', { review: findReview(id).id, user }]],
]);

addToggle(likeRoutes, '/content/like', (c) => {
  const user = requireUser(c);
  const { params } = c.var;
  const find = likeOf.get(params.needed('object'));
  if (!find) throw badParams('Unknown kind of object');
  return find(user.id, params.id('object_id'), c.var);
});
