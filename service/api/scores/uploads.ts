/*
 * Lists a user's uploaded scores, narrowed by search words, and deletes a score at its uploader's
 * request.
 */
import { db, run } from '../../database/database';
import { done } from '../../http/idempotency';
import { forbidden } from '../../http/refusals';
import { paged, router, signedIn } from '../../http/request';
import { hasWordsOf } from '../../text';
import { findScore, findUser, toScore, visibleScores } from '../objects';
import { inListOrder } from './scoreOrder';
import { textOf } from './scoreSearch';

export const uploadedScores = router();

uploadedScores.get('/collection/uploaded', (c) => {
  const { params } = c.var;
  const { id } = findUser(params.id('user_id'));
  // The test for the search words is built once and reused for each score. Missing text is treated
  // as empty text.
  const hasWords = hasWordsOf(params.text('text')?.trim() ?? '');
  // The author is compared first, so the searchable text isn't put together for other people's
  // scores.
  const own = visibleScores(c.var).filter((score) => score.author === id && hasWords(textOf(score)));
  const { items } = paged(c, inListOrder(own, params.text('sort') ?? 'date_updated_desc'));
  return c.json(items.map((score) => toScore(score, c.var)));
});

uploadedScores.delete('/collection/uploaded', (c) => {
  const user = signedIn(c);
  const { id, author } = findScore(c.var.params.id('id'), c.var);
  // This has to come before both writes, since they go by the score's id alone.
  if (author !== user.id) throw forbidden();
  run(db.deleteFrom('scores').where('id', '=', id));
  run(db.insertInto('removedScores').values({ id }));
  return done(c);
});
