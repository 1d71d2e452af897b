import { badParams } from '../../http/refusals';
import { type Asker, type Call, router, signedIn } from '../../http/request';
import { findReview } from '../songbooks/reviews';
import { findComment } from './comments';

export const likes = router();

/** Who likes an object, by the name of its kind. */
const likesOf = new Map<string, (id: number, asker: Asker) => Set<number>>([
  ['score_comment', (id, asker) => findComment(id, asker).likes],
  ['ebook_comment', (id) => findReview(id).likes],
]);

function liked(c: Call): Set<number> {
  const { params } = c.var;
  const find = likesOf.get(params.needed('object'));
  if (!find) throw badParams('Unknown kind of object');
  return find(params.id('object_id'), c.var);
}

likes.post('/content/like', (c) => {
  const { id } = signedIn(c);
  liked(c).add(id);
  return c.json({});
});

likes.delete('/content/like', (c) => {
  const { id } = signedIn(c);
  liked(c).delete(id);
  return c.json({});
});
