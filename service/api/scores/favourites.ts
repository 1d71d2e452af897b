/*
 * Serves the favorites of the signed-in user: a sorted and paged list, and routes that add or
 * remove one score. Each change goes through `findScore` first, so it can't touch a score that is
 * hidden from the user.
 */
import { now } from '../../clock';
import { all, db, lastId, run } from '../../database/database';
import { checkPace } from '../../http/bounds';
import { done } from '../../http/idempotency';
import { paged, router, signedIn } from '../../http/request';
import { tell } from '../community/feed';
import { findScore, toScore, visibleScores } from '../objects';
import { inListOrder } from './scoreOrder';

export const favourites = router();

favourites.get('/collection/favorites', (c) => {
  const { id } = signedIn(c);
  const rows = all(db.selectFrom('favourites').select('score').where('user', '=', id));
  const kept = visibleScores(
    c.var,
    rows.map(({ score }) => score),
  );
  // Without a `sort` parameter, the scores that were added last come first.
  const sort = c.var.params.text('sort') ?? 'date_added_desc';
  const { items, _meta } = paged(
    c,
    inListOrder(kept, sort, ({ dateKept }) => dateKept!),
  );
  // Here `date_created` is the time when the user added the score, not when the score was made.
  return c.json({
    items: items.map((score) => ({ score: toScore(score, c.var), date_created: score.dateKept })),
    _meta,
  });
});

favourites.post('/collection/favorites', (c) => {
  const { id: user } = signedIn(c);
  const { id: score, author } = findScore(c.var.params.id('score_id'), c.var);
  // Just a new favorite passes this condition; for a repeated one, the author isn't told again.
  if (run(db.insertInto('favourites').orIgnore().values({ user, score, date: now(), since: lastId() }))) {
    checkPace(user);
    tell(author, { verb: 22, actor: user, score });
  }
  return done(c);
});

favourites.delete('/collection/favorites', (c) => {
  const { id: user } = signedIn(c);
  const { id: score } = findScore(c.var.params.id('score_id'), c.var);
  run(db.deleteFrom('favourites').where('user', '=', user).where('score', '=', score));
  return done(c);
});
