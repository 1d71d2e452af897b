/*
 * Lists, adds and removes the favorites of the signed-in user. Adding and removing first look up
 * the score with `findScore`, which rejects scores that the user can't see and supplies the
 * author, whose feed gains or loses the matching entry.
 */
import { getUnixTime } from '../../clock';
import { queryRows, db, getLastCreatedId, executeUpdate } from '../../database/database';
import { done } from '../../http/idempotency';
import { checkCreationLimit } from '../../http/rateLimits';
import { paginate, createRouter, requireUser } from '../../http/request';
import { addFeedEntry, removeFeedEntry } from '../community/feed';
import { findScore, toScoreReply, getVisibleScores } from '../objects';
import { sortUserScores } from './scoreOrder';

export const favoriteRoutes = createRouter();

favoriteRoutes.get('/collection/favorites', (c) => {
  const { id } = requireUser(c);
  const rows = queryRows(db.selectFrom('favourites').select('score').where('user', '=', id));
  const favorites = getVisibleScores(
    c.var,
    rows.map(({ score }) => score),
  );
  // `dateFavorited` can't be null here, because the ids come from this user's own favorites.
  // Sorting comes before paging, so that the order spans all pages.
  const { items, _meta } = paginate(
    c,
    sortUserScores(favorites, c.var.params.text('sort') ?? 'date_added_desc', ({ dateFavorited }) => dateFavorited!),
  );
  return c.json({
    items: items.map((score) => ({ score: toScoreReply(score, c.var), date_created: score.dateFavorited })),
    _meta,
  });
});

favoriteRoutes.post('/collection/favorites', (c) => {
  const { id: userId } = requireUser(c);
  const { id: scoreId, author } = findScore(c.var.params.id('score_id'), c.var);
  // A favorite that already exists is ignored by the insert, so repeating the request adds no
  // second feed entry.
  if (
    executeUpdate(
      db
        .insertInto('favourites')
        .orIgnore()
        .values({ user: userId, score: scoreId, date: getUnixTime(), since: getLastCreatedId() }),
    )
  ) {
    checkCreationLimit(userId);
    addFeedEntry(author, { verb: 22, actor: userId, score: scoreId });
  }
  return done(c);
});

favoriteRoutes.delete('/collection/favorites', (c) => {
  const { id: userId } = requireUser(c);
  const { id: scoreId, author } = findScore(c.var.params.id('score_id'), c.var);
  executeUpdate(db.deleteFrom('favourites').where('user', '=', userId).where('score', '=', scoreId));
  // Verb, actor and score have to equal those in the POST route for the entry to be found.
  removeFeedEntry(author, { verb: 22, actor: userId, score: scoreId });
  return done(c);
});
