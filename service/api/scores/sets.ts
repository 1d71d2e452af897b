/*
 * Lets users create, view, change and delete sets of scores, and put scores in them. Reading goes
 * through `findSet`, which hides private sets from others, and changes to an existing set go
 * through `findOwnSet`, which adds the check of ownership. The order of the scores in a set is the
 * order of their row ids in `setScores`, so a new order is stored by deleting the rows and
 * inserting them again.
 */
import { queryRows, countRows, db, queryFirstRow, insertAll, executeUpdate } from '../../database/database';
import type { Row } from '../../database/schema';
import { badParams, forbidden, notFound } from '../../http/errorResponses';
import { done, createIdempotentId } from '../../http/idempotency';
import { getCurrentUserId, type Call, paginate, createRouter, requireUser } from '../../http/request';
import { findScore, findUser, selectUserSets, toScoreReply, toScoreSetReply, getVisibleScores } from '../objects';
import { addToggle } from '../toggles';

export const scoreSetRoutes = createRouter();

function findSet(c: Call): Row<'sets'> {
  const set = queryFirstRow(db.selectFrom('sets').selectAll().where('id', '=', c.var.params.id('set_id')));
  // Someone else's private set gets the same reply as a missing one, so the reply doesn't reveal
  // that it exists.
  if (!set || (set.isPrivate && set.owner !== c.var.user?.id)) throw notFound('Set');
  return set;
}

/** Finds a set that is going to be changed. Only its owner can do that. */
function findOwnSet(c: Call): Row<'sets'> {
  // The order of the checks decides the error. Guests are refused before the set is looked up,
  // another user's private set is not found, and another user's public set is forbidden.
  const user = requireUser(c);
  const set = findSet(c);
  if (set.owner !== user.id) throw forbidden();
  return set;
}

/**
 * Sorting by row id gives the order in which the scores were inserted, and that is the order of
 * the set.
 */
const getScoreIds = (setId: number): number[] =>
  queryRows(db.selectFrom('setScores').select('score').where('setId', '=', setId).orderBy('id')).map(
    ({ score }) => score,
  );

scoreSetRoutes.get('/collection/sets', (c) => {
  const { items, _meta } = paginate(
    c,
    selectUserSets(findUser(c.var.params.id('user_id')).id, getCurrentUserId(c.var)),
  );
  return c.json({ items: items.map(toScoreSetReply), _meta });
});

scoreSetRoutes.get('/collection/set', (c) => {
  const set = findSet(c);
  // Scores that the caller may not see are missing from the page but keep their rows in the set.
  const { items, _meta } = paginate(c, getVisibleScores(c.var, getScoreIds(set.id)));
  return c.json({
    set: toScoreSetReply(set),
    scores: { items: items.map((score) => toScoreReply(score, c.var)), _meta },
  });
});

const MAX_SETS = 500;
const MAX_TITLE_LENGTH = 200;
const MAX_DESCRIPTION_LENGTH = 2000;

scoreSetRoutes.post('/collection/set', (c) => {
  const { id: ownerId } = requireUser(c);
  const { params } = c.var;
  const title = params.text('title', MAX_TITLE_LENGTH);
  if (!title) throw badParams('Give the set a title');
  const fields = {
    title,
    description: params.text('description', MAX_DESCRIPTION_LENGTH) ?? '',
    isPrivate: Number(params.flag('is_private')),
  };
  // If the id belongs to a set that this user created earlier, the insert below updates that set
  // instead of adding a second one.
  const set = { id: createIdempotentId(c, selectUserSets(ownerId, ownerId)), owner: ownerId, ...fields };
  // The set with this id isn't counted, so a repeated request still works at the limit. If it
  // created the 500th set, it finds 499 others and passes, while a request for a new set finds 500
  // and is refused.
  if (countRows(selectUserSets(ownerId, ownerId).where('id', '!=', set.id)) >= MAX_SETS)
    throw badParams(`You have ${MAX_SETS} sets. Delete one of them first`);
  executeUpdate(
    db
      .insertInto('sets')
      .values(set)
      .onConflict((conflict) => conflict.column('id').doUpdateSet(fields)),
  );
  return c.json(toScoreSetReply(set));
});

/**
 * Changes a set. If fields are missing, the title stays, the description is cleared, and the set becomes public.
 * `scores` only changes the order of the scores.
 */
scoreSetRoutes.put('/collection/set', (c) => {
  const { params } = c.var;
  const set = findOwnSet(c);
  // Accept a text that hasn't changed, even if it exceeds the limit. Older sets can have longer texts.
  const readText = (name: 'title' | 'description', maxLength: number) =>
    params.text(name, Infinity) === set[name] ? set[name] : params.text(name, maxLength);
  const fields = {
    title: readText('title', MAX_TITLE_LENGTH) ?? set.title,
    description: readText('description', MAX_DESCRIPTION_LENGTH) ?? '',
    isPrivate: Number(params.flag('is_private')),
  };
  executeUpdate(db.updateTable('sets').set(fields).where('id', '=', set.id));

  const requestedIds = params.list('scores').map(Number);
  const currentIds = getScoreIds(set.id);
  // Ids that aren't in the set are dropped, and scores that the request leaves out follow in their
  // old order. If the set holds 1, 2, 3 and the request lists 3, 1, 9, the result is 3, 1, 2. So a
  // client that doesn't see some of the scores can't remove them by reordering.
  const orderedIds = [
    ...requestedIds.filter((id) => currentIds.includes(id)),
    ...currentIds.filter((id) => !requestedIds.includes(id)),
  ];
  // The old rows have to go first, because the order comes from the ids that the new rows receive.
  executeUpdate(db.deleteFrom('setScores').where('setId', '=', set.id));
  insertAll(
    'setScores',
    orderedIds.map((scoreId) => ({ setId: set.id, score: scoreId })),
  );
  return done(c, toScoreSetReply({ ...set, ...fields }));
});

scoreSetRoutes.delete('/collection/set', (c) => {
  // `findOwnSet` runs while the query is being built, so it throws before anything is deleted if
  // the set isn't the user's own.
  executeUpdate(db.deleteFrom('sets').where('id', '=', findOwnSet(c).id));
  return done(c);
});

scoreSetRoutes.get('/score/sets', (c) => {
  const user = requireUser(c);
  const { id } = findScore(c.var.params.id('score_id'), c.var);
  // This query isn't run by itself. It becomes a subquery below, where `exists` turns out to be a
  // list of the user's sets that contain the score.
  const setIds = db.selectFrom('setScores').select('setId').where('score', '=', id);
  return c.json({
    exists: queryRows(selectUserSets(user.id, user.id).where('id', 'in', setIds)).map((set) => set.id),
  });
});

addToggle(scoreSetRoutes, '/score/sets', (c) => {
  requireUser(c);
  // Reports a missing `set_id` before the score is looked up.
  c.var.params.required('set_id');
  const { id: scoreId } = findScore(c.var.params.id('score_id'), c.var);
  return ['setScores', { setId: findOwnSet(c).id, score: scoreId }];
});
