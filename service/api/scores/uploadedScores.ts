/*
 * Lists the scores that a user has uploaded and lets the uploader delete them. The list starts
 * from the scores visible to the caller, so it can be shorter for one visitor than for another.
 * Deleting removes the score's row and records its id in `removedScores`.
 */
import { db, executeUpdate } from '../../database/database';
import { forbidden } from '../../http/errorResponses';
import { done } from '../../http/idempotency';
import { paginate, createRouter, requireUser } from '../../http/request';
import { findScore, findUser, toScoreReply, getVisibleScores } from '../objects';
import { sortUserScores } from './scoreOrder';
import { searchScoresByText } from './scoreSearch';

export const uploadedScoreRoutes = createRouter();

uploadedScoreRoutes.get('/collection/uploaded', (c) => {
  const { params } = c.var;
  const { id } = findUser(params.id('user_id'));
  // The scores are narrowed to one author first, so the text search handles just those.
  const uploadedScores = searchScoresByText(
    getVisibleScores(c.var).filter(({ author }) => author === id),
    params.text('text'),
  );
  const { items } = paginate(c, sortUserScores(uploadedScores, params.text('sort') ?? 'date_updated_desc'));
  return c.json(items.map((score) => toScoreReply(score, c.var)));
});

uploadedScoreRoutes.delete('/collection/uploaded', (c) => {
  const user = requireUser(c);
  const { id, author } = findScore(c.var.params.id('id'), c.var);
  if (author !== user.id) throw forbidden();
  executeUpdate(db.deleteFrom('scores').where('id', '=', id));
  // Keeps the id on record, because the row in `scores` is gone by now.
  executeUpdate(db.insertInto('removedScores').values({ id }));
  return done(c);
});
