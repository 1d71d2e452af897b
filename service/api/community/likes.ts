/*
 * Maps a like on a score comment or an e-book review to a table and the row for it, which
 * `addToggle` receives.
 */
import { badParams } from '../../http/errorResponses';
import { createRouter, requireUser } from '../../http/request';
import { findReview } from '../songbooks/reviews';
import { addToggle } from '../toggles';
import { findComment } from './comments';

export const likeRoutes = createRouter();

addToggle(likeRoutes, '/content/like', (c) => {
  const { id: userId } = requireUser(c);
  const { params } = c.var;
  switch (params.required('object')) {
    case 'score_comment':
      // The row takes the id of the comment that was found for this viewer, not the raw parameter.
      return ['commentLikes', { comment: findComment(params.id('object_id'), c.var).id, user: userId }];
    case 'ebook_comment':
      return ['reviewLikes', { review: findReview(params.id('object_id')).id, user: userId }];
    default:
      throw badParams('Unknown kind of object');
  }
});
